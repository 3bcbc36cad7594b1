using System.Numerics;
using Emberhold.Art.Campfires;
using Emberhold.Art.Nature;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>A clearing in the northern forest at dusk, with a fire in its middle.</summary>
public sealed class ClearingStage : Stage
{
    const float Radius = 13;

    readonly Material lit = new("lit");

    public override string Name => "clearing";

    public override void Build(World world)
    {
        var scene = world.Scene;
        var ground = scene.Create("ground");
        ground.AddComponent(new MeshRenderer(Ground.Meadow(120, 3, Worn), lit) { CastsShadow = false });
        scene.Create("hills").AddComponent(new MeshRenderer(Ground.Hills(75, 5), lit) { CastsShadow = false });
        Plant(scene);
        Camp(scene);
        Scatter(scene);
        Grass.Sow(scene.Create("grass"), 60, 7, at => 1 - Worn(at) * 1.4f);
        Light(world);

        var eye = scene.Create("camera");
        eye.Transform.Position = new Vector3(-6.5f, 4.2f, -10);
        eye.Transform.LookAt(new Vector3(0.3f, 1.4f, 1));
        eye.AddComponent(new Camera { FieldOfView = 42 });
    }

    static float Worn(Vector3 at) => Math.Clamp(1.1f - new Vector2(at.X, at.Z).Length() / 5, 0, 0.85f);

    void Plant(Scene scene)
    {
        var random = new RandomSource(11);
        Mesh[] spruces = [Trees.Spruce(1), Trees.Spruce(2), Trees.Spruce(3)];
        Mesh[] pines = [Trees.Pine(4), Trees.Pine(5)];
        Mesh[] birches = [Trees.Birch(6), Trees.Birch(7)];
        var forest = scene.Create("forest");
        for (var i = 0; i < 420; i++)
        {
            var way = Angles.Direction(random.Range(0f, 360f));
            var distance = Radius + 45 * MathF.Pow(random.Value, 1.4f);
            var at = way * distance;
            // The camera looks in over the southern edge.
            if (at.X < -4 && at.Z < -6 && distance < 30)
                continue;
            var kind = random.Value;
            var mesh =
                kind < 0.7f ? spruces[random.Range(0, 3)]
                : kind < 0.88f ? pines[random.Range(0, 2)]
                : birches[random.Range(0, 2)];
            var tree = new SceneObject("tree");
            tree.Transform.LocalPosition = at;
            tree.Transform.LocalAngles = new Vector3(0, random.Range(0f, 360f), 0);
            tree.Transform.LocalScale = new Vector3(random.Range(0.75f, 1.25f));
            tree.AddComponent(new MeshRenderer(mesh, lit) { Tint = Color.White * random.Range(0.85f, 1.1f) });
            tree.SetParent(forest);
        }
    }

    void Camp(Scene scene)
    {
        var camp = scene.Create("camp");
        Campfire.Build().SetParent(camp);
        var seat = CampfireMeshes.Seat();
        Place(camp, seat, new Vector3(-1.6f, 0, 1.9f), yaw: 40);
        Place(camp, seat, new Vector3(2.3f, 0, 0.9f), yaw: 110);
    }

    void Scatter(Scene scene)
    {
        var random = new RandomSource(23);
        (Mesh Mesh, int Share)[] small =
        [
            (Plants.Fern(1), 6),
            (Plants.Fern(2), 6),
            (Plants.Bush(4, berries: true), 1),
            (Plants.Bush(5, berries: false), 3),
            (Plants.Mushrooms(6), 2),
            (Rocks.Pebbles(7), 3),
            (Rocks.Boulder(8), 1),
            (Rocks.Boulder(9), 1),
            (Trees.Stump(10), 1),
        ];
        var lots = small.SelectMany(kind => Enumerable.Repeat(kind.Mesh, kind.Share)).ToArray();
        var floor = scene.Create("forest floor");
        for (var i = 0; i < 330; i++)
        {
            var distance = 4.5f + 26 * MathF.Pow(random.Value, 0.8f);
            var at = Angles.Direction(random.Range(0f, 360f)) * distance;
            Place(floor, lots[random.Range(0, lots.Length)], at, random.Range(0f, 360f), random.Range(0.7f, 1.3f));
        }
    }

    void Place(SceneObject parent, Mesh mesh, Vector3 at, float yaw = 0, float scale = 1)
    {
        var thing = new SceneObject(mesh.Name);
        thing.Transform.LocalPosition = at;
        thing.Transform.LocalAngles = new Vector3(0, yaw, 0);
        thing.Transform.LocalScale = new Vector3(scale);
        thing.AddComponent(new MeshRenderer(mesh, lit));
        thing.SetParent(parent);
    }

    static void Light(World world)
    {
        var sun = world.Scene.Create("sun");
        var light = sun.AddComponent(new SunLight());
        sun.AddComponent(new PassingDay(light, hour: 18.7f, hoursPerMinute: 1));
        world.Graphics.Fog.Start = 18;
        world.Graphics.Fog.End = 120;
        world.Graphics.Fog.Mist = 0.1f;
        world.Graphics.Fog.Ceiling = 3;
    }

    /// <summary>Evening comes, night goes by, and it is morning again.</summary>
    sealed class PassingDay(SunLight sun, float hour, float hoursPerMinute) : Component, IUpdate
    {
        public void Update()
        {
            hour = (hour + World.Time.Delta * hoursPerMinute / 60) % 24;
            Transform.Rotation = Daylight.RotationAt(hour);
            Daylight.At(hour).Apply(World.Graphics, sun);
        }
    }
}
