/*
 * Shapes simple tool and weapon meshes by adding boxes, tubes and posts to a MeshBuilder that the
 * caller supplies. A shape takes the Color that is set when it is added, and the helpers Handle,
 * Grip, Bind and Blade set Color themselves, so a method has to set it again before it draws more
 * shapes of its own. Neighbouring parts overlap a little along z, and cord laid over the joints
 * hides the seams. Positions inside an At scope are relative to that scope.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Items;

/// <summary>
/// Hand-held tools and weapons of wood, stone and cord. The grip is at the origin, the handle runs along +z and the
/// edge faces down.
/// </summary>
static class Tools
{
    /// <summary>
    /// Lies 15% of the way from Stone to Slate and is shared by the hatchet, pickaxe and shovel;
    /// Blade uses flint instead.
    /// </summary>
    static readonly Color Stone = Color.Lerp(Palette.Stone, Palette.Slate, 0.15f);

    public static void Hatchet(MeshBuilder tool)
    {
        Handle(tool, -0.14f, 0.44f, 0.02f);
        // A stone wedge with a polished edge.
        using (tool.At(new Vector3(0, 0, 0.355f)))
        {
            tool.Color = Stone;
            tool.Box(new Vector3(0, -0.07f, 0), new Vector3(0.026f, 0.1f, 0.155f), new Vector2(1.9f, 0.62f));
            tool.Box(new Vector3(0, 0.035f, 0), new Vector3(0.05f, 0.11f, 0.096f), new Vector2(0.7f, 0.75f));
            tool.Color = Palette.Snow * 0.92f;
            // The polished strip spans y -0.146 to -0.118, so it overlaps the wedge, which ends at
            // -0.12, and leaves no gap.
            tool.Box(new Vector3(0, -0.132f, 0), new Vector3(0.004f, 0.028f, 0.17f), new Vector2(6, 0.91f));
        }
        // Both cords start 0.03 from the head's centre at z 0.355. Their radius of 0.036 exceeds
        // the stone's half thickness of 0.025, so they show on its flat sides.
        Bind(tool, 0.3f, 0.325f, 0.036f);
        Bind(tool, 0.385f, 0.41f, 0.036f);
    }

    public static void Pickaxe(MeshBuilder tool)
    {
        Handle(tool, -0.28f, 0.52f, 0.021f);
        tool.Color = Stone;
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // The two halves differ in brightness so that they read as separate facets of one
            // stone.
            tool.Color = Stone * (side < 0 ? 1 : 0.88f);
            tool.Tube(
                [new(0, 0, 0.45f), new(0, side * 0.13f, 0.44f), new(0, side * 0.225f, 0.4f)],
                [0.046f, 0.037f, 0.017f],
                5
            );
            tool.Color = Palette.Snow * 0.92f;
            // The pale point starts at y 0.222, just inside the end of the tube at 0.225, with
            // nearly the same radius, and narrows to zero.
            tool.Post(new(0, side * 0.222f, 0.402f), new(0, side * 0.285f, 0.355f), 0.018f, 0, 5);
        }
        Bind(tool, 0.385f, 0.415f, 0.034f);
        Bind(tool, 0.485f, 0.51f, 0.034f);
    }

    public static void Shovel(MeshBuilder tool)
    {
        Handle(tool, -0.1f, 0.72f, 0.02f);
        tool.Color = Timber.Wood;
        // The crossbar sits at z -0.1, exactly where the handle starts, and forms a T with it.
        tool.Post(new Vector3(-0.07f, 0, -0.1f), new Vector3(0.07f, 0, -0.1f), 0.018f, 0.018f, 6);
        tool.Color = Timber.Cut;
        tool.Box(new Vector3(0, 0, 0.8f), new Vector3(0.2f, 0.025f, 0.24f));
        tool.Color = Stone;
        // The stone rim spans z 0.905 to 0.955 and overlaps the wooden blade, which ends at 0.92.
        // It is slightly wider but thinner than the wood.
        tool.Box(new Vector3(0, 0, 0.93f), new Vector3(0.205f, 0.018f, 0.05f));
        Bind(tool, 0.64f, 0.69f, 0.028f);
    }

    public static void Knife(MeshBuilder tool)
    {
        tool.Color = Timber.Wood;
        tool.Tube([new(0, 0.004f, -0.06f), new(0, 0, 0), new(0, 0, 0.05f)], [0.021f, 0.017f, 0.02f], 6);
        tool.Color = Palette.Bone;
        tool.Post(new Vector3(0, 0.004f, -0.07f), new Vector3(0, 0.004f, -0.055f), 0.024f, 0.024f, 6);
        // Blade starts its base 0.01 before the foot, at z 0.04, which is inside the handle that
        // ends at 0.05. The cord from 0.034 to 0.064 covers the joint.
        Blade(tool, 0.05f, 0.22f, 0.036f);
        Bind(tool, 0.034f, 0.064f, 0.025f);
    }

    /// <summary>A club made from a knotted root.</summary>
    public static void Club(MeshBuilder tool)
    {
        Grip(tool, -0.1f, 0.1f, 0.025f);
        tool.Color = Timber.Wood;
        tool.Post(new Vector3(0, 0, -0.14f), new Vector3(0, 0, -0.1f), 0.032f, 0.028f, 7);
        tool.Tube([new(0, 0, 0.09f), new(0, -0.005f, 0.25f), new(0, -0.012f, 0.36f)], [0.025f, 0.036f, 0.06f], 7);
        // Remembers where the knob's vertices begin, so that Shake below roughens the knob and
        // leaves the smooth handle alone. It has to be read before the ball is added.
        var knob = tool.VertexCount;
        tool.Color = Timber.Bark * 1.15f;
        tool.Ball(new Vector3(0, -0.02f, 0.44f), new Vector3(0.17f, 0.18f, 0.22f));
        tool.Shake(0.012f, 4, knob);
        tool.Color = Timber.Cut;
        // These cut stubs are added after Shake, so they keep their regular shape.
        foreach (var (y, z) in new[] { (-0.105f, 0.42f), (0.06f, 0.47f), (-0.05f, 0.535f) })
            tool.Ball(new Vector3(-0.04f, y, z), new Vector3(0.06f), 0);
        Bind(tool, 0.3f, 0.33f, 0.052f);
    }

    public static void Spear(MeshBuilder tool)
    {
        tool.Color = Timber.Wood * 1.45f;
        tool.Post(new Vector3(0, 0, -0.7f), new Vector3(0, 0, 0.7f), 0.026f, 0.026f, 6);
        Grip(tool, -0.12f, 0.12f, 0.032f);
        Blade(tool, 0.69f, 0.42f, 0.085f, doubleEdged: true);
        Bind(tool, 0.6f, 0.7f, 0.038f);
        // Two rust-coloured strips hang from the binding. Their ends differ in z, 0.54 and 0.58,
        // so that they don't look mirrored.
        tool.Color = Palette.Rust * 1.15f;
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            tool.Post(new(0, -0.02f, 0.64f), new(side * 0.02f, -0.13f, 0.56f + side * 0.02f), 0.012f, 0.018f, 4);
    }

    /// <summary>The limbs run along z and the string faces the archer.</summary>
    public static void Bow(MeshBuilder tool)
    {
        tool.Color = Timber.Wood;
        tool.Tube(
            [
                new(0, 0.17f, -0.56f),
                new(0, 0.15f, -0.5f),
                new(0, 0.035f, -0.27f),
                new(0, 0, -0.08f),
                new(0, 0, 0.08f),
                new(0, 0.035f, 0.27f),
                new(0, 0.15f, 0.5f),
                new(0, 0.17f, 0.56f),
            ],
            [0.013f, 0.02f, 0.029f, 0.032f, 0.032f, 0.029f, 0.02f, 0.013f],
            6
        );
        Grip(tool, -0.08f, 0.08f, 0.037f);
        tool.Color = ItemColors.DarkLeather;
        // The leather bands follow the slope of the limbs and are thicker (0.034 against 0.029),
        // so they enclose the wood.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            tool.Post(new(0, 0.037f, side * 0.275f), new(0, 0.047f, side * 0.3f), 0.034f, 0.033f, 6);
        tool.Color = Palette.Bone;
        // The string ends at z ±0.54 and y 0.16. There the limb's centre is at y 0.163 with a
        // radius of about 0.015, so the ends are buried in the wood. Moving the limb tips means
        // moving the string too.
        tool.Post(new Vector3(0, 0.16f, -0.54f), new Vector3(0, 0.16f, 0.54f), 0.006f, 0.006f, 4);
    }

    /// <summary>The flame is the second, unlit submesh.</summary>
    public static void TorchHandle(MeshBuilder tool)
    {
        tool.Color = Timber.Wood;
        tool.Post(new Vector3(0, 0, -0.16f), new Vector3(0, 0, 0.34f), 0.018f, 0.026f, 6);
        tool.Color = ItemColors.DarkLeather;
        // The wrapping runs on to z 0.4, past the end of the stick at 0.34, and so hides its tip.
        tool.Tube(
            [new(0, 0, 0.24f), new(0, 0, 0.29f), new(0, 0, 0.37f), new(0, 0, 0.4f)],
            [0.03f, 0.048f, 0.05f, 0.034f],
            7
        );
        Bind(tool, 0.265f, 0.285f, 0.052f);
        Bind(tool, 0.32f, 0.34f, 0.055f);
    }

    public static void Torch(MeshBuilder tool)
    {
        TorchHandle(tool);
        // Sends the following shapes to the second submesh; it is set back to 0 at the end so that
        // later shapes join the first one again.
        tool.SubMesh = 1;
        var flame = tool.VertexCount;
        // Lathe profiles are pairs of radius and height. The quarter turn about x lays their
        // height along z, the direction of the handle.
        using (tool.At(new Vector3(0, 0, 0.385f), new Vector3(90, 0, 0)))
        {
            // One upright flame and two leaning ones.
            tool.Lathe(
                [new(0.03f, -0.04f), new(0.075f, 0.015f), new(0.06f, 0.09f), new(0.026f, 0.17f), new(0, 0.26f)],
                7,
                false
            );
            foreach (var lean in (ReadOnlySpan<float>)[-24, 20])
                using (tool.At(new Vector3(0, 0.02f, 0), new Vector3(lean, 0, 0)))
                    tool.Lathe([new(0.04f, 0), new(0.05f, 0.06f), new(0, 0.17f)], 5, false);
        }
        // Colours by height in the tool's space, not the lathe's: a ring at profile height 0.015
        // is at z 0.4 and turns pale yellow, 0.09 gives 0.475 and amber, 0.17 gives 0.555 and
        // orange. Starting at the first flame vertex keeps the handle's colours.
        tool.Paint(
            static (at, _, _) =>
                at.Z < 0.44f ? Color.FromHex("#FFE9A8")
                : at.Z < 0.5f ? Palette.Amber
                : Color.FromHex("#E8662A"),
            flame
        );
        tool.SubMesh = 0;
    }

    /// <summary>A bundle of three arrows.</summary>
    public static void Arrow(MeshBuilder item)
    {
        // The outer arrows lean 9 degrees either way about x and cross near the origin, while the
        // different slips stagger their heads.
        foreach (var (lean, slip) in new[] { (-9f, -0.02f), (0f, 0.03f), (9f, 0f) })
            using (item.At(new Vector3(0, 0, slip), new Vector3(lean, 0, 0)))
            {
                item.Color = Timber.Cut;
                item.Post(new Vector3(0, 0, -0.34f), new Vector3(0, 0, 0.3f), 0.0085f, 0.0085f, 5);
                Blade(item, 0.29f, 0.085f, 0.026f, doubleEdged: true);
                Bind(item, 0.272f, 0.296f, 0.013f);
                foreach (var side in (ReadOnlySpan<float>)[-1, 1])
                {
                    item.Color = side < 0 ? Palette.Rust * 1.2f : Palette.Bone;
                    item.Sheet(
                        new Vector3(0, 0, -0.33f),
                        new Vector3(0, side * 0.036f, -0.355f),
                        new Vector3(0, side * 0.036f, -0.25f),
                        new Vector3(0, 0, -0.2f)
                    );
                }
            }
        // Close to the crossing, at z -0.0875, the outermost shaft is about 0.014 off the axis;
        // with its radius of 0.0085 it still fits inside the cord's 0.026.
        Bind(item, -0.1f, -0.075f, 0.026f);
    }

    /// <summary>A knapped flint blade with a central ridge, single- or double-edged.</summary>
    static void Blade(MeshBuilder tool, float foot, float length, float width, bool doubleEdged = false)
    {
        // The outline lies in the plane x = 0. A single edge lifts the tip towards the back: the
        // knife's width of 0.036 puts it at y 0.0126. A double edge centres the tip and makes the
        // back as wide as the edge.
        Vector3 tip = new(0, doubleEdged ? 0 : width * 0.35f, foot + length);
        Vector3 back = new(0, doubleEdged ? width : width * 0.5f, foot + length * (doubleEdged ? 0.3f : 0.55f));
        Vector3 edge = new(0, -width, foot + length * 0.32f);
        Vector3 upper = new(0, width * 0.5f, foot - 0.01f);
        Vector3 lower = new(0, -width * 0.5f, foot - 0.01f);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            // Each side is a fan of five triangles around this raised point, which gives the blade
            // its thickness of 0.64 times the width.
            var ridge = new Vector3(side * width * 0.32f, 0, foot + length * 0.33f);
            // The facets go once around the outline, each starting where the previous one ends, so
            // that both fans meet without holes. The factors give each facet its own brightness.
            ReadOnlySpan<(Vector3 From, Vector3 To, float Light)> facets =
            [
                (lower, edge, 1.25f),
                (edge, tip, 1.75f),
                (tip, back, 1.1f),
                (back, upper, 1.35f),
                (upper, lower, 1),
            ];
            foreach (var (from, to, light) in facets)
            {
                tool.Color = ItemColors.Flint * light;
                // The order of the corners is reversed on the other side, so that both sides face
                // outwards.
                if (side < 0)
                    tool.Triangle(ridge, from, to);
                else
                    tool.Triangle(ridge, to, from);
            }
        }
    }

    static void Handle(MeshBuilder tool, float from, float to, float radius)
    {
        tool.Color = Timber.Wood;
        tool.Post(new Vector3(0, 0, from), new Vector3(0, 0, to), radius * 1.1f, radius, 6);
        // The wrap is 0.005 thicker than the given radius, which hides the handle's 10% thicker
        // end only while the radius is below 0.05.
        Grip(tool, from + 0.02f, from + 0.15f, radius + 0.005f);
    }

    static void Grip(MeshBuilder tool, float from, float to, float radius)
    {
        tool.Color = ItemColors.DarkLeather;
        tool.Post(new Vector3(0, 0, from), new Vector3(0, 0, to), radius, radius, 7);
    }

    static void Bind(MeshBuilder tool, float from, float to, float radius)
    {
        tool.Color = ItemColors.Cord;
        tool.Post(new Vector3(0, 0, from), new Vector3(0, 0, to), radius, radius, 7);
    }
}
