using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Nature;

/// <summary>A ring of spruces, pines and birches, densest at its inner edge.</summary>
public static class Forest
{
    static readonly Material Lit = new("lit", "forest");
    public static readonly Mesh[] Spruces = [Trees.Spruce(1), Trees.Spruce(2), Trees.Spruce(3)];
    public static readonly Mesh[] Pines = [Trees.Pine(4), Trees.Pine(5)];
    public static readonly Mesh[] Birches = [Trees.Birch(6), Trees.Birch(7)];
    public static readonly Mesh[] Undergrowth =
    [
        Plants.Fern(1),
        Plants.Fern(2),
        Plants.Fern(3),
        Plants.Bush(5, berries: false),
    ];

    /// <summary>Plants a ring around the parent, skipping positions that must stay clear. Returns the trees.</summary>
    public static List<SceneObject> Grow(
        SceneObject parent,
        float from,
        float to,
        int count,
        int seed,
        Func<Vector3, bool>? keepClear = null
    )
    {
        var random = new RandomSource(seed);
        var trees = new List<SceneObject>(count);
        for (var i = 0; i < count; i++)
        {
            var at = Angles.Direction(random.Range(0f, 360f)) * (from + (to - from) * MathF.Pow(random.Value, 1.4f));
            if (keepClear?.Invoke(at) == true)
                continue;
            var kind = random.Value;
            var mesh =
                kind < 0.7f ? Spruces[random.Range(0, Spruces.Length)]
                : kind < 0.88f ? Pines[random.Range(0, Pines.Length)]
                : Birches[random.Range(0, Birches.Length)];
            var tree = new SceneObject("tree", parent);
            tree.Transform.SetLocalPose(at, Angles.FromYaw(random.Range(0f, 360f)));
            tree.Transform.LocalScale = new Vector3(random.Range(0.75f, 1.25f));
            tree.AddComponent(new MeshRenderer(mesh, Lit) { Tint = Color.White * random.Range(0.85f, 1.1f) });
            trees.Add(tree);
        }
        return trees;
    }
}
