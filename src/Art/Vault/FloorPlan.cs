/*
 * Collects rooms and gaps, then turns them into floors, walls, collision boxes and roofs. Callers
 * add rooms with Room, open walls between them with Gap, and call Finish last. Walls are not
 * stored: WallPieces derives them from the rooms and gaps, as centres of pieces 2 m long, and
 * drawing, collision and the minimap use that same result. The camera is taken to look towards
 * positive x and z, which decides the walls and roof slabs that are kept low.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Locations;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Vault;

/// <summary>
/// Builds a storey from rectangular rooms whose edges lie on even coordinates. Walls that would hide a room from the camera are cut
/// off at waist height. Its decor must stand at the origin.
/// </summary>
sealed class FloorPlan(Decor decor, string name)
{
    public const float LowWall = 1.1f;
    public const float HighWall = 3.4f;
    const float Thickness = 0.6f;

    public static readonly Color Concrete = Color.FromHex("#8A9096");
    static readonly Color Darkness = Color.FromHex("#07090D");

    /// <summary>
    /// The first room added counts as the entrance in an underground storey.
    /// </summary>
    readonly List<(Bounds Area, Color Color, bool IsRoofed)> rooms = [];
    /// <summary>
    /// Centres of the wall pieces to leave out, compared exactly with those from WallPieces.
    /// </summary>
    readonly HashSet<Vector3> gaps = [];
    readonly BunkerSceneRoofController roofs = new();

    /// <param name="isRoofed">Hidden under a roof until a door to it opens.</param>
    public FloorPlan Room(int x0, int z0, int x1, int z1, Color color, bool isRoofed = false)
    {
        // Expects x0 < x1 and z0 < z1. The bounds reach half a metre above and below the ground,
        // so that points at y = 0 count as inside.
        var area = new Bounds(new Vector3(x0 + x1, 0, z0 + z1) / 2, new Vector3(x1 - x0, 1, z1 - z0) / 2);
        rooms.Add((area, color, isRoofed));
        decor.RemoveGrass(area.Center.X, area.Center.Z, area.Size.X + 1, area.Size.Z + 1);
        return this;
    }

    /// <summary>Leaves a gap 4 m wide in the wall through the point.</summary>
    /// <param name="doorTrigger">The trigger of the door that stands in it, if any.</param>
    public FloorPlan Gap(int x, int z, string? doorTrigger = null)
    {
        // Call this after the room whose wall it opens, as it finds only pieces that exist. The
        // point belongs on an even coordinate between two pieces: in a wall along z = 0, Gap(4, 0)
        // removes those at x = 3 and x = 5, leaving 2 to 6 open. On the centre of a piece it would
        // remove just that one. A door is recorded once for each removed piece.
        foreach (
            var piece in WallPieces().Where(piece => Vector3.Distance(piece, new Vector3(x, 0, z)) < 1.1f).ToList()
        )
        {
            gaps.Add(piece);
            if (doorTrigger is not null)
                roofs.Doors.Add((piece, doorTrigger));
        }

        return this;
    }

    /// <summary>Builds the floors and walls.</summary>
    /// <param name="isUnderground">Surrounds the rooms with darkness.</param>
    public void Finish(bool isUnderground = true)
    {
        decor.Root.AddMesh(TemplateParts.Shared($"{name} floor", DrawFloors)).CastsShadow = false;
        decor.Add(
            TemplateParts.Shared($"{name} walls", mesh => WallPieces().ToList().ForEach(piece => DrawWall(mesh, piece)))
        );
        foreach (var piece in WallPieces())
        {
            var wall = decor.Root.AddChild("wall", piece, RunsAlongX(piece) ? 0 : 90);
            // The box is longer than its piece by the wall's thickness, so boxes overlap at
            // corners and leave no hole. It has full height even where the wall is drawn low.
            wall.AddWallBox(new Vector3(2 + Thickness, HighWall, Thickness));
            wall.AddMinimapIcon(MinimapMark.Wall);
        }

        foreach (var (area, _, _) in rooms.Where(static room => room.IsRoofed))
        {
            // The corner of the room in the name tells the roofs of one storey apart.
            var mesh = TemplateParts.Shared($"{name} roof {area.Min.X} {area.Min.Z}", mesh => DrawRoof(mesh, area));
            roofs.Roofs.Add(new BunkerSceneCombinedRoof(decor.Add(mesh), area.Center));
        }
        // The dark ground and the roof controller are for underground storeys only. Those need at
        // least one room, because the entrance is read from the first.
        if (!isUnderground)
            return;
        var darkness = TemplateParts.Shared(
            "darkness",
            static mesh => mesh.Block(Darkness, new Vector3(0, -0.3f, 0), new Vector3(300, 0.1f, 300))
        );
        decor.Root.AddMesh(darkness, material: new Material("unlit", "darkness")).CastsShadow = false;
        roofs.Entrance = rooms[0].Area.Center;
        roofs.Walls.AddRange(WallPieces());
        decor.Root.AddComponent(roofs);
    }

    /// <summary>
    /// Room edges are even and piece centres lie halfway between them, so a piece along x has an
    /// even z and an odd x, and a piece along z the reverse. An odd room edge would break this
    /// test.
    /// </summary>
    static bool RunsAlongX(Vector3 piece) => piece.Z % 2 == 0;

    /// <summary>
    /// Covers a room with pale slabs; a plain dark top would look like a pit in the floor. The slabs beside the rooms behind it are
    /// lower, because they would hide the characters there.
    /// </summary>
    void DrawRoof(MeshBuilder mesh, Bounds area)
    {
        for (var x = area.Min.X + 1; x < area.Max.X; x += 2)
        for (var z = area.Min.Z + 1; z < area.Max.Z; z += 2)
        {
            var top = Top(x, z);
            // Keeps the dark body of the roof half a wall's thickness inside the room's edge, so
            // it ends at the inner face of the wall.
            var (min, max) = (
                Vector3.Max(new(x - 1, 0, z - 1), area.Min + new Vector3(Thickness / 2)),
                Vector3.Min(new(x + 1, top, z + 1), (area.Max - new Vector3(Thickness / 2)) with { Y = top })
            );
            mesh.Block(Concrete * 0.55f, (min + max) / 2, max - min);
            // Slabs of 1.86 on a grid of 2 leave grooves through which the darker body shows.
            mesh.Block(
                Concrete * (1.05f + MeshBuilder.Scatter(new Vector3(x, 0, z), 5).X * 0.08f),
                new Vector3(x, top + 0.06f, z),
                new Vector3(1.86f, 0.14f, 1.86f),
                0.94f
            );
            // Puts a rust strip on the seam after every second column, where x - Min.X is 1, 5, 9
            // and so on, but only between two high slabs.
            if ((x - area.Min.X) % 4 == 1 && top > LowWall && Top(x + 2, z) == top)
                mesh.Block(Palette.Rust, new Vector3(x + 1, top + 0.2f, z), new Vector3(0.24f, 0.16f, 2));
        }

        // Checks the next tiles towards positive x and z. With another room there, the top is 0.8,
        // below the low wall; otherwise it is 3, below the high one.
        float Top(float x, float z) =>
            IsBeside(new Vector3(x + 2, 0, z)) || IsBeside(new Vector3(x, 0, z + 2)) ? LowWall - 0.3f : HighWall - 0.4f;

        bool IsBeside(Vector3 tile) => !area.Contains(tile) && rooms.Exists(room => room.Area.Contains(tile));
    }

    IEnumerable<Vector3> WallPieces()
    {
        // The set merges the pieces that adjoining rooms share, so a common wall is built once.
        // This works because the coordinates are whole numbers and compare exactly. A room from x
        // = 0 to 4 gives pieces at x = 1 and 3 on both of its z edges.
        HashSet<Vector3> pieces = [];
        foreach (var (area, _, _) in rooms)
        {
            for (var x = area.Min.X + 1; x < area.Max.X; x += 2)
                pieces.UnionWith([new(x, 0, area.Min.Z), new(x, 0, area.Max.Z)]);
            for (var z = area.Min.Z + 1; z < area.Max.Z; z += 2)
                pieces.UnionWith([new(area.Min.X, 0, z), new(area.Max.X, 0, z)]);
        }

        return pieces.Except(gaps);
    }

    void DrawFloors(MeshBuilder mesh)
    {
        foreach (var (area, color, _) in rooms)
        {
            // The soot slab ends at y 0.02, below the tile tops at 0.035, and shows in the 5 cm
            // joints between them.
            mesh.Block(Carpentry.Soot, area.Center with { Y = -0.03f }, area.Size with { Y = 0.1f });
            for (var x = area.Min.X + 1; x < area.Max.X; x += 2)
            for (var z = area.Min.Z + 1; z < area.Max.Z; z += 2)
            {
                var center = new Vector3(x, 0, z);
                mesh.Block(
                    color * (1 + MeshBuilder.Scatter(center, 1).X * 0.09f),
                    center,
                    new Vector3(1.95f, 0.07f, 1.95f)
                );
                DrawWear(mesh, center, color);
            }
        }
    }

    /// <summary>Gives about half of the tiles a crack, a stain, rubble or a drain.</summary>
    static void DrawWear(MeshBuilder mesh, Vector3 tile, Color color)
    {
        // The first matching range wins: above 0.55 a crack, above 0.25 a stain, above 0.05
        // rubble, below -0.92 a drain, and nothing in between. The details are placed at 0.04,
        // just above the tile, and turned by quarter turns so that repeats are less obvious.
        var noise = MeshBuilder.Scatter(tile, 7);
        using var _ = mesh.At(tile with { Y = 0.04f }, new Vector3(0, MathF.Round(noise.Y * 2) * 90, 0));
        if (noise.X > 0.55f)
        {
            mesh.Color = color * 0.55f;
            var (bend, fork) = (new Vector3(noise.Z * 0.5f, 0, -0.3f), new Vector3(-noise.Z * 0.4f, 0, 0.25f));
            mesh.Tube([new(0.1f, 0, -0.97f), bend, fork, new(0.5f, 0, 0.7f)], [0.035f, 0.03f, 0.02f, 0.005f], 3, false);
            mesh.Post(fork, new(-0.7f, 0, 0.5f), 0.02f, 0.005f, 3, capped: false);
        }
        else if (noise.X > 0.25f)
        {
            mesh.Color = Color.Lerp(color, Palette.Spruce, 0.3f);
            mesh.Polygon([
                .. Carpentry
                    .Ring(9, 0.65f, 0)
                    .Select(corner => corner.Point * (1 + MeshBuilder.Scatter(tile, corner.Index).X * 0.25f)),
            ]);
        }
        else if (noise.X > 0.05f)
            for (var i = 0; i < 5; i++)
            {
                var chip = MeshBuilder.Scatter(tile, i);
                var size = new Vector3(0.16f, 0.08f, 0.12f) * (1 + chip.Y * 0.5f);
                mesh.Block(Carpentry.Shade(Concrete, i), chip with { Y = 0 } * 0.6f, size, 0.7f);
            }
        else if (noise.X < -0.92f)
        {
            mesh.Block(Carpentry.Soot, default, new Vector3(0.8f, 0.01f, 0.8f));
            for (var i = 0; i < 5; i++)
                mesh.Block(Carpentry.Iron * 1.4f, new(i * 0.18f - 0.36f, 0, 0), new(0.08f, 0.03f, 0.8f));
        }
    }

    void DrawWall(MeshBuilder mesh, Vector3 piece)
    {
        // A wall with a room on its far side is low. For a room from z = 0 to 6, the wall at z = 0
        // has the room behind it and gets 1.1 m, while the one at z = 6 gets 3.4 m unless another
        // room follows.
        var behind = piece + (RunsAlongX(piece) ? Vector3.UnitZ : Vector3.UnitX);
        var height = rooms.Exists(room => room.Area.Contains(behind)) ? LowWall : HighWall;
        var color = Concrete * (0.92f + MeshBuilder.Scatter(piece, 2).X * 0.07f);
        using var _ = mesh.At(piece, new Vector3(0, RunsAlongX(piece) ? 0 : 90, 0));
        mesh.Block(color, new Vector3(0, height / 2, 0), new Vector3(2, height, Thickness));
        mesh.Block(Color.FromHex("#3F5A58"), new Vector3(0, 0.45f, 0), new Vector3(2, 0.9f, Thickness + 0.04f));
        mesh.Block(Palette.Slate, new Vector3(0, height, 0), new Vector3(2, 0.08f, Thickness + 0.06f));
        // The posts stand on the ends of the piece, where they cover the joints and corners;
        // neighbouring pieces draw theirs in the same place.
        foreach (var x in (ReadOnlySpan<float>)[-1, 1])
            mesh.Block(
                Concrete * 0.7f,
                new Vector3(x, height / 2 + 0.05f, 0),
                new Vector3(0.72f, height + 0.1f, 0.76f)
            );
        if (height < HighWall)
            return;
        // Only high walls reach the pipes at 2.85 and 2.55 m. They run from end to end, so they
        // continue across pieces, in front of the posts, whose faces are at -0.38.
        mesh.Pole(Palette.Rust, new Vector3(-1, 2.85f, -0.5f), new Vector3(1, 2.85f, -0.5f), 0.11f, 6);
        mesh.Pole(Carpentry.Iron, new Vector3(-1, 2.55f, -0.46f), new Vector3(1, 2.55f, -0.46f), 0.06f);
    }
}
