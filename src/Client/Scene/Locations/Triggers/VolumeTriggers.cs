using System.Collections;
using Emberhold.Client.Scene.Locations.Traps;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Triggers;

/// <summary>Writes its trigger as characters enter or leave its volume.</summary>
public abstract class TriggerController : LocationTriggerController, ITriggerReceiver
{
    /// <summary>Reacts only to the living player.</summary>
    public bool IsPlayerTrigger { get; init; }

    public override bool CheckUse => !LocationModel.CheckTrigger(Trigger) && IsMet != false;

    /// <summary>Null without a requirement.</summary>
    protected bool? IsMet => Requirement?.Check(LocationModel, Arguments.None);

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (Reacts(other))
            OnEnter();
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        if (Reacts(other))
            OnExit();
    }

    protected virtual void OnEnter() { }

    protected virtual void OnExit() { }

    protected void WriteIfMet(bool value)
    {
        if (IsMet == false)
            return;
        Log.Debug($"{GetType().Name} sets {Trigger} to {value}");
        LocationModel.SetTrigger(Trigger, value);
    }

    protected virtual bool Accepts(CharacterModel character) =>
        !IsPlayerTrigger || (character == Location.BattleContext.Player.Character && !character.IsDead);

    bool Reacts(Collider other) => IsInitialized && CharacterOf(other) is { } character && Accepts(character);
}

/// <summary>An alarm: entering sets the trigger and starts its effects, until the requirement disarms it.</summary>
public sealed class EnterTriggerController : TriggerController
{
    static readonly Wait CheckInterval = Wait.Seconds(0.1);

    public WorkEffects Effects { get; init; } = new();

    protected override void OnInit() => UntilDisposed.Add(Effects.Stop);

    protected override void OnEnter()
    {
        if (IsMet == true)
            return;
        Effects.Start(Location, Transform);
        LocationModel.SetTrigger(Trigger, true);
        StopRoutines();
        if (Requirement is not null)
            StartRoutine(StopOnceDisarmed());
    }

    IEnumerator StopOnceDisarmed()
    {
        while (IsMet != true)
            yield return CheckInterval;
        Effects.Stop();
    }
}

/// <summary>Base of the volumes whose trigger is set only while a character is inside.</summary>
public abstract class PresenceTriggerController : TriggerController
{
    protected override void OnInit()
    {
        // The trigger's value is saved, but the volume is always empty at load.
        if (LocationModel.CheckTrigger(Trigger))
            LocationModel.SetTrigger(Trigger, false);
    }
}

/// <summary>A pressure plate: its trigger is set on entering and cleared on leaving, unless its requirement fails.</summary>
public sealed class StateTriggerController : PresenceTriggerController
{
    protected override void OnEnter() => WriteIfMet(true);

    protected override void OnExit() => WriteIfMet(false);
}
