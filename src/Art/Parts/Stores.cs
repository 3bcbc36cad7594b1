/*
 * Builds fixed props for a camp or homestead, each from a new builder that ends in Build. There
 * are no seed parameters: where variation is wanted, as in the woodpile and the sack, the seed is
 * a constant, so repeated calls give the same mesh. Colour is builder state and applies to the
 * shapes added after it, which is why the parts are grouped by material. The woodpile is the one
 * prop whose layout is computed, by dropping logs one at a time.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Parts;

/// <summary>Meshes of camp and homestead props.</summary>
public static class Stores
{
    static readonly Color Canvas = Color.FromHex("#A89C80");

    public static Mesh Crate()
    {
        var builder = new MeshBuilder { Color = Timber.Wood };
        builder.Box(new Vector3(0, 0.4f, 0), new Vector3(0.74f, 0.74f, 0.74f));
        builder.Color = Timber.Bark;
        // Posts run from -0.01 to 0.81 and the box from 0.03 to 0.77, so the frame stands proud at
        // the top and bottom.
        foreach (var x in new[] { -0.37f, 0.37f })
        foreach (var z in new[] { -0.37f, 0.37f })
            builder.Box(new Vector3(x, 0.4f, z), new Vector3(0.1f, 0.82f, 0.1f));
        foreach (var y in new[] { 0.05f, 0.76f })
        foreach (var side in new[] { -0.37f, 0.37f })
        {
            builder.Box(new Vector3(0, y, side), new Vector3(0.74f, 0.09f, 0.09f));
            builder.Box(new Vector3(side, y, 0), new Vector3(0.09f, 0.09f, 0.74f));
        }
        return builder.Build("crate");
    }

    public static Mesh Barrel()
    {
        var builder = new MeshBuilder { Color = Timber.Wood };
        builder.Lathe([new(0.26f, 0), new(0.34f, 0.3f), new(0.34f, 0.55f), new(0.27f, 0.85f)], 10);
        builder.Color = Palette.Slate;
        // Hoops must be wider than the staves at their height or they would vanish inside. At 0.18
        // the barrel's radius is about 0.308 and the hoop's is 0.325.
        foreach (var (radius, height) in new[] { (0.325f, 0.18f), (0.325f, 0.66f) })
            builder.Lathe([new(radius, height), new(radius + 0.01f, height + 0.07f)], 10, capped: false);
        return builder.Build("barrel");
    }

    public static Mesh Sack()
    {
        var builder = new MeshBuilder { Color = Canvas };
        // The profile narrows to 0.1 at the tie and widens again above it, forming the gathered
        // neck.
        builder.Lathe([new(0.3f, 0), new(0.36f, 0.16f), new(0.3f, 0.42f), new(0.1f, 0.55f), new(0.16f, 0.66f)], 8);
        builder.Shake(0.035f, 4);
        return builder.Build("sack");
    }

    public static Mesh Woodpile()
    {
        // The constant seed keeps the pile identical on every call. Adding, removing or reordering
        // draws below would rearrange the logs.
        var random = new RandomSource(9);
        var builder = new MeshBuilder();
        var logs = new List<(Vector2 At, float Radius)>();
        for (var i = 0; i < 19; i++)
        {
            var radius = i % 5 == 0 ? 0.18f : random.Range(0.09f, 0.16f);
            // Tries 81 places from -0.8 to 0.8 and keeps the lowest, the leftmost if several are
            // equal. The first log finds all of them level and so lands at -0.8. The search must
            // finish before the log joins the list, or it would rest on itself.
            var at = Enumerable.Range(0, 81).Select(step => Rest(step * 0.02f - 0.8f, radius)).MinBy(place => place.Y);
            logs.Add((at, radius));
            // Trees in saved locations depend on the bounds: the first log sets the depth, and the posts set the width.
            var (back, front) = i == 0 ? (0.41f, 0.41f) : (random.Range(0.32f, 0.39f), random.Range(0.32f, 0.39f));
            // Every fourth log is split.
            var sides = i % 4 == 3 ? 4 : 8;
            // The transform ends with each pass of the loop, so the upright posts after it are not
            // turned.
            using var turn = builder.At(new Vector3(at, 0), new Vector3(0, 0, random.Range(0f, 90f)));
            builder.Color = Timber.Bark * random.Range(0.9f, 1.3f);
            builder.Post(new Vector3(0, 0, -back * 0.98f), new Vector3(0, 0, front * 0.98f), radius, radius, sides);
            // Leave a ring of bark around the cut face.
            builder.Color = Timber.Cut * random.Range(0.7f, 1.05f);
            foreach (var end in (ReadOnlySpan<float>)[-back, front])
                builder.Post(
                    new Vector3(0, 0, end * 0.98f),
                    new Vector3(0, 0, end),
                    radius * 0.84f,
                    0,
                    sides,
                    capped: false
                );
        }
        builder.Color = Timber.Wood;
        foreach (var x in new[] { -0.95f, 0.95f })
            builder.Post(new Vector3(x, 0, 0), new Vector3(x, 1.1f, 0), 0.05f, 0.04f, 5);
        return builder.Build("woodpile");

        // Returns the position in which a log that is dropped at x comes to rest.
        Vector2 Rest(float x, float radius)
        {
            // A log with nothing beneath it lies on the ground, its centre one radius up.
            var y = radius;
            foreach (var (at, other) in logs)
                if (MathF.Abs(x - at.X) is var offset && offset < radius + other)
                    y = Math.Max(y, at.Y + MathF.Sqrt(MathF.Pow(radius + other, 2) - offset * offset));
            return new Vector2(x, y);
        }
    }

    /// <summary>A two-rail section, 2 m long.</summary>
    public static Mesh Fence()
    {
        var builder = new MeshBuilder { Color = Timber.Bark };
        builder.Post(new Vector3(-1, 0, 0), new Vector3(-1, 1, 0), 0.07f, 0.05f, 5);
        // This post stands at 0.92 while the rails run on to 1, so a section placed 2 m further
        // along starts with its own post at the joint and the two posts do not coincide.
        builder.Post(new Vector3(0.92f, 0, 0), new Vector3(0.92f, 1, 0), 0.07f, 0.05f, 5);
        builder.Post(new Vector3(-1, 0.45f, 0.05f), new Vector3(1, 0.4f, 0.05f), 0.04f, 0.04f, 5);
        builder.Post(new Vector3(-1, 0.82f, 0.05f), new Vector3(1, 0.86f, 0.05f), 0.04f, 0.04f, 5);
        return builder.Build("fence");
    }

    /// <summary>A ridge tent of hide and canvas, open at the front, with a bedroll.</summary>
    public static Mesh Tent()
    {
        const float width = 1.5f;
        const float height = 1.95f;
        const float depth = 1.7f;
        const int panels = 5;
        var builder = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            for (var i = 0; i < panels; i++)
            {
                // Strips that sag between ridge and ground.
                var (z, next) = (-depth + i * depth * 2 / panels, -depth + (i + 1) * depth * 2 / panels);
                // Neighbouring strips get different steps from 0.84 to 1.02: strip 2 on the right
                // gives 7 % 4 = 3 and so 1.02.
                var shade = 0.84f + (i * 3 + (side > 0 ? 1 : 0)) % 4 * 0.06f;
                builder.Color = i == 1 && side < 0 || i == 3 && side > 0 ? Color.FromHex("#8A6547") : Canvas * shade;
                builder.Sheet(Low(z), Middle(z), Middle(next), Low(next));
                builder.Color *= 1.06f;
                builder.Sheet(Middle(z), Top(z), Top(next), Middle(next));

                Vector3 Low(float at) => new(side * width, 0, at);
                // A straight wall would be at 0.55 of the width at this height. Drawing it in to
                // 0.47 makes the sag.
                Vector3 Middle(float at) => new(side * width * 0.47f, height * 0.45f, at);
                Vector3 Top(float at) => new(0, height, at);
            }
        builder.Color = Canvas * 0.78f;
        // The back is closed by two halves that meet at x = 0, in slightly different shades so
        // that the seam shows.
        builder.Sheet(
            new(-width, 0, depth),
            new(-width * 0.47f, height * 0.45f, depth),
            new(0, height, depth),
            new(0, 0, depth)
        );
        builder.Color = Canvas * 0.72f;
        builder.Sheet(
            new(0, 0, depth),
            new(0, height, depth),
            new(width * 0.47f, height * 0.45f, depth),
            new(width, 0, depth)
        );
        // One door flap is tied back.
        builder.Color = Canvas * 0.9f;
        builder.Sheet(
            new(-width, 0, -depth),
            new(-width * 0.47f, height * 0.45f, -depth),
            new(0, height, -depth),
            new(-width * 0.72f, 0.1f, -depth - 0.12f)
        );

        builder.Color = Timber.Bark;
        foreach (var z in (ReadOnlySpan<float>)[-depth - 0.06f, depth + 0.06f])
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            builder.Post(new(side * 0.62f * width, 0, z), new(side * -0.16f, height + 0.3f, z), 0.045f, 0.03f, 5);
        builder.Post(new(0, height + 0.03f, -depth - 0.3f), new(0, height + 0.03f, depth + 0.25f), 0.04f, 0.035f, 5);
        builder.Color = Canvas * 0.7f;
        foreach (var z in (ReadOnlySpan<float>)[-0.9f, 0.9f])
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Each rope starts at the sagging fold of the wall, the same point that Middle returns
            // for that z, so a change to the fold has to be made here too.
            builder.Post(
                new(side * width * 0.47f, height * 0.45f, z * depth),
                new(side * 2.1f, 0.06f, z * depth * 1.1f),
                0.012f,
                0.012f,
                3,
                false
            );
            builder.Post(
                new(side * 2.1f, 0, z * depth * 1.1f),
                new(side * 2.14f, 0.16f, z * depth * 1.1f),
                0.03f,
                0.025f,
                4
            );
        }
        builder.Color = Palette.Rust * 0.9f;
        builder.Box(new(-0.45f, 0.07f, 0.1f), new(0.7f, 0.14f, 2), 0.94f);
        builder.Color = Palette.Bone * 0.9f;
        // The pillow's underside is at 0.11 and the bedroll's top at 0.14, so it sinks in a little
        // and leaves no gap.
        builder.Box(new(-0.45f, 0.17f, 0.85f), new(0.5f, 0.12f, 0.3f), 0.85f);
        return builder.Build("tent");
    }
}
