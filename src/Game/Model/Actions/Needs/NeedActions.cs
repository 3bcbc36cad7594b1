/*
 * Runs the shower, the defecate need, emotions, guitar playing and speech as location actions, and
 * registers their ids in NeedActionTypes. Apart from speech, which completes as soon as it starts,
 * they switch character states when they begin, advance in Update and undo the switch in
 * Completed. The shower has a waiting phase first: Update only watches the dialog until OnAnswer
 * has taken the payment and set Started.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.ModelViews;

namespace Emberhold.Game.Model.Actions.Needs;

/// <summary>A shower: asks the player to pay with water, resets "cleanliness" and then washes for a while.</summary>
public sealed class CleanlinessLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Shown in the dialog when the price is not made of inventory stacks or lists none.
    /// </summary>
    const string DefaultWaterItem = "full_bottle";

    readonly ActionDescription payment = context.References.Actions["use_cleanliness"];
    ICleanlinessDialog? dialog;
    double elapsed;

    /// <summary>Raised when the player has paid and the washing begins.</summary>
    public event Action? StartClean;

    /// <summary>Seconds.</summary>
    public float Duration => 9;

    public bool Started { get; private set; }

    public override void Update(double deltaTime)
    {
        // Until payment, the action lives only as long as its dialog. If no usable dialog was
        // found in OnInit, the field is null and the first tick completes the action; the same
        // happens when the dialog is closed without an answer.
        if (!Started)
        {
            if (dialog is not { IsShow: true })
                Complete();
            return;
        }
        elapsed += deltaTime;
        // Repeated on each tick so that movement input given during the wash does not build up
        // speed.
        Character.ClearDpadSpeed();
        if (elapsed >= Duration)
            Complete();
        CallOnUpdate(deltaTime);
    }

    protected override void OnInit()
    {
        FaceTarget();
        if (Context.DialogModelView.OverlayDialogsController?.Find<ICleanlinessDialog>() is { CanBeUsed: true } free)
        {
            dialog = free;
            dialog.Show();
            dialog.SetAmount(
                Character,
                payment,
                (payment.Price as InventoryStacksPrice)?.Stacks.Keys.FirstOrDefault() ?? DefaultWaterItem
            );
            dialog.AddOnConfirm(OnAnswer);
            // The button depends on what the player can pay at this moment. OnAnswer checks again,
            // since that can change while the dialog is open.
            dialog.ShowsConfirmButton = payment.Check(Context.Player, Arguments.None);
        }
        // Both states are watched from the start, so a change ends the action while the dialog is
        // open as well as during the wash.
        CompleteOnChange(StateIds.CancelAction, StateIds.Auto);
        Deactivate(StateIds.Default, StateIds.Stealth);
    }

    protected override void Completed()
    {
        // Also reached when the player declines, in which case Busy was never activated and only
        // Default has to come back. Stealth is not restored.
        Activate(StateIds.Default);
        Deactivate(StateIds.Busy);
        if (dialog is { IsShow: true })
            dialog.Hide();
    }

    void OnAnswer(bool confirmed)
    {
        // Cleared before anything else, so that Completed does not try to hide a dialog that has
        // already been answered.
        dialog = null;
        if (!confirmed || !payment.Check(Context.Player, Arguments.None))
        {
            Complete();
            return;
        }
        // Payment comes first, then the need is reset. Started is set before the event, so
        // handlers already see the wash as running and the next Update begins to count its time.
        payment.Make(Context.Player, Arguments.None);
        Activate(StateIds.Busy);
        Character.Stats[StatIds.Cleanliness].SetAmount(0);
        Started = true;
        StartClean?.Invoke();
    }
}

/// <summary>
/// Resets the "defecate" need. Only a player who rolls or leaves a danger zone breaks it off, and the character cannot be stunned
/// meanwhile.
/// </summary>
public sealed class DefecateLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    readonly ActionDescription outcome = context.References.Actions["use_defecate"];
    double elapsed;

    /// <summary>Seconds.</summary>
    public float Duration => 7;

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        Character.ClearDpadSpeed();
        CallOnUpdate(deltaTime);
        if (elapsed < Duration)
            return;
        // The need is reset and the outcome applied only after the full 7 seconds. An action that
        // is broken off earlier skips both and leaves the need as it was.
        Character.Stats[StatIds.Defecate].SetAmount(0);
        outcome.TryMake(Character, Arguments.None);
        Complete();
    }

    protected override void OnInit()
    {
        CompleteOnChange(StateIds.DisableActions);
        Deactivate(StateIds.Default, StateIds.Stealth);
        // Completed must deactivate these same three states, or the character would stay busy and
        // resistant to stuns.
        Activate(StateIds.StunResist, StateIds.Busy, StateIds.Defecating);
    }

    protected override void Completed()
    {
        Activate(StateIds.Default);
        Deactivate(StateIds.Busy, StateIds.Defecating, StateIds.StunResist);
    }
}

public sealed class EmotionLocationActionDescription(string id, DataNode node)
    : DelayLocationActionDescription(id, node)
{
    /// <summary>Seconds.</summary>
    public float FirstPhaseDelay { get; } = node.GetFloat("first_phase_delay");

    /// <summary>The state that is active while the emotion plays.</summary>
    [DslField(type: "states", Required = true)]
    public string EmotionStateId { get; } = node.GetString("emotion_state_id");
}

public sealed class EmotionLocationAction(
    EmotionLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : DelayLocationAction<EmotionLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Counted apart from the delay of the base class, which decides when the whole emotion ends.
    /// </summary>
    double firstPhaseElapsed;
    bool isFirstPhaseOver;

    public event Action? CompleteFirstPhase;

    public string EmotionId => Description.Id;

    public override void Update(double deltaTime)
    {
        firstPhaseElapsed += deltaTime;
        // The flag limits the event to one call. A delay of 0 raises it on the first Update.
        if (!isFirstPhaseOver && firstPhaseElapsed >= Description.FirstPhaseDelay)
        {
            isFirstPhaseOver = true;
            CompleteFirstPhase?.Invoke();
        }
        // Called last, so the end of the first phase is reported before the base class can
        // complete the action, even if both fall within the same tick.
        base.Update(deltaTime);
    }

    protected override void OnStart()
    {
        // The state id comes from the description, and Completed deactivates the same one.
        Activate(Description.EmotionStateId);
        CompleteOnChange(StateIds.CancelAction);
        Deactivate(StateIds.Stealth);
        base.OnStart();
    }

    protected override void Completed()
    {
        Deactivate(Description.EmotionStateId);
        base.Completed();
    }
}

/// <summary>Plays an instrument until it is cancelled or the character leaves the location.</summary>
public sealed class PlayGuitarLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// There is no timer; the action ends only through the cancel state or the removal handler.
    /// </summary>
    public override void Update(double deltaTime) => CallOnUpdate(deltaTime);

    protected override void OnInit()
    {
        CompleteOnChange(StateIds.CancelAction);
        // The collection belongs to the location and can outlive this action, so Completed has to
        // unsubscribe or the handler would keep the action referenced.
        Context.LocationModel.Characters.Removed += OnCharacterRemoved;
        Deactivate(StateIds.Default);
    }

    protected override void Completed()
    {
        Context.LocationModel.Characters.Removed -= OnCharacterRemoved;
        Activate(StateIds.Default);
    }

    void OnCharacterRemoved(CharacterModel removed)
    {
        // The event reports any character that leaves, so others are ignored.
        if (removed == Character)
            Complete();
    }
}

/// <summary>Completes immediately; the view shows the speech bubble.</summary>
public sealed class SpeechLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationObjectAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Null when the speaker is a location object other than a character, which the constructor
    /// allows.
    /// </summary>
    public CharacterModel? CharacterModel => Owner as CharacterModel;

    protected override void OnStart() => Complete();
}

sealed class NeedActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public NeedActionTypes()
    {
        Add<CleanlinessLocationAction>("furniture_shower", "bunker_shower");
        Add<DefecateLocationAction>("defecate");
        Add<EmotionLocationAction>("emotion");
        Add<PlayGuitarLocationAction>("play_guitar");
        Add<SpeechLocationAction>("speech");
    }
}
