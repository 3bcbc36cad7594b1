/*
 * Measures the CPU cost of one world tick over a scene of static rocks and skinned bodies, with or
 * without drawing. Build fills the scene from a fixed seed and collects the bones of the bodies in
 * one list. Frame turns those bones and then ticks, so the skinned poses change in each frame.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Benchmarks.Drawing;

/// <summary>2,000 objects using 40 meshes, and 50 skinned characters with 20 animated bones each.</summary>
[MemoryDiagnoser]
public class DrawingBenchmarks
{
    readonly List<Transform> bones = [];
    World world = null!;
    float angle;

    [Params(false, true)]
    public bool IsDrawn { get; set; }

    [Params(0, 50)]
    public int Bodies { get; set; }

    [GlobalSetup]
    public void Build()
    {
        world = new World();
        var random = new RandomSource(1);
        var material = new Material("lit");
        var meshes = Enumerable.Range(0, 40).Select(Rock).ToArray();
        // Meshes are assigned in turn, so each of the 40 is shared by 50 objects.
        for (var i = 0; i < 2000; i++)
        {
            var obj = world.Scene.Create("thing");
            obj.Transform.Position = new Vector3(random.Range(-30f, 30f), 0, random.Range(-30f, 30f));
            obj.AddComponent(new MeshRenderer(meshes[i % meshes.Length], material));
        }
        // A separate mesh, so that setting weights leaves the static rocks' meshes alone. The
        // array has one entry per vertex, each with default weights.
        var body = Rock(0);
        body.SetWeights(new BoneWeights[body.VertexCount]);
        for (var i = 0; i < Bodies; i++)
            AddBody(body, material, new Vector3(random.Range(-10f, 10f), 0, random.Range(-10f, 10f)));
        world.Scene.Create("sun").AddComponent<SunLight>().Transform.LocalAngles = new Vector3(45, 30, 0);
        var eye = world.Scene.Create("camera").AddComponent<Camera>();
        eye.Transform.Position = new Vector3(-10, 20, -10);
        eye.Transform.LookAt(Vector3.Zero);
        // Without this call the tick runs with no GL functions loaded, which separates the scene's
        // cost from that of drawing.
        if (IsDrawn)
            world.Graphics.Open(EmptyFunctions.Get);
    }

    [GlobalCleanup]
    public void End() => world.Dispose();

    [Benchmark]
    public void Frame()
    {
        angle += 1;
        foreach (var bone in bones)
            bone.LocalRotation = Angles.FromYaw(angle);
        world.Tick();
    }

    void AddBody(Mesh mesh, Material material, Vector3 at)
    {
        var top = world.Scene.Create("body");
        top.Transform.Position = at;
        // The body's own transform is the first bone. Each further one takes the previous one's
        // object, so the 20 form a chain and turning one also moves those after it.
        var own = new List<Transform> { top.Transform };
        while (own.Count < 20)
            own.Add(new SceneObject("bone", own[^1].Object).Transform);
        top.AddComponent(new SkinnedRenderer(mesh, [.. own], material));
        bones.AddRange(own);
    }

    static Mesh Rock(int seed)
    {
        var builder = new MeshBuilder();
        builder.Rock(Vector3.Zero, Vector3.One, seed);
        return builder.Build("rock");
    }
}
