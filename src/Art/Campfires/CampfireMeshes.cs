/*
 * Makes the meshes of a camp: the stone ring, the logs of the fire and a bench. Each method fills
 * a MeshBuilder of its own, where a colour holds for the shapes added after it, and returns the
 * built mesh; nothing is kept between calls. Seat works out its trunk from one local function, At,
 * which the sides, the split face and the end caps share, so that their edges meet.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Campfires;

public static class CampfireMeshes
{
    static readonly Color Charred = Color.FromHex("#2A211D");

    /// <summary>A ring of stones on ash.</summary>
    public static Mesh Hearth()
    {
        var builder = new MeshBuilder { Color = Color.FromHex("#3B3633") };
        // The profile runs from radius 0.75 on the ground to radius 0 at height 0.07, so the ash
        // closes itself at the top and needs no cap there.
        builder.Lathe([new(0.75f, 0), new(0.62f, 0.05f), new(0, 0.07f)], 10, capped: false);
        builder.Color = Palette.Stone * 0.85f;
        for (var i = 0; i < 9; i++)
        {
            // Stones stand 40 degrees apart plus 0, 4 or 8, which gives 0, 44, 88, 120, 164 and so
            // on: gaps of 44, 44 and 32 keep the ring uneven.
            var direction = Angles.Direction(i * 40 + (i % 3) * 4);
            builder.Rock(
                direction * 0.72f + new Vector3(0, 0.08f, 0),
                new Vector3(0.36f, 0.28f, 0.3f),
                20 + i,
                detail: 0
            );
        }
        return builder.Build("hearth");
    }

    /// <summary>Logs leaning together, charred at the top.</summary>
    public static Mesh Logs()
    {
        var builder = new MeshBuilder();
        for (var i = 0; i < 6; i++)
        {
            var direction = Angles.Direction(i * 60 + 12);
            var (foot, top) = (
                direction * 0.46f + new Vector3(0, 0.06f, 0),
                direction * 0.04f + new Vector3(0, 0.62f, 0)
            );
            builder.Color = Timber.Bark;
            builder.Post(foot, top, 0.075f, 0.055f, 6);
        }
        // Runs once the posts are in. The end of a foot faces down along its log, with a normal Y
        // near -0.8, and gets the colour of cut wood; the rest chars from height 0.1 and is black
        // from about 0.55.
        builder.Paint(
            (at, normal, color) =>
                normal.Y < -0.5f && at.Y < 0.2f
                    ? Timber.Cut
                    : Color.Lerp(color, Charred, Math.Clamp((at.Y - 0.1f) * 2.2f, 0, 1))
        );
        return builder.Build("burning logs");
    }

    /// <summary>A bench: half a trunk, flat side up, on two short logs.</summary>
    public static Mesh Seat()
    {
        const float half = 1.1f;
        const int sides = 8;
        const int lengths = 4;
        var builder = new MeshBuilder();
        foreach (var x in (ReadOnlySpan<float>)[-0.68f, 0.7f])
            Timber.Log(builder, new Vector3(x, 0.1f, -0.27f), new Vector3(x + 0.03f, 0.1f, 0.27f), 0.11f);

        // Four segments need five rings of vertices, so At is asked for lengths 0 to 4.
        for (var i = 0; i < lengths; i++)
        {
            for (var side = 0; side < sides; side++)
            {
                // The remainder runs from 0 to 3, so bark tones lie between 0.86 and 1.13, and
                // neighbouring strips differ.
                builder.Color = Timber.Bark * (0.86f + (side * 5 + i * 3) % 4 * 0.09f);
                builder.Quad(At(i, side), At(i + 1, side), At(i + 1, side + 1), At(i, side + 1));
            }
            // Two tones suggest a split face.
            var (near, far) = (At(i, sides), At(i, 0));
            var (nextNear, nextFar) = (At(i + 1, sides), At(i + 1, 0));
            // Splits the face at two fifths of its width from the near edge.
            var (middle, nextMiddle) = ((near * 0.6f + far * 0.4f), (nextNear * 0.6f + nextFar * 0.4f));
            builder.Color = Timber.Cut * (0.95f + i % 2 * 0.06f);
            builder.Quad(near, middle, nextMiddle, nextNear);
            builder.Color = Timber.Cut * (0.86f - i % 2 * 0.05f);
            builder.Quad(middle, far, nextFar, nextMiddle);
        }
        // Three caps lie over each other at both ends. Smaller ones stand further out, by 0,
        // 0.0024 and 0.01, so they do not flicker against the one behind.
        foreach (var (size, color) in new[] { (1f, Timber.Bark), (0.88f, Timber.Cut), (0.5f, Timber.Cut * 0.78f) })
        {
            builder.Color = color;
            Cap(0, size, -1);
            Cap(lengths, size, 1);
        }
        return builder.Build("log to sit on");

        // Vertex on the trunk, from the seat's far edge underneath to its near edge.
        static Vector3 At(int length, int side)
        {
            // Angles go from 25 degrees down through -90, the lowest point at side 4, to -205.
            // That leaves the top open for the split face.
            var (sin, cos) = MathF.SinCos((25 - side * 230f / sides) * MathF.PI / 180);
            var radius = 0.24f - length * 0.006f + (side % (sides - 1) == 0 ? 0 : (side * 7 + length * 3) % 5 * 0.005f);
            return new Vector3((length * 2f / lengths - 1) * half, 0.33f + sin * radius, cos * radius);
        }

        void Cap(int length, float size, int sign)
        {
            var corners = new Vector3[sides + 1];
            var middle = new Vector3(At(length, 0).X + sign * (1 - size) * 0.02f, 0.3f, 0);
            // The far end keeps the order of the sides and the other end reverses it, so that both
            // polygons face outwards. Dropping each X to that of the middle keeps the cap flat.
            for (var side = 0; side <= sides; side++)
                corners[sign > 0 ? side : sides - side] =
                    middle + (At(length, side) with { X = middle.X } - middle) * size;
            builder.Polygon(corners);
        }
    }
}
