/*
 * Adds traps and trigger doors to the lying objects, with the trigger volume that tells a model
 * who enters and leaves. EnterLocationObjectController turns contacts into the model's enter and
 * exit events; the trap listens to these to keep its set of characters inside. While the trap is
 * active and the set is not empty, a one-shot timer harms the characters and starts itself again.
 * A trigger door passes its trigger's state to the container and may build a roof that follows the
 * same door.
 */
using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Traps;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;

namespace Emberhold.Client.Scene.Locations.Lying;

/// <summary>Raises a location object's enter and exit events for the characters that pass its trigger volume.</summary>
public sealed class EnterLocationObjectController : ControllerBase, ITriggerReceiver
{
    /// <summary>
    /// Null before Init and again after Dispose; in the second case late contacts are dropped
    /// without a report.
    /// </summary>
    LocationObjectModel? model;

    public required Collider Collider { get; init; }

    public void Init(LocationObjectModel objectModel)
    {
        model = objectModel;
        CallInited();
    }

    /// <summary>Stays initialised, because the character inside leaves the trigger only afterwards.</summary>
    public override void Dispose()
    {
        if (CheckInited("dispose"))
            model = null;
    }

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (SceneObjectController.CharacterOf(other) is { } character && CheckInited("enter"))
            model?.Events.CallEnter(character);
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        if (SceneObjectController.CharacterOf(other) is { } character && CheckInited("exit"))
            model?.Events.CallExit(character);
    }

    /// <summary>
    /// Contacts that arrive before Init are reported to analytics and ignored, not thrown, so one
    /// badly set up object does not interrupt the physics callback.
    /// </summary>
    bool CheckInited(string step)
    {
        if (!InitedController)
            AnalyticsService.TrackException(
                new InvalidOperationException($"EnterLocationObjectController {step} not initialized for {Object.Name}")
            );
        return InitedController;
    }
}

/// <summary>A lying object with particles and a sound.</summary>
public sealed class ExtendedLyingObjectContainer : LyingObjectContainer
{
    public List<Particles> ParticleEmitters { get; } = [];

    public string SoundEffectId { get; init; } = "";
}

/// <summary>Hurts every character inside once per period, while its trigger is set or when it has none.</summary>
public sealed class TrapLocationObjectController(
    ExtendedLyingObjectContainer container,
    TrapLocationObjectModel trap,
    LocationController location
) : LyingObjectController(container, trap, location)
{
    /// <summary>
    /// Characters now in the volume, whether they can be hurt or not.
    /// </summary>
    readonly HashSet<CharacterModel> inside = [];
    TrapDescription description = null!;
    /// <summary>
    /// The pending tick, or null. There is one for the whole trap, not one per character.
    /// </summary>
    IDisposable? timer;
    ISoundUnit? sound;
    bool isActive;

    protected override void OnInit()
    {
        base.OnInit();
        // With an unknown trap id the object still stands in the scene, but it has no effects and
        // hurts nobody.
        if (!Context.References.Traps.TryGetValue(trap.TrapId, out description!))
            return;
        FitToModel();
        if (trap.TriggerId != "")
            Cleanup.FollowTrigger(Context.LocationModel, trap.TriggerId, ActivateTrap);
        // Applies the state at load. A trap without a trigger is active from here until disposal.
        ActivateTrap(trap.TriggerId == "" || Context.LocationModel.CheckTrigger(trap.TriggerId));
        trap.Events.OnEnter += OnEntered;
        trap.Events.OnExit += OnExited;
        Cleanup.Add(() =>
        {
            trap.Events.OnEnter -= OnEntered;
            trap.Events.OnExit -= OnExited;
            // Deactivating first keeps TryStartTimer from starting another tick; the one still
            // pending is then cancelled.
            ActivateTrap(false);
            timer?.Dispose();
        });
    }

    void FitToModel()
    {
        // A collider size of 4 by 2 gives a box of 4 by 3 by 2. Its centre at height 1.5 makes it
        // reach from the object's origin up to 3.
        if (container.EnterController?.Collider is BoxCollider box)
            (box.Center, box.Size) = (
                new Vector3(0, 1.5f, 0),
                new Vector3(trap.ColliderSize.X, 3, trap.ColliderSize.Y)
            );
        var size = trap.EffectShapeSize;
        // Only the first emitter is fitted. A shape of 4 by 2 gives half extents of 2 and 1 and a
        // rate of 4 * 2 * 1.5 = 12, so the density stays the same for every size.
        if (container.ParticleEmitters is [{ Look: { } look } emitter, ..])
            emitter.Look = look with { Area = new Vector3(size.X, 0, size.Y) / 2, Rate = size.X * size.Y * 1.5f };
    }

    void ActivateTrap(bool active)
    {
        isActive = active;
        foreach (var emitter in container.ParticleEmitters)
            if (active)
                emitter.Play();
            else
                emitter.Stop();
        if (active)
            sound ??= Location.PlaySound(container.SoundEffectId, container.Transform);
        else
        {
            sound?.Stop();
            sound = null;
        }
        // Needed for characters who were already inside when the trap became active, since no
        // enter event will follow for them.
        TryStartTimer();
    }

    void OnEntered(ILocationObject owner)
    {
        if (owner is CharacterModel character && inside.Add(character))
            TryStartTimer();
    }

    void OnExited(ILocationObject owner)
    {
        if (owner is CharacterModel character)
            inside.Remove(character);
    }

    void TryStartTimer()
    {
        // A pending tick is shared: with a period of 3, a character who enters at 0 and another
        // who enters at 2 are both hit at 3 and, if they stay, again at 6.
        if (!isActive || inside.Count == 0 || timer is not null)
            return;
        // The period is at least 1: a delay of 0.2 counts as 1, and so does a trap whose
        // description has no period.
        var period = Math.Max((description as PeriodTrapDescription)?.Delay ?? 1, 1);
        timer = Location.Manager.Context.PlayTimers!.StartTimer((Context.PlayClock.Now + period).ToLong(), OnTimerTick);
    }

    void OnTimerTick()
    {
        var hit = CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, description.Id, container.Transform.Position);
        // A death changes the set.
        foreach (var character in inside.ToList())
            if (character is { IsDead: false, IsPlayerCreated: true })
                character.Harm(description.Damage.Generate(character).ToInt(), hit);
        // Must be cleared before the restart, because TryStartTimer does nothing while a timer is
        // set. The chain ends once the trap is inactive or empty.
        timer = null;
        TryStartTimer();
    }
}

/// <summary>A door that is open while its trigger is set, with an optional roof over the room behind it.</summary>
public sealed class TriggerDoorObjectController(
    LyingObjectContainer container,
    TriggerDoorObjectModel door,
    LocationController location
) : LyingObjectController(container, door, location)
{
    protected override void OnInit()
    {
        base.OnInit();
        // The base call has set the container's Location by now, which an animated door needs to
        // play its sounds.
        var view = (ILyingObjectTriggerContainer)Container;
        Cleanup.FollowTrigger(Context.LocationModel, door.TriggerId, view.UpdateTrigger);
        view.InitTrigger(Context.LocationModel.CheckTrigger(door.TriggerId));
        // The roof is a shared component found by the door's RoofId, not part of the object's own
        // description. An id without an entry means no roof.
        if (Context.References.LocationObjectComponents.TryGetValue(door.RoofId, out var roof))
            Cleanup.Add(Build(roof.ControllerType, roof)).Init();
    }
}
