using System.Collections;
using Emberhold.Client.Scene.Targets;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Healing;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors.Npcs;

/// <summary>The healer, marked by the screen-edge arrow. Greets an approaching player while the offer is open.</summary>
public sealed class HealerCharacterController : DressedCharacterController, ITriggerReceiver
{
    const string GestureTrigger = "ActionUseContainer";

    static readonly Wait Pause = Wait.Seconds(1.2);

    Routine? greeting;

    /// <summary>The trigger that detects the player; its receiver is this object.</summary>
    public Collider GreetingZone { get; set; } = null!;

    /// <summary>Played from the first greeting on.</summary>
    public List<Particles> WorkEmitters { get; } = [];

    /// <summary>False while she is a guest somewhere else.</summary>
    bool IsAtHerTent => Model.LocationObjectId == Model.AvatarDescription.Id;

    bool IsOfferOpen =>
        IsAtHerTent
        && Manager.Player!.Healer is { Completed: false } healer
        && healer.LastTs + Manager.References.HealerViews[HealerDescription.DefaultId].Duration > Manager.TsNow.Now;

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (!IsPlayerInZone(trigger, other) || IsDead || !IsOfferOpen)
            return;
        greeting?.Stop();
        greeting = StartRoutine(Greet());
        GetComponent<Animator>()!.SetTrigger(GestureTrigger);
        PlaySound("sounds_healer_tree_effect");
        foreach (var emitter in WorkEmitters)
            emitter.Play();
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        if (IsPlayerInZone(trigger, other))
            greeting?.Stop();
    }

    protected internal override void CallOnDead()
    {
        base.CallOnDead();
        SetPointedAt(false);
    }

    protected override void OnInit()
    {
        base.OnInit();
        SetPointedAt(!IsDead && IsAtHerTent);
        UntilDisposed.Add(() =>
        {
            greeting?.Stop();
            SetPointedAt(false);
        });
    }

    protected override void OnCharacterLeaveLocation() => SetPointedAt(false);

    bool IsPlayerInZone(Collider trigger, Collider other) =>
        InitedController
        && trigger == GreetingZone
        && other.GetComponent<DoorTriggerController>()?.CharacterModel == BattleController.Character;

    IEnumerator Greet()
    {
        yield return Pause;
        Say("healer_hi", NotifyHudType.Neutral, duration: 2, NotifyHudPriority.Great);
        yield return Pause;
        BattleController.PlayerView.Say("player_healer", NotifyHudType.Neutral, duration: 2, NotifyHudPriority.Great);
    }
}
