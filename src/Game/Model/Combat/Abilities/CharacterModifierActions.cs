/*
 * Changes a character's effects, states or speed through short location actions, each configured
 * by a description read from a data node. The delayed effect and the no-miss state stay active
 * after they start and end on a later event: time passing, a cancel, a move or a weapon change.
 * The two speed trap actions do their work in OnStart and complete at once. State set up in OnInit
 * is undone or replaced in Completed, so endings should go through Complete.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Combat.Abilities;

public sealed class ApplyEffectLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField(type: "effects", Required = true)]
    public string EffectId { get; } = node.GetString("effect_id");

    /// <summary>
    /// Seconds that must be exceeded, not just reached: with 2, an update that brings the elapsed
    /// time to exactly 2 still waits.
    /// </summary>
    public double Delay { get; } = node.GetDouble("delay");
}

/// <summary>Applies an effect to the owner after a delay, unless it is cancelled first.</summary>
public sealed class ApplyEffectLocationAction(
    ApplyEffectLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<ApplyEffectLocationActionDescription>(description, context, owner, target)
{
    double elapsed;

    public event Action? OnCancelled;

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        if (elapsed <= Description.Delay)
            return;
        // Names no attacker and credits no side, so whatever the effect does counts as
        // environmental.
        Character.AddEffect(
            Description.EffectId,
            new DamageAttribution(
                null,
                DamageCreditSide.None,
                DamageActorKind.None,
                DamageDeliveryKind.Environment,
                null
            )
        );
        Complete();
    }

    /// <summary>
    /// Watches the cancel state from the start, so a cancel during the delay completes the action
    /// before Update can add the effect.
    /// </summary>
    protected override void OnInit() =>
        Observe(
            Character.States[StateIds.CancelAction],
            () =>
            {
                // Raised before completion, which lets listeners tell a cancel from an effect that
                // was applied.
                OnCancelled?.Invoke();
                Complete();
            }
        );

    protected override void Completed() => Activate(StateIds.Default);
}

public sealed class NoMissPlayerLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField(type: "states", Required = true)]
    public string NoMissStateId { get; } = node.GetString("no_miss_state_id");
}

/// <summary>Gives the player a state for weapon rules to test, until they move or change weapon.</summary>
public sealed class NoMissPlayerLocationAction(
    NoMissPlayerLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
)
    : CharacterLocationAction<NoMissPlayerLocationActionDescription>(
        description,
        context,
        context.Player.Character,
        target ?? owner
    )
{
    /// <summary>
    /// Acts on the player's character whoever the owner is, since the constructor passes that
    /// character to the base. The player must have a weapon cell here and in Completed.
    /// </summary>
    protected override void OnInit()
    {
        Activate(Description.NoMissStateId);
        Character.OnChangePosition += OnMoved;
        Character.WeaponCell!.StackAdded += OnWeaponChanged;
        Character.WeaponCell.StackRemoved += OnWeaponChanged;
    }

    protected override void Completed()
    {
        // Mirrors OnInit. A subscription left behind would let a later move or weapon change call
        // Complete on a finished action.
        Character.OnChangePosition -= OnMoved;
        Character.WeaponCell!.StackAdded -= OnWeaponChanged;
        Character.WeaponCell.StackRemoved -= OnWeaponChanged;
        Deactivate(Description.NoMissStateId);
    }

    void OnMoved(Vector3 from, Vector3 to, bool sendEvent, bool strictConfirm)
    {
        // A position event can report an unchanged position, which must not cost the player the
        // state.
        if (from != to)
            Complete();
    }

    void OnWeaponChanged(IInventoryCell cell, IInventoryStack stack) => Complete();
}

public sealed class IncSpeedTrapLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>The amount that gives the speed factor.</summary>
    [DslField(type: "amounts", Required = true)]
    public string SlowAmountId { get; } = node.GetString("slow_amount_id");
}

/// <summary>
/// Slows or speeds up the owner by a factor generated when the action starts; the factor is not
/// recalculated afterwards.
/// </summary>
public sealed class IncSpeedTrapLocationAction(
    IncSpeedTrapLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<IncSpeedTrapLocationActionDescription>(description, context, owner, target)
{
    protected override void OnStart()
    {
        // The amount is generated with the player as its argument, even when the affected owner is
        // another character.
        Character.IncSpeedTrapState(
            (float)Context.References.Amounts[Description.SlowAmountId].Generate(Context.Player)
        );
        Complete();
    }
}

/// <summary>
/// Counterpart of the action above. It needs no amount, so the simple description is enough.
/// </summary>
public sealed class DecSpeedTrapLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    protected override void OnStart()
    {
        Character.DecSpeedTrapState();
        Complete();
    }
}
