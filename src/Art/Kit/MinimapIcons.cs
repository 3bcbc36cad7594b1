/*
 * Builds one flat, vertex-coloured mesh per kind of minimap object and attaches it to scene
 * objects as an icon. The meshes are made once, when the class is initialised, and shared by all
 * icons of a kind, so changing one changes every icon that uses it. AddMinimapIcon calls Add,
 * which looks up the mesh and depth layer in Marks and hands them to a controller. Polygon, Star
 * and Rectangle only compute outlines; Fan turns each outline into triangles.
 */
using System.Numerics;
using Emberhold.Client.Ui.Hud.Minimap;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Kit;

/// <summary>
/// Each value needs an entry in Marks, or Add throws a KeyNotFoundException.
/// </summary>
public enum MinimapMark
{
    Player,
    Enemy,
    Tree,
    Rock,
    Plant,
    Chest,
    Fire,
    Corpse,
    Tombstone,
    Workbench,
    Wall,
    Floor,
    Roof,
    Wreck,
}

/// <summary>The flat shapes that stand for objects on the minimap. Sizes are in metres.</summary>
public static class MinimapIcons
{
    /// <summary>Lifts every icon layer above the zone mesh.</summary>
    const float Lift = 5;

    /// <summary>
    /// One material serves all icons because the colour is stored in the mesh vertices.
    /// </summary>
    static readonly Material Flat = new("unlit", "minimap icons");

    /// <summary>
    /// Must stay above Marks, which reads it for Enemy: static initialisers run from top to bottom,
    /// and a later one would still be null there.
    /// </summary>
    public static Mesh Aggressive { get; } = Polygon(10, 1.3f, KitColors.Danger);

    public static Mesh Neutral { get; } = Polygon(10, 1.1f, Color.FromHex("#E3C779"));

    public static Mesh Friendly { get; } = Polygon(10, 1.1f, KitColors.Leaf);

    /// <summary>
    /// The player's arrow starts at the notch in its tail, (0, -1), so that the fan splits it into
    /// a left and a right half and leaves the notch open.
    /// </summary>
    static readonly Dictionary<MinimapMark, (Mesh Mesh, MinimapDepthLayer Layer)> Marks = new()
    {
        [MinimapMark.Player] = (
            Fan(Color.White, [new(0, -1), new(-1.9f, -2), new(0, 2.6f), new(1.9f, -2)]),
            MinimapDepthLayer.Player
        ),
        [MinimapMark.Enemy] = (Aggressive, MinimapDepthLayer.Enemy),
        [MinimapMark.Tree] = (Polygon(3, 1.2f, Color.FromHex("#6F9A66")), MinimapDepthLayer.Resources),
        [MinimapMark.Rock] = (Polygon(5, 0.85f, Color.FromHex("#9AA3AC")), MinimapDepthLayer.Resources),
        [MinimapMark.Plant] = (Polygon(8, 0.55f, Color.FromHex("#B4BE86")), MinimapDepthLayer.Resources),
        [MinimapMark.Chest] = (Rectangle(2.2f, 1.6f, Color.FromHex("#E3C779")), MinimapDepthLayer.Workbench),
        [MinimapMark.Fire] = (Polygon(4, 1.5f, Palette.Amber), MinimapDepthLayer.Workbench),
        [MinimapMark.Corpse] = (Polygon(4, 1.2f, Palette.Bone), MinimapDepthLayer.Corpse),
        [MinimapMark.Tombstone] = (Star(3.6f, Palette.Amber), MinimapDepthLayer.Tombstone),
        [MinimapMark.Workbench] = (Rectangle(1.2f, 1.2f, Color.FromHex("#D0A070")), MinimapDepthLayer.Workbench),
        [MinimapMark.Wall] = (Rectangle(2.4f, 0.5f, Palette.Bone), MinimapDepthLayer.Wall),
        [MinimapMark.Roof] = (Rectangle(2, 2, Color.FromHex("#A3905C")), MinimapDepthLayer.Wall),
        [MinimapMark.Wreck] = (Rectangle(0.6f, 0.6f, Palette.Rust), MinimapDepthLayer.Wall),
        [MinimapMark.Floor] = (Rectangle(2, 2, Color.FromHex("#6E5A45")), MinimapDepthLayer.Foundation),
    };

    public static SceneObject AddMinimapIcon(this SceneObject parent, MinimapMark mark)
    {
        // Add does not set the tag, so an icon made by calling Add directly lacks it.
        var icon = Add(parent, mark).Object;
        icon.Tag = ProceduralMeshHelper.IgnoreMeshCombine;
        return icon;
    }

    /// <summary>Adds an icon that initialises itself. The player's arrow and building parts turn with their parent.</summary>
    public static MinimapIconController Add(SceneObject parent, MinimapMark mark)
    {
        var (mesh, layer) = Marks[mark];
        var icon = new SceneObject("minimap icon", parent) { Layer = Layers.MiniMapObjects };
        return icon.AddComponent(
            new MinimapIconController
            {
                SceneObject = icon,
                MeshFilter = icon.AddComponent(
                    new MeshRenderer(mesh, Flat) { CastsShadow = false, ReceivesShadow = false }
                ),
                DepthLayer = layer,
                // Roofs lie between the walls and the floors.
                AddDepth = mark == MinimapMark.Roof ? 0.5f - Lift : -Lift,
                FixedAngle =
                    mark
                        is not (
                            MinimapMark.Player
                            or MinimapMark.Enemy
                            or MinimapMark.Wall
                            or MinimapMark.Floor
                            or MinimapMark.Roof
                        ),
            }
        );
    }

    /// <summary>
    /// Puts the first corner at +Z and goes clockwise, since sine gives X and cosine gives Z. Four
    /// corners make a diamond: radius 1.5 gives (0, 1.5), (1.5, 0), (0, -1.5), (-1.5, 0). Needs at
    /// least three corners to yield a triangle.
    /// </summary>
    static Mesh Polygon(int corners, float radius, Color color) =>
        Fan(
            color,
            [
                .. Enumerable
                    .Range(0, corners)
                    .Select(i => MathF.SinCos(i * MathF.Tau / corners))
                    .Select(at => new Vector2(at.Sin, at.Cos) * radius),
            ]
        );

    /// <summary>
    /// Makes four long points with short corners between them, at 3.6 and 1.2 for radius 3.6. The
    /// fan starts at the centre because the shape is concave. The ninth rim point repeats the first
    /// at a full turn; without it the last wedge would be missing.
    /// </summary>
    static Mesh Star(float radius, Color color) =>
        Fan(
            color,
            [
                Vector2.Zero,
                .. Enumerable
                    .Range(0, 9)
                    .Select(i => (At: MathF.SinCos(i * MathF.Tau / 8), Reach: i % 2 == 0 ? radius : radius / 3))
                    .Select(point => new Vector2(point.At.Sin, point.At.Cos) * point.Reach),
            ]
        );

    static Mesh Rectangle(float width, float depth, Color color)
    {
        // Half sizes centre the shape on the icon's origin: 2.4 by 0.5 spans -1.2 to 1.2 in X and
        // -0.25 to 0.25 in Z.
        var (x, z) = (width / 2, depth / 2);
        return Fan(color, [new(-x, -z), new(-x, z), new(x, z), new(x, -z)]);
    }

    /// <param name="outline">Clockwise, seen from above.</param>
    static Mesh Fan(Color color, Vector2[] outline)
    {
        var mesh = new Mesh("minimap icon");
        // The outline's Y becomes Z, so the shape lies flat at height 0.
        mesh.SetPositions([.. outline.Select(point => new Vector3(point.X, 0, point.Y))]);
        mesh.SetColors([.. outline.Select(_ => color)]);
        // Every triangle shares point 0, so the whole outline must be visible in a straight line
        // from it. Four points give 0, 1, 2 and 0, 2, 3.
        mesh.SetTriangles([.. Enumerable.Range(1, outline.Length - 2).SelectMany(i => new[] { 0, i, i + 1 })]);
        mesh.RecalculateBounds();
        return mesh;
    }
}
