using System.Numerics;
using Emberhold.Art.Campfires;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>A camp in a northern forest clearing, with trees, rocks and grass.</summary>
public sealed class ForestClearing
{
    const float Radius = 13;

    /// <summary>Half size of the walkable square; its corners reach the first trees.</summary>
    const float Reachable = 12;

    /// <summary>Tent position, kept clear of vegetation.</summary>
    static readonly Vector3 Tent = new(4.3f, 0, 4.6f);

    /// <summary>Direction of the trail out of the clearing.</summary>
    static readonly Vector3 Path = Angles.Direction(212);

    readonly Material lit = new("lit", "clearing");
    readonly SceneObject top = new("clearing");

    ForestClearing() { }

    /// <summary>
    /// Builds the clearing at the scene root, including its walkable surface. Yields progress from 0 to 1.
    /// </summary>
    public static IEnumerable<float> Build(Scene scene)
    {
        var clearing = new ForestClearing();
        clearing.LayGround();
        yield return 0.3f;
        clearing.Plant();
        yield return 0.6f;
        clearing.MakeCamp();
        clearing.Scatter();
        yield return 0.8f;
        clearing.top.MoveTo(scene);
        var camp = clearing.top.Find("camp")!;
        camp.GetComponent<WalkableSurface>()!.Build(camp.GetComponent<BoxCollider>()!);
    }

    void LayGround()
    {
        var ground = new SceneObject("ground", top) { Layer = Layers.Ground };
        ground.AddComponent(new MeshRenderer(Ground.Meadow(160, 3, Worn), lit) { CastsShadow = false });
        // The collider extends past the walkable area, so distant clicks still give a path target.
        ground.AddComponent(new BoxCollider { Size = new Vector3(160, 1, 160), Center = new Vector3(0, -0.5f, 0) });
        Enclose();
        var hills = new SceneObject("hills", top);
        hills.AddComponent(new MeshRenderer(Ground.Hills(75, 5), lit) { CastsShadow = false });
        Grass.Sow(new SceneObject("grass", top), 60, 7, static at => 1 - Worn(at) * 1.4f);
        Litter.Strew(new SceneObject("litter", top), 60, 9, static at => at.Length() > Radius && !IsOpen(at));
    }

    /// <summary>Adds invisible walls around the walkable area.</summary>
    void Enclose()
    {
        var camp = new SceneObject("camp", top) { Layer = Layers.Ground };
        camp.AddComponent(
            new BoxCollider { Size = new Vector3(Reachable * 2, 1, Reachable * 2), Center = new Vector3(0, -0.5f, 0) }
        );
        camp.AddComponent<WalkableSurface>();
        for (var yaw = 0; yaw < 360; yaw += 90)
        {
            var edge = new SceneObject("edge", top) { Layer = Layers.Obstacle };
            edge.Transform.SetLocalPose(Angles.Direction(yaw) * (Reachable + 1), Angles.FromYaw(yaw));
            edge.AddComponent(new BoxCollider { Size = new Vector3(Reachable * 2 + 3, 4, 1) });
        }
    }

    /// <summary>Ground wear from 0 to 1: high around the fire, the tent and the trail.</summary>
    static float Worn(Vector3 at)
    {
        var camp = 1.1f - Math.Min(at.Length() / 5, (at - Tent).Length() / 3.2f);
        var along = Vector3.Dot(at, Path);
        var across = MathF.Abs(at.X * Path.Z - at.Z * Path.X + MathF.Sin(along * 0.35f) * 1.1f);
        var path = along < 0 ? 0 : 1.1f - across * 0.6f;
        return Math.Clamp(Math.Max(camp, path), 0, 0.85f);
    }

    /// <summary>The south stays free of trees for the evening sun and the camera.</summary>
    static bool IsOpen(Vector3 at) => at.X < 12 && at.Z < -6 && at.Length() < 30;

    void Plant()
    {
        var trees = Forest.Grow(new SceneObject("forest", top), Radius, Radius + 45, 420, seed: 11, IsOpen);
        foreach (var tree in trees)
            MakeObstacle(tree, width: 0.7f, height: 4);
    }

    void MakeCamp()
    {
        var fire = Campfire.Build();
        fire.SetParent(top);
        MakeObstacle(fire, width: 1.7f, height: 1);
        var seat = CampfireMeshes.Seat();
        foreach (var (at, yaw) in new[] { (new Vector3(-1.6f, 0, 1.9f), 40f), (new Vector3(2.3f, 0, 0.9f), 110f) })
        {
            var log = Place(top, seat, at, yaw);
            var (middle, size) = (new Vector3(0, 0.25f, 0), new Vector3(2.3f, 0.5f, 0.5f));
            log.AddComponent(new BoxCollider { Center = middle, Size = size });
            log.AddNavigationObstacle(size);
        }
        MakeObstacle(Place(top, Stores.Tent(), Tent, yaw: 40), width: 3, height: 2);
        MakeObstacle(Place(top, Stores.Woodpile(), new Vector3(-0.6f, 0, 4.6f), yaw: -8), width: 1.8f, height: 1);
        MakeObstacle(Place(top, Trees.Stump(10), new Vector3(1.5f, 0, 4.1f)), width: 0.6f, height: 0.5f);
        // The hatchet in the stump and other small props.
        PlaceItem("hatchet", new Vector3(1.61f, 0.67f, 4.4f), new Vector3(25, 200, 0));
        PlaceItem("backpack", new Vector3(2.8f, 0, 0.72f), new Vector3(12, 290, 0));
        PlaceItem("full_waterskin", new Vector3(-1.1f, 0.43f, 1.48f), new Vector3(0, 190, 0), 0.7f);
        PlaceItem("herbal_tea", new Vector3(-1.98f, 0.43f, 2.2f), new Vector3(0, 30, 0), 0.55f);
    }

    void PlaceItem(string item, Vector3 at, Vector3 angles, float scale = 1) =>
        World
            .Current.Assets.Find<Template>($"Icons/Items/{item}")!
            .Create(at, Angles.ToRotation(angles), top)
            .Transform.LocalScale = new Vector3(scale);

    void Scatter()
    {
        var random = new RandomSource(23);
        (Mesh Mesh, int Weight, float Width)[] small =
        [
            (Plants.Fern(1), 6, 0),
            (Plants.Fern(2), 6, 0),
            (Plants.Bush(4, berries: true), 1, 1.2f),
            (Plants.Bush(5, berries: false), 3, 1.2f),
            (Plants.Mushrooms(6), 2, 0),
            (Rocks.Pebbles(7), 3, 0),
            (Rocks.Boulder(8), 1, 1.5f),
            (Rocks.Boulder(9), 1, 1.5f),
            (Trees.Stump(10), 1, 0.6f),
        ];
        var lots = small.SelectMany(kind => Enumerable.Repeat(kind, kind.Weight)).ToArray();
        var floor = new SceneObject("forest floor", top);
        for (var i = 0; i < 330; i++)
        {
            var distance = 4.5f + 26 * MathF.Pow(random.Value, 0.8f);
            var at = Angles.Direction(random.Range(0f, 360f)) * distance;
            var (mesh, _, width) = lots[random.Range(0, lots.Length)];
            if ((at - Tent).Length() < 2.9f)
                continue;
            var obj = Place(floor, mesh, at, random.Range(0f, 360f), random.Range(0.7f, 1.3f));
            if (width > 0)
                MakeObstacle(obj, width, height: 1);
        }
    }

    SceneObject Place(SceneObject parent, Mesh mesh, Vector3 at, float yaw = 0, float scale = 1)
    {
        var obj = new SceneObject(mesh.Name, parent);
        obj.Transform.LocalPosition = at;
        obj.Transform.LocalAngles = new Vector3(0, yaw, 0);
        obj.Transform.LocalScale = new Vector3(scale);
        obj.AddComponent(new MeshRenderer(mesh, lit));
        return obj;
    }

    /// <summary>Adds a collider and a navigation obstacle.</summary>
    static void MakeObstacle(SceneObject obj, float width, float height)
    {
        var at = Vector3.Abs(obj.Transform.LocalPosition);
        if (MathF.Max(at.X, at.Z) > Reachable + 1)
            return;
        obj.Layer = Layers.Obstacle;
        var middle = new Vector3(0, height / 2, 0);
        obj.AddComponent(
            new CapsuleCollider
            {
                Center = middle,
                Radius = width / 2,
                Height = height + width,
            }
        );
        obj.AddComponent(
            new NavigationObstacle
            {
                Center = middle,
                Size = new Vector3(width, height + width, width),
                IsRound = true,
            }
        );
    }
}
