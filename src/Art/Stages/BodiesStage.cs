/*
 * Builds an outdoor scene that keeps itself busy. Build lays out the ground, plants, light and
 * camera once; after that the components it attached do the work. Thrower, FallingTree and
 * RagdollSpawner each start an endless coroutine that spawns objects below its own object and
 * destroys them again, while Ring and Patrol advance frame by frame. The two groups meet only
 * through physics: colliders on the Character and Physical layers raise trigger events in the
 * rings, which count them and fade their glow.
 */
using System.Collections;
using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Actors.Death;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>
/// Physics demo: thrown crates, a falling tree, a ragdoll, and trigger rings that glow while occupied.
/// </summary>
public sealed class BodiesStage : Stage
{
    static readonly Material Lit = new("lit", "bodies");

    public override string Name => "bodies";

    public override void Build(World world)
    {
        var ground = new SceneObject("ground") { Layer = Layers.Ground };
        ground.AddComponent(new MeshRenderer(Ground.Meadow(100, 4, static _ => 0.2f), Lit) { CastsShadow = false });
        // The box is 1 thick and centred at -0.5, so its top face lies at y = 0, the height that
        // the positions below start from.
        var floor = ground.AddComponent(
            new BoxCollider { Center = new Vector3(0, -0.5f, 0), Size = new Vector3(40, 1, 40) }
        );
        ground.AddComponent<WalkableSurface>();
        ground.MoveTo(world.Scene);
        ground.GetComponent<WalkableSurface>()!.Build(floor);
        Grass.Sow(world.Scene.Create("grass"), 60, 3, static at => at.Length() < 9 ? 0.15f : 1);
        Litter.Strew(world.Scene.Create("litter"), 60, 6, static at => at.Length() > 17);

        // The predicate marks the strip in which the camera stands, at x = -2 and z = -15.
        Forest.Grow(world.Scene.Create("forest"), 17, 60, 330, seed: 2, static at => at.Z < -8 && MathF.Abs(at.X) < 14);

        // The first three rings lie on the stops of Patrol. The fourth lies where crates come
        // down: with gravity of 9.81 a crate from Thrower flies for about 1.2 s and covers 6.8 of
        // its 7.5 along X, landing near x = 0.7.
        foreach (var (x, z) in new[] { (-4.5f, -2.5f), (0f, -3.2f), (4.5f, -2.5f), (0.6f, 2.2f) })
            world.Scene.Create("ring").AddComponent(new Ring(new Vector3(x, 0.02f, z)));
        world.Scene.Create("crates").AddComponent<Thrower>();
        world.Scene.Create("tree").AddComponent<FallingTree>();
        world.Scene.Create("struck").AddComponent<RagdollSpawner>();
        Walker.Create(world, new Vector3(-6, 0, -2.6f), 90).Object.AddComponent<Patrol>();

        var sun = world.Scene.Create("sun");
        sun.Transform.Rotation = Daylight.RotationAt(17.2f);
        Daylight.At(17.2f).Apply(world.Graphics, sun.AddComponent<SunLight>());
        var camera = world.Scene.Create("camera");
        camera.Transform.Position = new Vector3(-2, 6.5f, -15);
        camera.Transform.LookAt(new Vector3(0, 0.6f, 0));
        camera.AddComponent(new Camera { FieldOfView = 40 });
    }

    /// <summary>A trigger that glows while occupied; a missed exit event leaves it lit.</summary>
    sealed class Ring(Vector3 at) : Component, ITriggerReceiver, IUpdate
    {
        /// <summary>
        /// Enter events less exit events of counted colliders. It returns to 0 only if a collider
        /// is on a counted layer both when it enters and when it leaves.
        /// </summary>
        int inside;
        float light;
        Material glow = null!;

        protected override void OnAwake()
        {
            Transform.Position = at;
            var builder = new MeshBuilder();
            for (var i = 0; i < 24; i++)
            {
                // The 24 segments of 15 degrees close the circle: the last one ends at 360, where
                // the first began.
                var (a, b) = (Angles.Direction(i * 15), Angles.Direction((i + 1) * 15));
                builder.Quad(a * 1.2f, a * 1.35f, b * 1.35f, b * 1.2f);
            }
            var renderer = Object.AddComponent(
                new MeshRenderer(builder.Build("ring"), new Material("unlit", "ring")) { CastsShadow = false }
            );
            glow = renderer.OwnMaterial();
            Object.AddComponent(new PointLight { Range = 5, Intensity = 0 });
            // The box reaches from the ground to a height of 2. Its corners are 0.95 * 1.414 =
            // 1.34 from the centre, just within the outer radius of 1.35.
            Object.AddComponent(
                new BoxCollider
                {
                    IsTrigger = true,
                    Center = new Vector3(0, 1, 0),
                    Size = new Vector3(1.9f, 2, 1.9f),
                }
            );
        }

        public void TriggerEntered(Collider trigger, Collider other) => inside += IsCounted(other) ? 1 : 0;

        public void TriggerExited(Collider trigger, Collider other) => inside -= IsCounted(other) ? 1 : 0;

        public void Update()
        {
            // Closes a share of the gap that depends on elapsed time, so the fade looks the same
            // at any frame rate: about 12% in a frame of 1/60 s, and 63% after 1/8 s. The share
            // stays below 1, so light never overshoots 0 or 1.
            light += ((inside > 0 ? 1 : 0) - light) * (1 - MathF.Exp(-8 * World.Time.Delta));
            glow.Color = Color.Lerp(Palette.Stone * 0.8f, Palette.Amber, light);
            glow.Glow = light;
            GetComponent<PointLight>()!.Intensity = 2.5f * light;
        }

        static bool IsCounted(Collider other) => other.Object.Layer is Layers.Character or Layers.Physical;
    }

    /// <summary>Throws crates on a heap and removes the oldest.</summary>
    sealed class Thrower : Component, IStart
    {
        const int MaxCrates = 16;
        readonly Queue<SceneObject> thrown = [];
        /// <summary>
        /// The fixed seed repeats the same series of throws in each run.
        /// </summary>
        readonly RandomSource random = new(5);

        public void Start() => StartRoutine(Throw());

        IEnumerator Throw()
        {
            // One mesh serves all crates; only the objects around it are made anew.
            var crate = Stores.Crate();
            while (true)
            {
                var flying = new SceneObject("crate") { Layer = Layers.Physical };
                flying.Transform.SetLocalPose(
                    new Vector3(7.5f, 1.6f, 1 + random.Range(-0.5f, 0.5f)),
                    Angles.ToRotation(random.Range(0f, 90f), random.Range(0f, 90f), 0)
                );
                flying.AddComponent(new MeshRenderer(crate, Lit));
                flying.AddComponent(new BoxCollider { Center = new Vector3(0, 0.4f, 0), Size = new Vector3(0.82f) });
                var body = flying.AddComponent(new Body { Mass = 12 });
                flying.SetParent(Object);
                body.Velocity = new Vector3(-5.6f, 4.6f, random.Range(0f, 0.8f));
                body.AngularVelocity = new Vector3(random.Range(-3f, 3f), 1, random.Range(2f, 5f));
                thrown.Enqueue(flying);
                // The new crate is queued before the check, so the count touches 17 and falls back
                // to 16. A crate therefore lives for 16 throws, or about 8.8 s.
                if (thrown.Count > MaxCrates)
                    thrown.Dequeue().Destroy();
                yield return Wait.Seconds(0.55f);
            }
        }
    }

    /// <summary>Repeatedly spawns and fells a tree.</summary>
    sealed class FallingTree : Component, IStart
    {
        public void Start() => StartRoutine(Fall());

        IEnumerator Fall()
        {
            for (var seed = 1; ; seed++)
            {
                var tree = new SceneObject("tree") { Layer = Layers.Physical };
                tree.Transform.LocalPosition = new Vector3(-6.5f, 0, 3.5f);
                // Seeds 1, 2, 3 give variants 2, 3, 1, and then the cycle repeats.
                tree.AddComponent(new MeshRenderer(Trees.Spruce(seed % 3 + 1), Lit));
                tree.AddComponent(
                    new BoxCollider { Center = new Vector3(0, 3.6f, 0), Size = new Vector3(0.5f, 7, 0.5f) }
                );
                // Kinematic at first, so that the tree stands still until it is released below.
                var body = tree.AddComponent(new Body { Mass = 300, IsKinematic = true });
                tree.SetParent(Object);
                yield return Wait.Seconds(1.2f);
                body.IsKinematic = false;
                // An upright box could stay balanced, so a small spin tips it, with the top going
                // towards +X and slightly +Z. It follows the release because a kinematic body does
                // not respond as a free one does.
                body.AngularVelocity = new Vector3(0.15f, 0, -0.35f);
                yield return Wait.Seconds(6);
                tree.Destroy();
            }
        }
    }

    /// <summary>Repeatedly spawns a character and knocks it over as a ragdoll.</summary>
    sealed class RagdollSpawner : Component, IStart
    {
        public void Start() => StartRoutine(Fall());

        IEnumerator Fall()
        {
            for (var yaw = 100; ; yaw += 130)
            {
                var man = World.Assets.Find<Template>("Characters/survivor")!.Create(Object);
                man.Transform.SetLocalPose(new Vector3(-2.2f, 0, -5.5f), Angles.FromYaw(yaw));
                yield return Wait.Seconds(0.5);
                // The animator has to stop before the bodies take over, or both would write the
                // pose of the same bones. The half second before gives it time to pose the
                // character.
                man.GetComponent<Animator>()!.Enabled = false;
                var parts = Ragdoll.Add(man, Ragdoll.Human);
                new RagdollPhaseController(parts, 2, 2).Activate();
                // Only one part is pushed; the rest of the body is dragged along by it.
                parts[1].Velocity = new Vector3(3.5f, 1, 1);
                yield return Wait.Seconds(5);
                man.Destroy();
            }
        }
    }

    /// <summary>Walks from ring to ring.</summary>
    sealed class Patrol : Component, IUpdate
    {
        /// <summary>
        /// Repeats the X and Z of the first three rings in Build, so the two lists must be changed
        /// together.
        /// </summary>
        static readonly Vector3[] Stops = [new(-4.5f, 0, -2.5f), new(0, 0, -3.2f), new(4.5f, 0, -2.5f)];
        int next;
        float rest;

        public void Update()
        {
            var walker = GetComponent<Walker>()!;
            walker.Speed = HumanGaits.WalkSpeed * 1.3f;
            // The order of the tests matters: rest grows only once the walker has arrived, so the
            // 0.8 s pause starts at the stop and not on the way.
            if (!walker.HasArrived || (rest += World.Time.Delta) < 0.8f)
                return;
            rest = 0;
            walker.GoTo(Stops[next++ % Stops.Length]);
        }
    }
}
