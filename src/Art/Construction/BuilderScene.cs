using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Construction;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Construction;

/// <summary>The base building parts of the play scene: draft materials, selection frame, grid lines and roof.</summary>
static class BuilderScene
{
    const float CellSize = 2;

    /// <summary>Just above the floors.</summary>
    const float OverlayHeight = 0.07f;

    static readonly Material Available = Ghost("available draft", Color.FromHex("#8CFF8A"));
    static readonly Material Unavailable = Ghost("unavailable draft", Color.FromHex("#FF4030"));

    /// <summary>Draws roofs a second time, over the target rings that shine through foliage.</summary>
    static readonly Material Cover = new("lit", "roof cover") { Blend = Blend.Transparent, Order = 10 };
    static readonly Material SeeThroughCover = Cover.ToSeeThrough();
    static readonly Material Lines = new("unlit", "grid lines")
    {
        Blend = Blend.Transparent,
        Color = Palette.Bone.WithAlpha(0.2f),
    };
    static readonly Material Frame = new("unlit", "selection frame")
    {
        Blend = Blend.Transparent,
        Color = Palette.Amber,
        TestsDepth = false,
    };

    static readonly ParticleLook BuildDust = CharacterEffects.Dust with
    {
        Area = new Vector3(CellSize / 2, 0.1f, CellSize / 2),
    };

    public static BuilderController Build(SceneObject parent)
    {
        var root = parent.AddChild("base");
        var container = new BuilderContainer
        {
            Structures = root.AddChild("structures"),
            Roof = root.AddChild("roof"),
            RoofTemplate = new Template("roof", static () => RoofTile(StructureModel.Material, Cover)),
            MappedRoofTemplate = new Template(
                "mapped roof",
                static () =>
                    RoofTile(TemplateParts.SeeThrough, SeeThroughCover).AddMinimapIcon(MinimapMark.Roof).Parent!
            ),
            Selector = BuildSelector(root),
            CreateGridLines = (sizeX, sizeZ) => AddOverlay(root, GridLines(sizeX, sizeZ), Lines),
            DraftAvailableMaterial = Available,
            DraftUnavailableMaterial = Unavailable,
            Dust = root.AddChild("dust").AddComponent(new Particles(BuildDust) { PlayOnEnable = false }),
        };
        return root.AddComponent(new BuilderController { BuilderContainer = container });
    }

    static SceneObject RoofTile(Material material, Material coverMaterial)
    {
        var tile = new SceneObject("roof tile");
        var roof = tile.AddMesh(StructureModels.Roof.Body, material: material);
        var cover = tile.AddMesh(StructureModels.Roof.Body, material: coverMaterial);
        cover.CastsShadow = false;
        return tile.AddComponent(new RoofTile { Draw = Thatch.Tile, Renderers = [roof, cover] }).Object;
    }

    static Material Ghost(string name, Color color) =>
        new("lit", name)
        {
            Blend = Blend.Transparent,
            Color = color.WithAlpha(0.85f),
            Glow = 0.9f,
        };

    static BuilderSelectorController BuildSelector(SceneObject parent)
    {
        var frame = new SceneObject("selection frame", parent) { Active = false };
        var corner = TemplateParts.Shared(
            "selection corner",
            static mesh =>
            {
                AddStrip(mesh, new(0, 0), new(0.45f, 0.11f));
                AddStrip(mesh, new(0, 0.11f), new(0.11f, 0.45f));
            }
        );
        return frame.AddComponent(
            new BuilderSelectorController
            {
                Corners = [.. Enumerable.Range(0, 4).Select(_ => AddOverlay(frame, corner, Frame).Transform)],
            }
        );
    }

    static Mesh GridLines(int sizeX, int sizeZ)
    {
        const float HalfWidth = 0.025f;
        var mesh = new MeshBuilder();
        var extent = new Vector2(sizeX, sizeZ) * CellSize / 2;
        for (var x = -extent.X; x <= extent.X; x += CellSize)
            AddStrip(mesh, new(x - HalfWidth, -extent.Y), new(x + HalfWidth, extent.Y));
        for (var z = -extent.Y; z <= extent.Y; z += CellSize)
            AddStrip(mesh, new(-extent.X, z - HalfWidth), new(extent.X, z + HalfWidth));
        return mesh.Build("grid lines");
    }

    static void AddStrip(MeshBuilder mesh, Vector2 min, Vector2 max)
    {
        mesh.Color = Color.White;
        mesh.Quad(
            new(min.X, OverlayHeight, min.Y),
            new(min.X, OverlayHeight, max.Y),
            new(max.X, OverlayHeight, max.Y),
            new(max.X, OverlayHeight, min.Y)
        );
    }

    static SceneObject AddOverlay(SceneObject parent, Mesh mesh, Material material) =>
        new SceneObject(mesh.Name, parent) { Layer = Layers.Effects }
            .AddComponent(new MeshRenderer(mesh, material) { CastsShadow = false, ReceivesShadow = false })
            .Object;
}
