/*
 * Builds traps out of a trigger box, a mesh, a particle effect and a controller that carries the
 * trap's id. AddVolume makes the trap object, the builder hangs the mesh on it, and Emit attaches
 * the particles and wraps them with a sound for the controller. The bog hole and the snare are
 * registered as decor of their own, while the steam jet, cloud and rime are added to a Decor that
 * the caller is already building. Most particle looks start from Vapour and override what differs.
 */
using System.Numerics;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Art.Vault;
using Emberhold.Client.Scene.Locations.Traps;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations;

/// <summary>Adds traps to decor: each is a trigger volume with its look and the controller of a "traps" record.</summary>
static class Hazards
{
    public static void Register(AssetLibrary assets)
    {
        Decor.Register(assets, "bog_hole", BogHole);
        Decor.Register(assets, "snare", Snare);
    }

    /// <summary>
    /// Returns the trap object and not the collider, because callers go on to hang meshes,
    /// particles and controllers on it. The position is relative to the decor's root, at its ground
    /// height.
    /// </summary>
    public static SceneObject AddVolume(this Decor decor, float x, float z, float width, float depth) =>
        decor
            .Root.AddChild("trap", new Vector3(x, 0, z))
            .AddComponent(new BoxCollider { Size = new Vector3(width, 3, depth), IsTrigger = true })
            .Object;

    /// <summary>A grate across a passage 4 m wide that runs along x.</summary>
    public static void AddSteamJet(this Decor decor, float x, float z, string disarmedBy)
    {
        // With the radius of the player's body, the volume ends where the bars do.
        var jet = decor.AddVolume(x, z, 0.6f, 4);
        jet.AddMesh(
            TemplateParts.Shared(
                "steam grate",
                static mesh =>
                {
                    mesh.Block(Carpentry.Soot, new(0, 0.04f, 0), new(1.1f, 0.04f, 3.3f));
                    // Eleven bars from z = -1.5 to 1.5, each 0.1 wide with gaps of 0.2. They reach
                    // 0.6 to either side in x and the trigger only 0.3, which leaves 0.3 for the
                    // body.
                    for (var i = 0; i < 11; i++)
                        mesh.Block(Palette.Rust * 1.2f, new(0, 0.07f, i * 0.3f - 1.5f), new(1.2f, 0.05f, 0.1f));
                }
            )
        );
        // Low and short-lived, so that it covers the bars while it hurts, and no other floor.
        var steam = Vapour(Color.White, 0.9f) with
        {
            Area = new Vector3(0.35f, 0, 1.6f),
            Rate = 90,
            Life = (0.45f, 0.65f),
            Speed = (1, 2.2f),
            Size = (0.6f, 1),
            Spread = 6,
        };
        jet.AddComponent(
            new PeriodTrapDamageController
            {
                TrapId = "steam",
                RequirementId = disarmedBy,
                Effects = Emit(jet, steam, "sounds_vault_steam"),
            }
        );
    }

    /// <summary>A low cloud 4 m across that hurts while it is thick.</summary>
    public static void AddCloud(this Decor decor, string trapId, float x, float z, Color color)
    {
        var cloud = decor.AddVolume(x, z, 3.6f, 3.6f);
        // The colour is part of the key because it is baked into the mesh. Under a fixed key,
        // clouds of different colours would ask for the same vents.
        cloud.AddMesh(
            TemplateParts.Shared(
                $"gas vents {color}",
                mesh =>
                {
                    // Scales the ring points by 0.4, 0.75 and 1.1 in turn, so that the six vents
                    // lie scattered and not on a circle.
                    foreach (var (index, point) in Carpentry.Ring(6, 1.1f, 0))
                        mesh.Turned(
                            color * 0.7f,
                            point * (0.4f + index % 3 * 0.35f),
                            6,
                            new(0.34f, 0),
                            new(0.3f, 0.2f),
                            new(0.1f, 0.34f)
                        );
                }
            )
        );
        var fumes = Vapour(color, 0.4f) with
        {
            Area = new Vector3(1.5f, 0.2f, 1.5f),
            Rate = 9,
            Life = (1.6f, 2.4f),
            Speed = (0.3f, 0.6f),
            Size = (1.6f, 2.4f),
        };
        cloud.AddComponent(
            new PeriodTrapDamageController { TrapId = trapId, Effects = Emit(cloud, fumes, "sounds_vault_spores") }
        );
    }

    /// <summary>A patch of tendrils that lean towards nearby characters and slow the player.</summary>
    public static void AddGraspingRime(this Decor decor, float x, float z)
    {
        var patch = decor.AddVolume(x, z, 3.2f, 3.2f);
        patch.AddMesh(VaultModels.Roots(9, 2.6f));
        var frost = Vapour(Palette.Snow, 0.25f) with
        {
            Area = new Vector3(1.3f, 0, 1.3f),
            Rate = 4,
            Speed = 0.2f,
            Life = 2,
        };
        patch.AddComponent(
            new SpeedTrapController { TrapId = "grasping_rime", Effects = Emit(patch, frost, "sounds_vault_rime") }
        );
        // Gathers the five hands made below, so it has to exist before the loop.
        var hands = patch.AddComponent<FungusHandsController>();
        foreach (var (_, foot) in Carpentry.Ring(5, 1.3f, 0))
        {
            // The pose of an arm at ease: a fifth of the way in towards the centre and 1 m up.
            var rest = patch.AddChild("rest", foot * 0.8f + Vector3.UnitY).Transform;
            // Starts at the rest point. Reach only reads this transform, so an arm bends when
            // something moves its target, and the hand controller gets both points to work with.
            var target = patch.AddChild("target", rest.LocalPosition).Transform;
            var arm = patch.AddMesh(TemplateParts.Shared("tendril", VaultModels.Tendril), foot).Object;
            arm.AddComponent(new Reach(target));
            hands.Hands.Add(arm.AddComponent(new FungusHandController { Target = target, DefaultTarget = rest }));
        }
    }

    static void BogHole(Decor decor)
    {
        decor.AddTrail(Color.FromHex("#1E1C16"), new(-0.6f, 1.9f, 0), new(0.7f, 1.7f, 0.4f));
        var hole = decor.AddVolume(0, 0, 3.4f, 2.8f);
        // The stakes show where the hole is when it lies under a pool.
        hole.AddMesh(
            TemplateParts.Shared(
                "bog stakes",
                static mesh =>
                {
                    // Stakes lean inwards, and their tips are 0.7, 0.9 and 1.1 high in turn.
                    foreach (var (index, foot) in Carpentry.Ring(7, 1.9f, 0))
                        mesh.Pole(
                            Palette.Bone * 0.7f,
                            foot,
                            foot * 0.85f + Vector3.UnitY * (0.7f + index % 3 * 0.2f),
                            0.05f
                        );
                }
            )
        );
        var bubbles = Vapour(Color.FromHex("#6A6448"), 0.6f) with
        {
            Area = new Vector3(1.4f, 0, 1.1f),
            Rate = 6,
            Size = (0.2f, 0.4f),
            Speed = 0.2f,
            Life = 1,
        };
        hole.AddComponent(
            new SpeedTrapController { TrapId = "bog", Effects = Emit(hole, bubbles, "sounds_other_squelch") }
        );
    }

    static void Snare(Decor decor)
    {
        var snare = decor.AddVolume(0, 0, 0.7f, 0.7f);
        snare.AddMesh(
            TemplateParts.Shared(
                "snare",
                static mesh =>
                {
                    mesh.Color = Palette.Rust;
                    // Ten points at steps of 40 degrees run from 0 to 360, so the last falls on
                    // the first and closes the loop. The list of radii needs one entry per point.
                    mesh.Tube(
                        [
                            .. Enumerable
                                .Range(0, 10)
                                .Select(static i => Angles.Direction(i * 40) * 0.5f + Vector3.UnitY * 0.16f),
                        ],
                        [.. Enumerable.Repeat(0.04f, 10)],
                        4
                    );
                    // A leaning stick, and below it the cord from its tip to the loop. The cord
                    // ends 0.5 out and 0.16 up, which are the loop's radius and height, so these
                    // numbers must change together.
                    mesh.Pole(Timber.Bark, new(0, 0, 0.9f), new(0, 1.3f, 0.4f), 0.04f);
                    mesh.Pole(Palette.Rust, new(0, 1.3f, 0.4f), new(0, 0.16f, 0.5f), 0.015f, 3);
                }
            )
        );
        snare.AddComponent(
            new TriggerTrapController
            {
                TrapId = "snare",
                Effects = Emit(snare, Gatherables.Burst(Palette.Snow, 14), "sounds_tools_break"),
            }
        );
    }

    /// <summary>
    /// Fades in over the first fifth of a particle's life and out over the rest, so no puff pops
    /// into view. It ignores wind, to stay over its trap, and without prewarming it builds up from
    /// nothing. Callers that set no Size, such as the rime, keep the one given here.
    /// </summary>
    static ParticleLook Vapour(Color color, float alpha) =>
        ParticleLooks.Smoke with
        {
            Size = (0.9f, 1.4f),
            WindFactor = 0,
            Prewarm = false,
            Colors = new Gradient((0, color.WithAlpha(0)), (0.2f, color.WithAlpha(alpha)), (1, color.WithAlpha(0))),
        };

    /// <summary>
    /// The particles do not play by themselves when the trap appears. They wait for whoever works
    /// the returned effects, and here that is the trap's controller.
    /// </summary>
    static WorkEffects Emit(SceneObject trap, ParticleLook look, string sound) =>
        new()
        {
            WorkEmitters = [trap.AddChild("particles").AddComponent(new Particles(look) { PlayOnEnable = false })],
            SoundEffect = sound,
        };

    /// <summary>Points its object's z axis at a target and stretches it to touch it.</summary>
    sealed class Reach(Transform target) : Component, ILateUpdate
    {
        public void LateUpdate()
        {
            // The length becomes the z scale, so the mesh has to be 1 long on z to end at the
            // target. An arm at ease spans 0.26 across and 1 up and is stretched to about 1.03.
            // The distance is in world units but the scale is local, so the parents must be
            // unscaled.
            var offset = target.Position - Transform.Position;
            (Transform.Rotation, Transform.LocalScale) = (
                Angles.LookRotation(offset),
                new Vector3(1, 1, offset.Length())
            );
        }
    }
}
