using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Construction;

/// <summary>
/// Roof tiles of reed bundles in overlapping courses. Together they form a hipped roof, with sunlit and shaded slopes and a ragged
/// eave. Every grade of wall carries them.
/// </summary>
static class Thatch
{
    /// <summary>Courses per metre, and bundles per metre of a course.</summary>
    const int Courses = 2;
    const int Bundles = 3;

    /// <summary>Thickness of a course, in metres.</summary>
    const float Lip = 0.1f;
    const float Overhang = 0.42f;
    const float EaveHeight = ShellModels.WallHeight + 0.28f;

    static readonly Color Reed = Color.FromHex("#A68E56");
    static readonly Color OldReed = Color.FromHex("#7C6C46");
    static readonly Color Underside = Color.FromHex("#3E3222");

    /// <summary>Height above the eaves by the distance from them in metres. Large roofs flatten, or they would hide the yard.</summary>
    static readonly float[] Rise = [0, 0.62f, 1.16f, 1.6f, 1.92f, 2.12f, 2.2f];

    static readonly int[] Single = [0, 0, 0, 0, 1, 0, 0, 0, 0];

    public static void DrawSingle(MeshBuilder mesh) => Draw(mesh, Single);

    /// <param name="fromEaves">See <see cref="Client.Scene.Construction.RoofTile.Draw"/>.</param>
    public static Mesh Tile(IReadOnlyList<int> fromEaves)
    {
        int[] rings = [.. fromEaves.Select(static distance => Math.Min(distance, Rise.Length - 1))];
        return TemplateParts.Shared($"thatch {string.Join(' ', rings)}", mesh => Draw(mesh, rings));
    }

    static void Draw(MeshBuilder mesh, int[] rings)
    {
        for (var z = 0; z < 2; z++)
        for (var x = 0; x < 2; x++)
        {
            var first = x + z * 3;
            var slope = new Slope(
                new Vector3(x - 1, EaveHeight, z - 1),
                Rise[rings[first]],
                Rise[rings[first + 3]],
                Rise[rings[first + 4]],
                Rise[rings[first + 1]]
            );
            DrawSlope(mesh, slope);
        }
        // The eaves, clockwise from the side towards -z.
        DrawEave(mesh, rings[0] + rings[1] + rings[2], 0);
        DrawEave(mesh, rings[0] + rings[3] + rings[6], 90);
        DrawEave(mesh, rings[6] + rings[7] + rings[8], 180);
        DrawEave(mesh, rings[2] + rings[5] + rings[8], 270);
    }

    static void DrawSlope(MeshBuilder mesh, Slope slope)
    {
        var down = slope.Downhill;
        var (alongX, sign) = (MathF.Abs(down.X) > MathF.Abs(down.Y), down.X + down.Y > 0 ? 1 : -1);
        for (var course = 0; course < Courses; course++)
        for (var bundle = 0; bundle < Bundles; bundle++)
        {
            var (top, bottom) = ((float)course / Courses, (course + 1f) / Courses);
            var (left, right) = ((float)bundle / Bundles, (bundle + 1f) / Bundles);
            var noise = MeshBuilder.Scatter(slope.Corner + new Vector3(left, slope.Height(left, top), top), 3);
            var ragged = 0.05f + 0.05f * noise.X;
            var (a, b) = (At(top, left, 0, 0.02f), At(top, right, 0, 0.02f));
            var (c, d) = (At(bottom, right, ragged, Lip), At(bottom, left, ragged, Lip));
            var moss = noise.Z > 0.72f ? 0.45f : 0;
            mesh.Color = Color.Lerp(Color.Lerp(OldReed, Reed, 0.55f + noise.Y * 0.45f), Palette.Moss, moss);
            Face(a, b, c, d);
            mesh.Color = Underside;
            Face(d, c, At(bottom, right, ragged, -0.06f), At(bottom, left, ragged, -0.06f));
        }

        // Both fractions go from 0 to 1: downhill and across the slope.
        Vector3 At(float downhill, float across, float beyond, float lift)
        {
            downhill = sign > 0 ? downhill : 1 - downhill;
            var (u, v) = alongX ? (downhill, across) : (across, downhill);
            var offset = (alongX ? Vector3.UnitX : Vector3.UnitZ) * (beyond * sign);
            return slope.Corner + offset + new Vector3(u, slope.Height(u, v) + lift, v);
        }

        void Face(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
        {
            if (alongX == sign > 0)
                mesh.Quad(a, b, c, d);
            else
                mesh.Quad(d, c, b, a);
        }
    }

    /// <summary>Ragged ends of reed that hang over the wall.</summary>
    static void DrawEave(MeshBuilder mesh, int distance, float yaw)
    {
        if (distance > 0)
            return;
        using var _ = mesh.At(new Vector3(0, EaveHeight, 0), new Vector3(0, yaw, 0));
        const int count = 8;
        for (var i = 0; i < count; i++)
        {
            // Wider than the cell, to close the corners.
            var (left, right) = (Along(i), Along(i + 1));
            var noise = MeshBuilder.Scatter(new Vector3(i, yaw, 0), 5);
            var (reach, drop) = (Overhang + noise.X * 0.07f, -0.16f);
            var (outerLeft, outerRight) = (new Vector3(left, drop, -1 - reach), new Vector3(right, drop, -1 - reach));
            mesh.Color = Color.Lerp(OldReed, Reed, 0.4f + noise.Y * 0.4f);
            mesh.Quad(outerLeft, new(left * 0.85f, Lip, -0.9f), new(right * 0.85f, Lip, -0.9f), outerRight);
            mesh.Color = Underside;
            var thickness = new Vector3(0, 0.12f, -0.04f);
            mesh.Quad(outerLeft - thickness, outerLeft, outerRight, outerRight - thickness);
        }

        static float Along(int i) => (i * 2f / count - 1) * (1 + Overhang);
    }

    /// <summary>A square metre of roof by the heights of its corners, in the order (-x, -z), (-x, z), (x, z), (x, -z).</summary>
    readonly record struct Slope(Vector3 Corner, float A, float B, float C, float D)
    {
        public Vector2 Downhill => new(A + B - C - D, A + D - B - C);

        /// <summary>The ridge or valley runs through the corner that differs from its neighbours.</summary>
        public float Height(float u, float v)
        {
            if (B == D)
                return v >= u ? A + (B - A) * v + (C - B) * u : A + (D - A) * u + (C - D) * v;
            return u + v <= 1 ? A + (B - A) * v + (D - A) * u : C + (B - C) * (1 - u) + (D - C) * (1 - v);
        }
    }
}
