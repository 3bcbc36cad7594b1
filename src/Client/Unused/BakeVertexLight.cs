/*
 * Computes point lighting per vertex and stores it in the colours of mesh copies that replace the
 * originals on their renderers. Init gathers marked meshes, then lights, and bakes everything on
 * the calling thread. Bake is a routine that rebakes only the meshes whose lights have changed or
 * are animated; a worker fills the colour arrays, and they are applied to the meshes after the
 * wait. The mesh list and the light ranges are shared by both paths and emptied on dispose.
 * CustomTorch is independent of this and hands its light to shaders directly.
 */
using System.Collections;
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Managers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Marks a mesh whose vertex colours receive the baked light of its room.</summary>
public sealed class VertexBakeObject : Component
{
    public MeshRenderer? MeshHolder { get; init; }

    public int RoomIndex { get; init; }
}

/// <summary>Bakes point lights into vertex colours: fully on init, then incrementally on a worker thread.</summary>
public sealed class BakeVertexLight : ControllerBase
{
    readonly List<BakedMesh> meshes = [];
    /// <summary>
    /// The meshes that each light reaches. Init adds the keys; FindRange replaces a light's list
    /// when the light is dirty.
    /// </summary>
    readonly Dictionary<CustomPointLight, List<BakedMesh>> ranges = [];
    Camera? camera;

    public SunLight? SunLight { get; init; }

    /// <summary>Bakes a play scene in the alternative colours, without the sun. Does nothing unless those are asked for.</summary>
    public void Init(BattleController battle, bool useColorAlt)
    {
        if (useColorAlt)
            Init(battle.LocationController.Object, battle.LocationCamera, useColorAlt: true, switchOffSun: true);
    }

    /// <summary>Bakes every marked mesh and light below <paramref name="root"/>.</summary>
    /// <param name="mainCamera">Limits incremental bakes to visible meshes.</param>
    public void Init(SceneObject root, Camera? mainCamera, bool useColorAlt, bool switchOffSun)
    {
        camera = mainCamera;
        SunLight?.Intensity = 0.3f;
        SunLight?.Enabled = !switchOffSun;
        World.Graphics.Sky.LightFromAbove = new Color(0.2f, 0.22f, 0.25f);
        // Meshes have to be gathered before the lights, because FindRange searches this list.
        foreach (var marker in root.GetComponentsInChildren<VertexBakeObject>())
            if (marker.MeshHolder is { Mesh: not null } holder)
                meshes.Add(new BakedMesh(holder, marker.RoomIndex));
        foreach (var light in root.GetComponentsInChildren<CustomPointLight>())
        {
            // Has to precede the first bake, which copies the colour into its samples.
            if (useColorAlt)
                light.Light.Color = light.ColorAlt;
            FindRange(light);
        }
        // Covers meshes that no light reaches as well: their sum stays zero, so they turn black
        // instead of keeping their old colours.
        var job = CreateJob(meshes);
        job.Run();
        job.Apply();
        CallInited();
    }

    /// <summary>One incremental bake. Start the next only after it has ended.</summary>
    public IEnumerator Bake()
    {
        // A set, so that a mesh reached by several changed lights is baked once.
        var stale = new HashSet<BakedMesh>();
        // Iterates over a copy of the keys, since FindRange writes to the dictionary inside the
        // loop.
        foreach (var light in ranges.Keys.ToList())
        {
            if (light.IsDirty)
            {
                // The old range is added before FindRange replaces it. A mesh that the light has
                // just left must be rebaked too, or it would keep the light's glow.
                stale.UnionWith(ranges[light]);
                stale.UnionWith(FindRange(light));
            }
            // Without a camera the comparison with false still holds, so all meshes in the light's
            // range are rebaked.
            if (light.Animated)
                stale.UnionWith(ranges[light].Where(mesh => camera?.Sees(mesh.Bounds) != false));
        }
        var job = CreateJob(stale);
        job.Start();
        yield return job.WaitFor();
        // The meshes are touched only here, after the worker has ended; until then they show the
        // previous colours.
        job.Apply();
    }

    /// <summary>Restores the unbaked meshes.</summary>
    protected override void OnDispose()
    {
        meshes.ForEach(mesh => mesh.Restore());
        meshes.Clear();
        ranges.Clear();
    }

    /// <summary>
    /// Clears the dirty flag and returns the new list. The distance runs to the nearest point of
    /// the bounds, not to the centre: for a box from x = 2 to x = 4 and a light level with it at x
    /// = 0, a range of 2 reaches the mesh and 1.5 does not. Lights of other rooms are left out
    /// however near they are.
    /// </summary>
    List<BakedMesh> FindRange(CustomPointLight light)
    {
        var position = light.Transform.Position;
        light.IsDirty = false;
        return ranges[light] = meshes.FindAll(mesh =>
            mesh.Room == light.RoomIndex
            && Vector3.Distance(mesh.Bounds.Nearest(position), position) <= light.Light.Range
        );
    }

    /// <summary>Snapshots the lights, so that the worker reads nothing of the scene.</summary>
    BakeThreadJob CreateJob(IEnumerable<BakedMesh> targets)
    {
        // ToArray runs the query now. Left lazy, it would read lights and transforms on the
        // worker. Each mesh gets all its lit lights, not just the changed ones, because a bake
        // starts again from zero.
        return new([.. targets.Select(mesh => (mesh, LightsOf(mesh).ToArray()))]);

        IEnumerable<LightSample> LightsOf(BakedMesh mesh) =>
            from pair in ranges
            where pair.Key.On && pair.Value.Contains(mesh)
            let light = pair.Key.Light
            select new LightSample(
                light.Transform.Position,
                light.Range,
                ((Vector4)light.Color).AsVector3() * light.Intensity
            );
    }

    readonly record struct LightSample(Vector3 Position, float Radius, Vector3 Color);

    /// <summary>
    /// Holds three versions of a mesh: the original for Restore, the copy that is shown and
    /// coloured, and one in world space that is only read for positions and normals. Bounds and
    /// world positions are taken once, so a mesh moved later is still lit as if at its old place.
    /// </summary>
    sealed class BakedMesh
    {
        readonly MeshRenderer holder;
        readonly Mesh original;
        readonly Mesh copy;
        readonly Mesh world;
        readonly Color[] colors;

        public BakedMesh(MeshRenderer holder, int room)
        {
            (this.holder, original, Room, Bounds) = (holder, holder.Mesh!, room, holder.Bounds);
            world = Mesh.Combine(original.Name, [(original, holder.Transform.LocalToWorld)]);
            holder.Mesh = copy = Mesh.Combine(original.Name, [(original, Matrix4x4.Identity)]);
            // Index lists are taken over from the original one submesh at a time, which relies on
            // the copy keeping the original's vertex order.
            for (var i = 0; i < original.SubMeshCount; i++)
                copy.SetTriangles(original.GetTriangles(i), i);
            // A separate buffer, so the worker can fill it while the copy is being drawn.
            colors = copy.Colors.ToArray();
        }

        public int Room { get; }

        public Bounds Bounds { get; }

        /// <summary>Lambert term with 1 / (1 + 25 d² / r²) falloff. Alpha is kept.</summary>
        public void Bake(LightSample[] lights)
        {
            for (var i = 0; i < colors.Length; i++)
            {
                var sum = Vector3.Zero;
                foreach (var (position, radius, color) in lights)
                {
                    var toLight = position - world.Positions[i];
                    var lambert = Math.Max(Vector3.Dot(toLight.Normalized(), world.Normals[i]), 0);
                    // For a radius of 10 and a distance of 2 the divisor is 25 * 4 / 100 + 1 = 2,
                    // which halves the light; at the full radius it is 26. A surface facing away
                    // has a Lambert term of 0 and gets nothing.
                    sum += color * lambert / (25 * toLight.LengthSquared() / (radius * radius) + 1);
                }
                colors[i] = new Color(sum.X, sum.Y, sum.Z, colors[i].A);
            }
        }

        public void Apply() => copy.SetColors(colors);

        public void Restore() => holder.Mesh = original;
    }

    /// <summary>
    /// Init calls Run directly, while Bake starts the thread, which ends up in the same Run. Apply
    /// is kept apart because it writes to meshes.
    /// </summary>
    sealed class BakeThreadJob(List<(BakedMesh Mesh, LightSample[] Lights)> work) : ThreadedJob
    {
        public void Run() => work.ForEach(item => item.Mesh.Bake(item.Lights));

        public void Apply() => work.ForEach(item => item.Mesh.Apply());

        protected override void ThreadFunction() => Run();
    }
}

/// <summary>Publishes the point light on the same object to shaders that use baked light.</summary>
public sealed class CustomTorch : Component, IUpdate
{
    static readonly int PositionId = ShaderValues.Id("_TorchLightPosition");
    static readonly int ColorId = ShaderValues.Id("_TorchColor");

    public void Update()
    {
        var (light, values) = (GetComponent<PointLight>()!, World.Graphics.Values);
        // W carries the 25 / r² factor of the vertex bake's falloff, so multiplying it by the
        // squared distance gives the same term. A range of 5 gives 1.
        values.Set(PositionId, new Vector4(Transform.Position, 25 / (light.Range * light.Range)));
        values.Set(ColorId, light.Enabled ? (Vector4)light.Color * light.Intensity : Color.Black);
    }

    /// <summary>
    /// Shader values outlast the component, so without this the torch would go on shining after it
    /// is disabled.
    /// </summary>
    protected override void OnDisabled() => World.Graphics.Values.Set(ColorId, Color.Black);
}
