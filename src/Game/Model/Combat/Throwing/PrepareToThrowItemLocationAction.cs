using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.ModelViews;

namespace Emberhold.Game.Model.Combat.Throwing;

public sealed class PrepareToThrowItemLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>The tag of the equipment cell, which is also the id of its d-pad.</summary>
    [DslField("item_slot")]
    public string ItemSlotId { get; } = node.GetString("item_slot");

    /// <summary>Active while aiming.</summary>
    [DslField("activate_state", "states", Required = true)]
    public string ActivateStateId { get; } = node.GetString("activate_state");

    [DslField("inverted")]
    public bool IsInverted { get; } = node.GetBool("inverted");

    /// <summary>A release within this many seconds, without aiming, is a quick throw. 0 disables those.</summary>
    public float SneakThrowBoundTime { get; } = node.GetFloat("sneak_throw_bound_time");
}

/// <summary>Aims the item in a quick slot while its button is held. The release starts a <see cref="ThrowItemLocationAction"/>.</summary>
public sealed class PrepareToThrowItemLocationAction(
    PrepareToThrowItemLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<PrepareToThrowItemLocationActionDescription>(description, context, owner, target)
{
    double elapsed;
    double? windUpStart;
    bool wasUpdated;
    bool isHandedOver;

    /// <summary>Raised once it is clear that this is not a quick throw.</summary>
    public event Action? OnStartStandardThrowing;

    /// <summary>Raised once, at the end of the wind-up.</summary>
    public event Action? OnReadyToThrow;

    public event Action? OnCancelPreparingToThrow;

    public DpadModelView Dpad { get; } = context.ManagerModelView.GetButtonDpadModelView(description.ItemSlotId);

    /// <summary>Null if the slot holds nothing that can be thrown, in which case the action ends at once.</summary>
    public InventoryStackDescription? InventoryStackDescription { get; } =
        ThrowItemLocationAction.FindThrowable(owner, description.ItemSlotId);

    /// <summary>True once the button has been released.</summary>
    public bool IsWorkWithDpadComplete { get; private set; }

    bool IsSneakThrow =>
        windUpStart is null && Dpad.Speed < ThrowArc.MinDeflection && elapsed < Description.SneakThrowBoundTime;

    public override void Update(double deltaTime)
    {
        if (Dpad.Speed > ThrowArc.MinDeflection)
            Character.Face(Character.Position + Dpad.Direction);
        // Skips the first frame, in which the key was pressed: a slow one would turn a tap into a hold.
        if (wasUpdated)
            elapsed += deltaTime;
        wasUpdated = true;
        if (IsSneakThrow)
            return;
        CallOnUpdate(deltaTime);
        if (windUpStart is null)
        {
            windUpStart = elapsed;
            OnStartStandardThrowing?.Invoke();
        }
        if (elapsed < windUpStart + InventoryStackDescription!.ThrowDataDescription!.PrepareThrowTime)
            return;
        if (!IsActive(StateIds.ReadyToThrow))
        {
            OnReadyToThrow?.Invoke();
            Activate(StateIds.ReadyToThrow);
        }
        if (IsWorkWithDpadComplete)
            HandOver();
    }

    protected override void OnInit()
    {
        // The cancel comes first, so that it ends an earlier aim before this one sets the shared states.
        Activate(StateIds.CancelAction);
        if (InventoryStackDescription is null)
        {
            Complete();
            return;
        }
        Dpad.Reset();
        Dpad.SetInversion(Description.IsInverted);
        Deactivate(StateIds.ReadyToThrow, StateIds.SneakThrow, StateIds.Stealth);
        Activate(Description.ActivateStateId);
        Observe(Character.States[StateIds.StartQuickDpadAction], OnReleased);
        ObserveInterruptions();
    }

    protected override void Completed()
    {
        Deactivate(Description.ActivateStateId);
        if (!isHandedOver)
            Deactivate(StateIds.ReadyToThrow);
    }

    void ObserveInterruptions()
    {
        // Starting to walk releases the button. A quick throw must still be there then.
        Observe(
            Character.States[StateIds.CancelAction],
            () => CancelIf(!IsSneakThrow || !Context.ManagerModelView.DpadModelView.IsStartingMove)
        );
        Observe(Character.States[StateIds.Freezing], Cancel);
        foreach (var id in (string[])[StateIds.ManualMove, StateIds.Stun])
            Observe(Character.States[id], () => CancelIf(IsActive(id)));
        var need = Character.Stats[StatIds.Defecate];
        Observe(need, () => CancelIf(need.IsNeedAtMaximum()));

        var (dialogs, builder) = (Context.DialogModelView, Context.ManagerModelView.BuilderModeModelView);
        dialogs.OnDialogShow += OnDialogShown;
        builder.OnOpenBuilderMode += Cancel;
        UnsubscribeLater(() =>
        {
            dialogs.OnDialogShow -= OnDialogShown;
            builder.OnOpenBuilderMode -= Cancel;
        });
    }

    void OnReleased()
    {
        IsWorkWithDpadComplete = true;
        if (IsSneakThrow)
            Activate(StateIds.SneakThrow);
        if (IsSneakThrow || IsActive(StateIds.ReadyToThrow))
            HandOver();
    }

    void HandOver()
    {
        isHandedOver = true;
        Complete();
    }

    void OnDialogShown(IScreenDialog dialog) => Cancel();

    void CancelIf(bool condition)
    {
        if (condition)
            Cancel();
    }

    void Cancel()
    {
        OnCancelPreparingToThrow?.Invoke();
        Complete();
    }
}
