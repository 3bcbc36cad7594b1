/*
 * Fills a square camp with props and walkers and shows what each frame phase costs. Build makes
 * the ground, lets Settle fill a grid of fenced cells, and only then builds the walkable surface
 * and adds the characters. Streets run along the multiples of 10 between the cells; Worn, Street
 * and Errands each rely on that spacing without sharing a constant for it. Afterwards Errands
 * keeps each walker going and CostTable refreshes the figures.
 */
using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Art.Campfires;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>
/// Performance stage: a camp of 2,000 objects and 50 walking characters, with the time of each frame phase.
/// </summary>
public sealed class CrowdStage : Stage
{
    const int ObjectCount = 2000;
    const int CharacterCount = 50;
    const float Size = 64;

    readonly Material lit = new("lit", "camp");
    /// <summary>
    /// Layout and characters draw from this one source in turn, so an added or removed draw changes
    /// everything that is placed after it.
    /// </summary>
    readonly RandomSource random = new(31);

    public override string Name => "crowd";

    public override void Build(World world)
    {
        var ground = new SceneObject("ground") { Layer = Layers.Ground };
        ground.AddComponent(new MeshRenderer(Ground.Meadow(120, 8, Worn), lit) { CastsShadow = false });
        var floor = ground.AddComponent(
            new BoxCollider { Center = new Vector3(0, -0.5f, 0), Size = new Vector3(Size, 1, Size) }
        );
        ground.AddComponent<WalkableSurface>();
        ground.MoveTo(world.Scene);

        var camp = world.Scene.Create("camp");
        Settle(camp);
        Forest.Grow(camp, 42, 75, 400, seed: 3, static at => at.Z < -20 && at.X < 0);
        // Built after Settle and Forest.Grow, so that the obstacles are in place, and before the
        // walkers that need the surface.
        ground.GetComponent<WalkableSurface>()!.Build(floor);
        for (var i = 0; i < CharacterCount; i++)
            Walker
                .Create(world, Street(), random.Range(0f, 360f))
                .Object.AddComponent(new Errands(random.Range(1, 1 << 20)));

        var sun = world.Scene.Create("sun");
        sun.Transform.Rotation = Daylight.RotationAt(9);
        Daylight.At(9).Apply(world.Graphics, sun.AddComponent<SunLight>());
        var camera = world.Scene.Create("camera");
        camera.Transform.SetLocalPose(new Vector3(-22, 24, -31), Angles.ToRotation(35, 36, 0));
        camera.AddComponent(new Camera { FieldOfView = 36 });
        (world.Graphics.Fog.Start, world.Graphics.Fog.End) = (45, 190);
        ShowCosts(world);
    }

    /// <summary>Ground wear, highest along the streets.</summary>
    static float Worn(Vector3 at)
    {
        // Distance to the nearer street decides the wear: 0.8 on the street itself, 0.44 at a
        // distance of 2, and the minimum of 0.1 from about 3.2 onwards.
        var street = Math.Min(ToStreet(at.X), ToStreet(at.Z));
        return Math.Clamp(1 - street * 0.28f, 0.1f, 0.8f);

        // Rounds to the nearest multiple of 10 and measures from there: 13 is 3 away from the
        // street at 10.
        static float ToStreet(float across) => MathF.Abs(across - MathF.Round(across / 10) * 10);
    }

    /// <summary>Picks a random point on a street.</summary>
    Vector3 Street()
    {
        var along = random.Range(-Size / 2 + 2, Size / 2 - 2);
        // The upper bound is exclusive for integers, so this yields -20, -10, 0, 10 or 20. The
        // other coordinate stays 2 inside the edge of the floor.
        var across = random.Range(-2, 3) * 10f;
        return random.Value < 0.5f ? new Vector3(along, 0, across) : new Vector3(across, 0, along);
    }

    /// <summary>Fills each cell with a tent or fire and props around it.</summary>
    void Settle(SceneObject camp)
    {
        // The crate is listed twice, so it comes up in two of five draws.
        Mesh[] goods = [Stores.Crate(), Stores.Barrel(), Stores.Sack(), Stores.Crate(), Stores.Woodpile()];
        Mesh[] green = [Plants.Bush(3, berries: true), Plants.Fern(4), Rocks.Pebbles(5)];
        var (tent, fence) = (Stores.Tent(), Stores.Fence());
        var count = 0;
        // Six steps each way give 36 cells, centred between the streets. With fences at a radius
        // of 3.4, a passage about 3.2 wide remains between neighbours.
        for (var x = -25; x <= 25; x += 10)
        for (var z = -25; z <= 25; z += 10)
        {
            var cell = new Vector3(x, 0, z);
            // Coordinate sums are multiples of 10, so tents and fires alternate like the fields of
            // a chessboard.
            if ((x + z) % 20 == 0)
                Put(camp, tent, cell, random.Range(-20f, 20f), width: 3.2f);
            else
            {
                var fire = Campfire.Build();
                fire.Transform.LocalPosition = cell;
                fire.SetParent(camp);
            }
            // Ten of eleven fence segments, leaving a gate.
            var gate = random.Range(0f, 360f);
            // Starting at 1 skips the slot that faces the gate angle. Width 0 leaves the fence
            // without collider or obstacle.
            for (var i = 1; i < 11; i++)
                Put(camp, fence, cell + Angles.Direction(gate + i * 360 / 11f) * 3.4f, gate + i * 360 / 11f, width: 0);
            // The 36 * 11 stands for each cell's ten fence segments and its tent or fire. The rest
            // gives 1604 / 36 + 1 = 45 props a cell, so the total is 36 * (11 + 45) = 2016.
            for (var i = 0; i < (ObjectCount - 36 * 11) / 36 + 1 && count < ObjectCount; i++, count++)
            {
                // Even props form an outer ring and odd ones a looser inner ring. The angles run
                // from 20 to about 341 degrees past the gate, which keeps the way in clear.
                var at =
                    cell + Angles.Direction(gate + 20 + i * 7.3f) * (i % 2 == 0 ? 2.95f : random.Range(2.1f, 2.4f));
                var isGreen = random.Value < 0.25f;
                var mesh = isGreen ? green[random.Range(0, green.Length)] : goods[random.Range(0, goods.Length)];
                var scale = random.Range(0.5f, 0.85f);
                Put(camp, mesh, at, random.Range(0f, 360f), isGreen ? 0 : 0.8f * scale, scale);
            }
        }
    }

    void Put(SceneObject camp, Mesh mesh, Vector3 at, float yaw, float width, float scale = 1)
    {
        var prop = new SceneObject(mesh.Name) { Layer = Layers.Obstacle };
        prop.Transform.SetLocalPose(at, Angles.FromYaw(yaw));
        prop.Transform.LocalScale = new Vector3(scale);
        prop.AddComponent(new MeshRenderer(mesh, lit));
        if (width > 0)
        {
            // The object's scale applies to the collider too, so it is divided out first: a width
            // of 0.4 at scale 0.5 becomes 0.8 here and 0.4 again in the world. The scale must not
            // be 0.
            var size = new Vector3(width, 1, width) / scale;
            prop.AddComponent(new BoxCollider { Center = new Vector3(0, size.Y / 2, 0), Size = size });
            prop.AddNavigationObstacle(size);
        }
        prop.SetParent(camp);
    }

    static void ShowCosts(World world)
    {
        var screen = SceneObject.Rectangle("screen");
        screen.AddComponent<Canvas>();
        var panel = Widgets.Panel(screen, "costs");
        panel.Rect.Pin(Vector2.One, new Vector2(-32, -32), new Vector2(360, 0));
        panel.AddComponent(
            new Column
            {
                Padding = new Edges(24),
                Spacing = 6,
                StretchesWidth = true,
            }
        );
        panel.AddComponent<ContentFitter>();
        Widgets.Title(panel, "Milliseconds a frame");
        panel.AddComponent(new CostTable());
        screen.MoveTo(world.Scene);
    }

    /// <summary>Walks to random destinations and pauses at each.</summary>
    sealed class Errands(int seed) : Component, IUpdate
    {
        /// <summary>
        /// A source of its own makes each walker's route independent of the order in which the
        /// walkers update.
        /// </summary>
        readonly RandomSource rng = new(seed);
        float rest;

        public void Update()
        {
            var walker = GetComponent<Walker>()!;
            // The pause runs down only after arrival. It starts at 0, so the first errand begins
            // without a wait.
            if (!walker.HasArrived || (rest -= World.Time.Delta) > 0)
                return;
            // This pause is spent at the destination chosen below, not before setting off.
            rest = rng.Range(0.5f, 4f);
            walker.Speed = rng.Value < 0.75f ? HumanGaits.WalkSpeed : HumanGaits.RunSpeed;
            // X is always that of a street, and Z at most 4 from a crossing, so the destination
            // lies on a street and within 24 of the centre.
            walker.GoTo(new Vector3(rng.Range(-2, 3) * 10f, 0, rng.Range(-2, 3) * 10f + rng.Range(-4f, 4f)));
        }
    }

    /// <summary>One line per frame phase, refreshed twice a second.</summary>
    sealed class CostTable : Component, IStart, IUpdate
    {
        readonly Dictionary<FramePhase, Label> lines = [];
        double next;

        public void Start()
        {
            foreach (var phase in Enum.GetValues<FramePhase>())
                lines[phase] = Widgets.Text(Object, "");
        }

        public void Update()
        {
            if (World.Time.Now < next)
                return;
            // Counted from now and not from the last due time, so a long frame is not followed by
            // a burst of refreshes.
            next = World.Time.Now + 0.5;
            foreach (var (phase, line) in lines)
                line.Text = $"{World.Costs[phase]:0.00}  {phase}";
        }
    }
}
