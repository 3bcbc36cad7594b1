using System.Numerics;
using Emberhold.Art.Campfires;
using Emberhold.Art.Items;
using Emberhold.Art.Parts;
using Emberhold.Art.Sounds;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Scene.Props;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Art.Construction;

/// <summary>A flame of a working station.</summary>
/// <param name="Size">Relative to a campfire.</param>
/// <param name="Smoke">Position of the smoke emitter; null for none.</param>
/// <param name="IsWarm">Whether it warms characters beside it.</param>
public sealed record Flame(Vector3 Position, float Size, Vector3? Smoke = null, bool IsWarm = false);

/// <summary>A door leaf, lid or tool that turns about a pivot. It is drawn in the structure's own space.</summary>
/// <param name="Swing">The Euler angles of its open position, or the far end of its stroke.</param>
public sealed record MovingPart(Action<MeshBuilder> Draw, Vector3 Pivot, Vector3 Swing);

/// <summary>The objects of one instance of a <see cref="StructureModel"/>.</summary>
/// <param name="Whole">The renderers of the intact look.</param>
/// <param name="Broken">The renderer of the wreck; initially disabled.</param>
/// <param name="Hinge">The pivot of the door leaf or lid, if any.</param>
/// <param name="Working">Activate it to show a station at work: flames, light, sound and tool motion.</param>
/// <param name="Additions">The parts of a construction site; initially inactive.</param>
public sealed record StructureParts(
    List<MeshRenderer> Whole,
    MeshRenderer Broken,
    Transform? Hinge,
    SceneObject? Working,
    List<SceneObject> Additions
);

/// <summary>
/// The look of a floor, wall, roof tile or piece of furniture. The origin is the centre of its 2 m cell or edge at
/// ground level, the front faces -z, and walls run along x.
/// </summary>
/// <param name="size">The size of the box that encloses the body, standing on the origin.</param>
public sealed class StructureModel(string id, Vector3 size, Action<MeshBuilder> draw)
{
    const float StationWarmthRadius = 3;

    static readonly Vector3 IconAngles = new(26, -28, 0);

    public static Material Material { get; } = new("lit", "structures");

    public string Id => id;

    public Vector3 Size => size;

    /// <summary>Cells along each side of its footprint.</summary>
    public int Cells { get; init; } = 1;

    /// <summary>Draws the wreck; by default it is a heap of splinters.</summary>
    public Action<MeshBuilder>? DrawBroken { get; init; }

    /// <summary>Draws typical contents, for the icon only.</summary>
    public Action<MeshBuilder>? DrawContents { get; init; }

    /// <summary>The parts that a construction site gains as materials are handed in.</summary>
    public IReadOnlyList<Action<MeshBuilder>> Additions { get; init; } = [];

    public MovingPart? Leaf { get; init; }

    public Flame? Flame { get; init; }

    /// <summary>A tool that swings back and forth while the station works.</summary>
    public MovingPart? Tool { get; init; }

    /// <summary>Particles emitted while the station works, and their position.</summary>
    public (ParticleLook Look, Vector3 Position)? Emission { get; init; }

    public Func<AudioClip>? WorkSound { get; init; }

    /// <summary>Creates the controller of a template, with the colliders and parts that only this behaviour needs.</summary>
    public Func<StructureBuild, BuilderStructureControllerBase> Behaviour { get; init; } =
        static _ => new DecorationStructureController();

    /// <summary>The colour that a paintable model has in its icon. The mesh itself is white where the paint goes.</summary>
    public Color DefaultPaint { get; init; } = Color.White;

    public Mesh Body => field ??= BuildMesh("", draw);

    Mesh BrokenMesh => field ??= BuildMesh("_broken", DrawBroken ?? JunkModels.Wreck);

    List<Mesh> AdditionMeshes => field ??= [.. Additions.Select(addition => BuildMesh("_addition", addition))];

    Mesh LeafMesh => field ??= BuildMesh(Leaf!);

    Mesh ToolMesh => field ??= BuildMesh(Tool!);

    /// <summary>Creates the renderers and effects under a parent. All instances share their meshes.</summary>
    public StructureParts Build(SceneObject parent)
    {
        List<MeshRenderer> whole = [AddRenderer(parent, "body", Body, default)];
        var broken = AddRenderer(parent, "broken", BrokenMesh, default);
        broken.Enabled = false;
        if (Leaf is not null)
            whole.Add(AddRenderer(parent, "leaf", LeafMesh, Leaf.Pivot));
        var hinge = Leaf is null ? null : whole[^1].Transform;
        var working = BuildWorkEffects(parent);
        if (Tool is not null)
        {
            whole.Add(AddRenderer(parent, "tool", ToolMesh, Tool.Pivot));
            working!.AddComponent(new Stroke(whole[^1].Transform, Tool.Swing));
        }
        var additions = AdditionMeshes.ConvertAll(mesh => AddRenderer(parent, "addition", mesh, default));
        additions.ForEach(static addition => addition.Object.Active = false);
        return new(
            [.. whole, .. additions],
            broken,
            hinge,
            working,
            additions.ConvertAll(static addition => addition.Object)
        );
    }

    /// <summary>Draws the model with all its parts, as its icon shows it.</summary>
    public void DrawComplete(MeshBuilder mesh)
    {
        draw(mesh);
        Leaf?.Draw(mesh);
        Tool?.Draw(mesh);
        DrawContents?.Invoke(mesh);
        foreach (var addition in Additions)
            addition(mesh);
        mesh.Paint((_, _, color) => (Color)((Vector4)color * (Vector4)DefaultPaint));
    }

    public Sprite DrawIcon(string path, float size) =>
        ModelPicture.SharedIcon(path, size, () => BuildMesh("_icon", DrawComplete), IconAngles);

    static MeshRenderer AddRenderer(SceneObject parent, string name, Mesh mesh, Vector3 position) =>
        parent.AddChild(name, position).AddComponent(new MeshRenderer(mesh, Material));

    static void AddFlame(SceneObject parent, Flame flame)
    {
        var fire = ParticleLooks.Fire with
        {
            Rate = 16,
            Life = (0.3f, 0.55f),
            Size = (0.4f * flame.Size, 0.75f * flame.Size),
            Speed = (0.7f * flame.Size, 1.3f * flame.Size),
            Area = new Vector3(0.25f, 0.03f, 0.15f) * flame.Size,
        };
        parent.AddChild("flames", flame.Position).AddComponent(new Particles(fire));
        if (flame.Smoke is { } smoke)
            parent.AddChild("smoke", smoke).AddComponent(new Particles(ParticleLooks.Smoke with { Rate = 4 }));
        if (flame.IsWarm)
            Campfire.AddWarmth(parent, StationWarmthRadius);
        parent
            .AddChild("light", flame.Position + new Vector3(0, 0.5f, -0.5f))
            .AddComponent(
                new PointLight
                {
                    Intensity = 2.2f,
                    Range = 12 * flame.Size,
                    Flicker = 0.25f,
                }
            );
    }

    SceneObject? BuildWorkEffects(SceneObject parent)
    {
        if (Flame is null && Tool is null && Emission is null)
            return null;
        var working = new SceneObject("working", parent) { Active = false };
        if (Flame is not null)
            AddFlame(working, Flame);
        if (Emission is var (look, position))
            working.AddChild("emission", position).AddComponent(new Particles(look));
        if ((WorkSound?.Invoke() ?? (Flame is null ? null : NatureSounds.Fire)) is { } sound)
        {
            var source = working.AddComponent(
                new AudioSource
                {
                    Clip = sound,
                    Volume = 0.45f,
                    Loops = true,
                    PlayOnEnable = true,
                    SpatialBlend = 1,
                    MaxDistance = 9,
                }
            );
            working.AddComponent(new SoundManagerListener(source));
        }
        return working;
    }

    Mesh BuildMesh(MovingPart part) =>
        BuildMesh(
            "_part",
            mesh =>
            {
                using var _ = mesh.At(-part.Pivot);
                part.Draw(mesh);
            }
        );

    Mesh BuildMesh(string suffix, Action<MeshBuilder> drawMesh)
    {
        var mesh = new MeshBuilder();
        drawMesh(mesh);
        return mesh.Build(id + suffix);
    }

    /// <summary>Swings a tool between rest and the given angles, once a second.</summary>
    sealed class Stroke(Transform tool, Vector3 swing) : Component, IUpdate
    {
        float phase;

        public void Update()
        {
            phase = (phase + World.Time.Delta) % 1;
            tool.LocalAngles = swing * (0.5f - 0.5f * MathF.Cos(phase * MathF.Tau));
        }
    }
}
