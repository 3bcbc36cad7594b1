/*
 * Shows a campfire and rewards the characters near it while it burns. CampfireArea turns collider
 * contacts into enter and leave events, from which CampfireController keeps the set of characters
 * inside. Enable switches everything that depends on burning, and the Fire routine polls the model
 * and calls it again when the fire has gone out. Init must come before SetPosition, which needs
 * the bound campfire. WarmthArea is independent of this: it sets the warming state directly for as
 * long as its object exists.
 */
using System.Collections;
using System.Numerics;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Scene.Targets;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Campfires;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Objects;

public sealed class CampfireContainer : SceneObjectContainer
{
    public required SphereCollider UseCollider { get; init; }

    /// <summary>The footprint, kept free of resources and buildings.</summary>
    public BoxCollider? ResourceChecker { get; set; }

    /// <summary>Active only while burning.</summary>
    public List<SceneObject> EnableObjects { get; } = [];

    public List<Particles> EnableParticles { get; } = [];

    public required CampfireArea CampfireArea { get; init; }

    /// <summary>Embers that glow while burning.</summary>
    public required Renderer LightRenderer { get; init; }
}

/// <summary>The trigger volume in which a campfire warms characters.</summary>
public sealed class CampfireArea : Component, ITriggerReceiver
{
    /// <summary>
    /// Keyed by collider, so that an exit finds the character who entered with it without having to
    /// resolve the collider again.
    /// </summary>
    readonly Dictionary<Collider, CharacterModel> inside = [];

    public event Action<CharacterModel>? OnEnterArea;

    public event Action<CharacterModel>? OnLeaveArea;

    public void TriggerEntered(Collider trigger, Collider other)
    {
        // The argument is evaluated only if the event has a subscriber. A character who enters
        // before that is not recorded and raises no leave event later.
        if (SceneObjectController.CharacterOf(other) is { } character)
            OnEnterArea?.Invoke(inside[other] = character);
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        if (inside.Remove(other, out var character))
            OnLeaveArea?.Invoke(character);
    }
}

/// <summary>The trigger volume of a fire that burns as long as the object is active.</summary>
public sealed class WarmthArea : Component, ITriggerReceiver
{
    /// <summary>
    /// One entry for each activated state, so that OnDestroyed can take back exactly those still
    /// open.
    /// </summary>
    readonly Dictionary<Collider, CharacterModel> inside = [];

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (SceneObjectController.CharacterOf(other) is not { } character)
            return;
        inside[other] = character;
        character.States.Activate(StateIds.Warming);
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        if (inside.Remove(other, out var character))
            character.States.Deactivate(StateIds.Warming);
    }

    /// <summary>An unloading scene raises no exits, but the player outlives it.</summary>
    protected override void OnDestroyed()
    {
        foreach (var character in inside.Values)
            character.States.Deactivate(StateIds.Warming);
        inside.Clear();
    }
}

/// <summary>Shows a campfire and gives its rewards. Every enter reward is matched by exactly one leave reward.</summary>
public sealed class CampfireController : SceneObjectController, IUseTargetController
{
    /// <summary>
    /// Everyone in the area, whether the fire burns or not, so that lighting it can warm those who
    /// already stand there.
    /// </summary>
    readonly HashSet<CharacterModel> inside = [];
    /// <summary>
    /// Those who got the enter reward and are still owed the leave reward.
    /// </summary>
    readonly HashSet<CharacterModel> warmed = [];
    ISoundUnit? sound;

    public required CampfireContainer Container { get; init; }

    public LocationCampfire Campfire => (LocationCampfire)LocationObject;

    /// <summary>
    /// The fire can be used only while it is not burning.
    /// </summary>
    public bool CheckUse => !Campfire.Check();

    public float Radius => Container.UseCollider.Radius;

    public string ControllerTag => "campfire";

    public Collider Collider => Container.UseCollider;

    public void Init(LocationController location, LocationCampfire campfire)
    {
        Bind(location, campfire);
        var area = Container.CampfireArea;
        campfire.Enabled += OnCampfireStarted;
        area.OnEnterArea += OnEnterArea;
        area.OnLeaveArea += OnLeaveArea;
        // The area's events are detached, so exits during unloading no longer arrive.
        // Enable(false) therefore gives the leave rewards still owed and stops the sound and the
        // routine.
        UntilDisposed.Add(() =>
        {
            campfire.Enabled -= OnCampfireStarted;
            area.OnEnterArea -= OnEnterArea;
            area.OnLeaveArea -= OnLeaveArea;
            Enable(false);
        });
        // A fire that already burns at load starts here, because Enabled is not awaited for it.
        Enable(campfire.Check());
    }

    public void SetPosition(Vector3 position, Quaternion rotation)
    {
        // The transform moves first, because the bounds stored in the model and the cleared grass
        // are read from colliders at the new place.
        Transform.SetWorldPose(position, rotation);
        Campfire.SetPosition(position);
        Campfire.SetBounds(Collider.Bounds);
        if (Container.ResourceChecker is { } footprint)
            Location.ClearGrass(footprint.Bounds);
    }

    public bool ResourceCheckerContainsPoint(Vector3 point) =>
        Container.ResourceChecker?.Bounds.Contains(point) == true;

    /// <summary>
    /// Can be called repeatedly with the same value: the sound and the routine restart, but nobody
    /// is rewarded twice, because SetWarmed checks the warmed set.
    /// </summary>
    public void Enable(bool burning)
    {
        foreach (var part in Container.EnableObjects)
            part.Active = burning;
        foreach (var particles in Container.EnableParticles)
            if (burning)
                particles.Play();
            else
                particles.Stop();
        Container.LightRenderer.OwnMaterial().Glow = burning ? 1 : 0;
        // A reward may move or kill a character, which changes the set.
        foreach (var character in inside.ToList())
            SetWarmed(character, burning);
        sound?.Stop();
        sound = burning ? Location.PlaySound("sounds_other_fire", Transform) : null;
        // Without this, lighting a burning fire again would leave two Fire routines running.
        StopRoutines();
        if (burning)
            StartRoutine(Fire());
    }

    void OnCampfireStarted(LocationCampfire campfire) => Enable(true);

    void OnEnterArea(CharacterModel character)
    {
        inside.Add(character);
        // Asks the model and not the visuals, which can lag by up to a polling step after the fire
        // goes out.
        SetWarmed(character, Campfire.Check());
    }

    void OnLeaveArea(CharacterModel character)
    {
        inside.Remove(character);
        SetWarmed(character, false);
    }

    /// <summary>
    /// Adding to or removing from the set decides whether a reward is due. A character who enters a
    /// burning fire gets the enter reward; when it goes out, the leave reward; walking away
    /// afterwards finds no entry and gives nothing.
    /// </summary>
    void SetWarmed(CharacterModel character, bool isWarmed)
    {
        if (isWarmed && warmed.Add(character))
            Campfire.Description.EnterTriggerReward.Award(character, Arguments.None);
        else if (!isWarmed && warmed.Remove(character))
            Campfire.Description.LeaveTriggerReward.Award(character, Arguments.None);
    }

    IEnumerator Fire()
    {
        // The end of burning is noticed by asking about once a second, so the flames may outlast
        // the model's state by that long.
        while (Campfire.Check())
            yield return Wait.Seconds(1);
        // This call also stops the routine it runs in, so nothing may follow it here.
        Enable(false);
    }
}
