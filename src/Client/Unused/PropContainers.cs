/*
 * Containers for props that react to a trigger, to characters or to a given size. For the
 * trigger-driven ones, InitTrigger puts the prop straight into its state, while UpdateTrigger
 * handles a change during play and may add delays, sounds or animation. The shower and the gas
 * cloud derived from it respond to colliders entering and leaving instead. SetScale fits a volume
 * to a size supplied from outside, and the last two containers supply transforms where other
 * objects are put.
 */
using System.Numerics;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Locations.Lying;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>A roof of template parts that hides while the trigger is set. A newer change replaces a pending one.</summary>
public sealed class RoofObjectContainer : LyingObjectContainer, ILyingObjectTriggerContainer
{
    /// <summary>Seconds.</summary>
    public float Delay { get; init; }

    public List<SceneObject> RoofObjects { get; } = [];

    public void InitTrigger(bool state) => RoofObjects.SetActive(!state);

    public void UpdateTrigger(bool state)
    {
        // With a Delay of 1, a change to true at 0 seconds and to false at 0.5 leads to a single
        // switch, to false, at 1.5.
        StopRoutines();
        this.After(Delay, () => InitTrigger(state));
    }
}

/// <summary>Shows its closed parts until the trigger is set, and its opened parts from then on.</summary>
public sealed class CheckTriggerDecorContainer : TwoStateContainer
{
    public override void InitTrigger(bool state) => SetOpened(state);

    public override void UpdateTrigger(bool state) => SetOpened(state);
}

/// <summary>Fires four volleys when its trigger is set, and looks spent afterwards.</summary>
public sealed class BirthdayFireworksContainer : LyingObjectContainer, ILyingObjectTriggerContainer
{
    /// <summary>
    /// The last volley comes at 1.85 seconds, just before UpdateTrigger's two-second call to
    /// ShowSpent. Change the two together.
    /// </summary>
    static readonly Burst[] Volleys = [new(0, 4), new(0.65f, 4), new(1.25f, 4), new(1.85f, 4)];

    public List<Particles> ParticleSystems { get; } = [];

    public required Renderer ObjectRenderer { get; init; }

    public string SoundsFireworksExpl { get; init; } = "sounds_china_explosion_fireworks";

    public int PlaySoundTimes { get; init; }

    /// <summary>
    /// A prop whose trigger was set earlier looks spent at once, with no sound and no wait.
    /// </summary>
    public void InitTrigger(bool state)
    {
        foreach (var particles in ParticleSystems)
            particles.Object.Active = state;
        if (state)
            ShowSpent();
    }

    public void UpdateTrigger(bool state)
    {
        // The sounds are spaced 0.6 seconds apart: three of them start at 0, 0.6 and 1.2 seconds.
        // None are scheduled when the trigger is cleared.
        for (var i = 0; state && i < PlaySoundTimes; i++)
            this.After(i * 0.6, () => Location.PlaySound(SoundsFireworksExpl));
        foreach (var particles in ParticleSystems)
        {
            particles.Object.Active = state;
            // The volleys are put into the look before Play, so that this run uses them. Look must
            // not be null.
            particles.Look = particles.Look! with { Bursts = Volleys };
            particles.Play();
        }
        this.After(2, ShowSpent);
    }

    void ShowSpent() => ObjectRenderer.OwnMaterial().SetKeyword("COLORTINTWITHMASK", true);
}

/// <summary>Screens whose progress bars fill when the trigger is set.</summary>
public sealed class WatchtowerPoliceComputersContainer : LyingObjectContainer, ILyingObjectTriggerContainer
{
    public List<ScaleAnimation> TerminalProgress { get; } = [];

    public void InitTrigger(bool state) => Fill(state, immediately: true);

    public void UpdateTrigger(bool state) => Fill(state, immediately: false);

    void Fill(bool state, bool immediately)
    {
        // Clearing the trigger does nothing here: bars that have filled stay as they are.
        if (state)
            TerminalProgress.ForEach(bar => bar.Play(immediately));
    }
}

/// <summary>Sprays and sounds from the moment a character enters its volume until one leaves.</summary>
public class ChemicalShowerContainer : LyingObjectContainer, ITriggerReceiver
{
    /// <summary>
    /// The sound now playing, or null while the shower is off. It is kept so that it can be
    /// stopped.
    /// </summary>
    ISoundUnit? sound;

    public string ChemicalShowerSoundId { get; init; } = "";

    public List<Particles> PartSystems { get; } = [];

    public void TriggerEntered(Collider trigger, Collider other) => Switch(other, true);

    public void TriggerExited(Collider trigger, Collider other) => Switch(other, false);

    /// <summary>
    /// Stops a sound that would otherwise have lost its owner if the object goes while the shower
    /// is on.
    /// </summary>
    protected override void OnDestroyed() => sound?.Stop();

    void Switch(Collider other, bool on)
    {
        // Colliders that do not belong to a character neither start nor stop the shower.
        if (SceneObjectController.CharacterOf(other) is null)
            return;
        PartSystems.ForEach(particles => particles.Emits = on);
        // Stopping the old sound first keeps a second character who enters from layering another
        // one over it.
        sound?.Stop();
        sound = on ? Location.PlaySound(ChemicalShowerSoundId) : null;
    }
}

public sealed class CellarsGasCloudContainer : ChemicalShowerContainer, IScaleObjectContainer
{
    public required Particles ParticleSystem { get; init; }

    public required BoxCollider InitSpace { get; init; }

    public void SetScale(Vector3 space)
    {
        InitSpace.Size = space;
        // The area takes half of each dimension, and the rate grows with the square root of X
        // times Y: a space of 4 by 9 gives 60.
        ParticleSystem.Look = ParticleSystem.Look! with { Area = space / 2, Rate = MathF.Sqrt(space.X * space.Y) * 10 };
    }
}

public sealed class EnterTriggerContainer : LyingObjectContainer, IScaleObjectContainer
{
    /// <summary>
    /// Needs an enter controller whose collider is a box; otherwise this throws.
    /// </summary>
    public void SetScale(Vector3 scale) => ((BoxCollider)EnterController!.Collider).Size = scale;
}

/// <summary>Marks where an action puts a new object.</summary>
public class PlacerLocationObjectContainer : LyingObjectContainer
{
    public required Transform Placer { get; set; }
}

/// <summary>A sunken building that clears the grass around it and has places for inserted objects.</summary>
public sealed class UndergroundHouseContainer : PlacerLocationObjectContainer, IInsertLocationObjectContainer
{
    public IReadOnlyList<Transform> InsertPlaces { get; set; } = [];

    public override void Init(LocationController location)
    {
        base.Init(location);
        // The box takes only its size from the checker. Its centre is the building's own position,
        // wherever the checker lies.
        foreach (var checker in ResourceCheckers)
            location.ClearGrass(new Bounds(Transform.Position, checker.Bounds.Size));
    }
}
