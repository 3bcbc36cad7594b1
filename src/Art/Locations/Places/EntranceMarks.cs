/*
 * Builds the marks that stand beside location entrances. AddEntranceMark places one and hangs a
 * night lamp on it, and the public builders, such as Ferry or Vault, are meant to be passed to it
 * as the mesh to build. They share small helpers for the post, the skull and the rag. Flat
 * pictures are layered by small steps towards -z, so the depth of a board and of what is drawn on
 * it must be changed together.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Locations.Places;

/// <summary>Landmarks beside the entrances, the first thing that a player sees of a place. Meshes face -z.</summary>
static class EntranceMarks
{
    static readonly Color Cloth = Color.FromHex("#A8402C");

    /// <summary>
    /// Stands in the upper half of the first view, and within the circle that is kept clear around the entrance, so that no
    /// generated object moves.
    /// </summary>
    /// <param name="entrance">The circle's centre on the z axis.</param>
    public static void AddEntranceMark(this Decor decor, float entrance, string name, Action<MeshBuilder> build)
    {
        // The name identifies the shared mesh, so each builder needs a name of its own. An
        // entrance of -25 puts the mark at x 2, z -23.7, about 2.4 from the circle's centre.
        var mark = decor.AddSolid(TemplateParts.Shared(name, build), 2, entrance + 1.3f, 40, size: new Vector2(0.8f));
        var hook = mark.AddMesh(TemplateParts.Shared("lantern hook", LanternHook), new Vector3(0.85f, 0, -0.2f));
        // The mark is turned, so the lamp's place is worked out through the hook's transform. It
        // hangs 0.1 below the end of the LanternHook tube and has to follow if that end moves.
        decor.AddNightLamp(hook.Transform.PointToWorld(new Vector3(0.25f, 1.45f, 0)));
    }

    /// <summary>A board with a boat on waves.</summary>
    public static void Ferry(MeshBuilder builder)
    {
        var water = Color.FromHex("#3E6E84");
        Post(builder);
        // The board's front is at z -0.14. The boat's sheets at -0.16 lie 0.02 before it, which
        // keeps them from sharing a plane with the wood.
        builder.Boards(water, new(0, 2.15f, -0.1f), new(1.9f, 0.95f, 0.08f), Vector3.UnitY, 3);
        builder.Block(Timber.Bark, new(0, 2.68f, -0.1f), new(2.1f, 0.12f, 0.16f));
        builder.Color = Palette.Bone;
        builder.Sheet(
            new(-0.6f, 2.2f, -0.16f),
            new(0.6f, 2.2f, -0.16f),
            new(0.4f, 1.98f, -0.16f),
            new(-0.4f, 1.98f, -0.16f)
        );
        // A sheet takes four corners, so the sail's last one lies almost on its lower edge to make
        // the shape look like a triangle.
        builder.Sheet(new(0, 2.26f, -0.16f), new(0, 2.58f, -0.16f), new(0.4f, 2.26f, -0.16f), new(0.2f, 2.25f, -0.16f));
        for (var i = 0; i < 5; i++)
            builder.Block(Palette.Bone, new(i * 0.36f - 0.72f, 1.84f, -0.15f), new(0.2f, 0.06f, 0.03f));
    }

    /// <summary>A skull on a leaning post with crossed planks.</summary>
    public static void Mire(MeshBuilder builder)
    {
        // Lasts to the end of the method, so the post, planks, skull and rag all lean together.
        using var lean = builder.At(default, new Vector3(4, 0, -7));
        Post(builder);
        // The sides differ in depth as well as in roll: the planks sit at z -0.06 and -0.14 and
        // are 0.07 thick, so they cross without cutting into each other.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            using (builder.At(new Vector3(0, 1.75f, -0.1f - side * 0.04f), new Vector3(0, 0, side * 24)))
                builder.Block(Color.FromHex("#A59C86"), default, new(1.7f, 0.24f, 0.07f));
        Skull(builder, new(0, 2.5f, -0.1f), 1.7f);
        Rag(builder, new(-0.55f, 1.55f, -0.18f), Palette.Moss);
    }

    /// <summary>A tripod that holds a block of fresh stone.</summary>
    public static void Quarry(MeshBuilder builder)
    {
        var (top, stone) = (new Vector3(0, 3.2f, 0), Color.FromHex("#E8E0CA"));
        // Each leg runs on past the axis by 0.12 of its foot's offset, so the three cross below
        // their tips as lashed poles do, instead of meeting in a point.
        foreach (var (_, foot) in Carpentry.Ring(3, 1.05f, 0))
            builder.Pole(Timber.Wood, foot, top + foot * -0.12f, 0.08f);
        builder.Pole(ItemColors.Cord, top, new(0, 1.9f, 0), 0.035f, 4);
        builder.Block(Carpentry.Iron, new(0, 1.95f, 0), new(0.5f, 0.1f, 0.16f));
        // The hanging stone spans heights 1.125 to 1.875, just under the iron at 1.9 and well
        // clear of the block on the ground, which ends at 0.56.
        using (builder.At(new Vector3(0, 1.5f, 0), new Vector3(0, 25, 0)))
            builder.Block(stone, default, new(0.95f, 0.75f, 0.75f));
        builder.Block(stone * 0.94f, new(0.1f, 0.28f, 0.1f), new(1, 0.56f, 0.8f));
    }

    /// <summary>A cairn with a skull and a red rag in the wind.</summary>
    public static void Fell(MeshBuilder builder)
    {
        // The builder keeps its colour between calls, so it is set before the finished mesh is
        // added.
        builder.Color = Color.White * 0.8f;
        using (builder.At(default, scale: 0.95f))
            builder.Add(Trees.Snowed(Landmarks.Waystone));
        builder.Pole(Timber.Bark, new(-0.1f, 1.2f, 0), new(-0.2f, 3, 0), 0.06f);
        Skull(builder, new(0, 1.95f, -0.25f), 1.8f);
        Rag(builder, new(-0.2f, 2.95f, 0), Cloth);
    }

    /// <summary>A board with a laden sledge, under a cap of snow.</summary>
    public static void Sledge(MeshBuilder builder)
    {
        Post(builder);
        builder.Boards(Palette.Rust * 0.85f, new(0, 2.15f, -0.1f), new(1.9f, 0.95f, 0.08f), Vector3.UnitY, 3);
        // The cap's underside, at 2.62, dips just below the board's top edge at 2.625, so no gap
        // shows.
        builder.Block(Palette.Snow, new(0, 2.7f, -0.1f), new(2.05f, 0.16f, 0.28f), 0.85f);
        builder.Block(Palette.Bone, new(-0.08f, 1.83f, -0.15f), new(1.2f, 0.07f, 0.03f));
        builder.Block(Palette.Bone, new(-0.08f, 2.02f, -0.15f), new(1.1f, 0.06f, 0.03f));
        // The struts bridge the space between the runner at 1.83 and the deck at 2.02.
        foreach (var x in (ReadOnlySpan<float>)[-0.5f, 0.3f])
            builder.Block(Palette.Bone, new(x, 1.92f, -0.15f), new(0.07f, 0.16f, 0.03f));
        // Starts inside the runner's right end, at x 0.52, and rises from there as its curved tip.
        builder.Sheet(
            new(0.48f, 1.8f, -0.16f),
            new(0.5f, 1.87f, -0.16f),
            new(0.7f, 2.14f, -0.16f),
            new(0.77f, 2.1f, -0.16f)
        );
        builder.Block(Palette.Amber, new(-0.15f, 2.22f, -0.15f), new(0.72f, 0.3f, 0.03f), 0.8f);
    }

    /// <summary>A pole hung with bundles of herbs under a felt pennant.</summary>
    public static void Herbwife(MeshBuilder builder)
    {
        Post(builder);
        builder.Pole(Timber.Bark, new(-0.9f, 2.2f, -0.05f), new(0.9f, 2.2f, -0.05f), 0.05f);
        ReadOnlySpan<Color> herbs = [Palette.Moss * 1.4f, Color.FromHex("#B894D4"), Palette.Amber, Palette.Bone];
        for (var i = 0; i < 6; i++)
        {
            // Lengths repeat every three bundles and colours every four, so no two of the six look
            // the same.
            var (x, length) = (i * 0.32f - 0.8f, 0.6f + i % 3 * 0.15f);
            builder.Color = herbs[i % herbs.Length];
            builder.Post(new(x, 2.2f, -0.1f), new(x, 2.2f - length, -0.1f), 0.04f, 0.15f, 5);
        }
        Rag(builder, new(0, 2.85f, 0), Color.FromHex("#8A68B0"));
    }

    /// <summary>A lost wheel against a milestone, and spilt flour.</summary>
    public static void Miller(MeshBuilder builder)
    {
        builder.Block(Palette.Stone * 1.15f, new(0, 0.7f, 0.1f), new(0.6f, 1.4f, 0.4f), 0.8f);
        builder.Color = Timber.Cut * 0.9f;
        // The centre is as high as the wheel's radius, so after the 14 degree tilt the rim still
        // comes down almost to the ground.
        using (builder.At(new Vector3(-0.25f, 0.85f, -0.3f), new Vector3(14, 0, 0)))
            Landmarks.Wheel(builder, 0.85f, 8);
        builder.Color = Color.White * 1.25f;
        using (builder.At(new Vector3(0.65f, 0, -0.3f), new Vector3(0, 30, 0), 1.2f))
            builder.Add(Landmarks.Sack);
    }

    /// <summary>A leaning warning board of the people who built the vault.</summary>
    public static void Vault(MeshBuilder builder)
    {
        using var lean = builder.At(default, new Vector3(6, 0, 5));
        builder.Pole(Carpentry.Iron, default, new(0, 2.5f, 0), 0.07f);
        builder.Block(Carpentry.Iron * 1.2f, new(0, 2, -0.08f), new(1.5f, 1, 0.06f));
        // Six blocks of 0.25 make up the plate's width of 1.5, and the two rows end flush with its
        // edges at 1.5 and 2.5. A different count needs a new offset and block width.
        for (var i = 0; i < 6; i++)
            foreach (var y in (ReadOnlySpan<float>)[1.57f, 2.43f])
                builder.Block(
                    i % 2 == 0 ? Palette.Amber : Carpentry.Soot,
                    new(i * 0.25f - 0.625f, y, -0.1f),
                    new(0.25f, 0.14f, 0.06f)
                );
        builder.Color = Palette.Snow;
        // The sign lies at z -0.12, just before the plate's front at -0.11, and stays between the
        // two striped rows.
        builder.Sheet(new(0, 1.72f, -0.12f), new(-0.3f, 2.05f, -0.12f), new(0, 2.3f, -0.12f), new(0.12f, 2, -0.12f));
        builder.Sheet(
            new(0.05f, 1.72f, -0.12f),
            new(0.16f, 1.98f, -0.12f),
            new(0.4f, 2.12f, -0.12f),
            new(0.34f, 1.85f, -0.12f)
        );
    }

    static void LanternHook(MeshBuilder builder)
    {
        builder.Color = Carpentry.Iron;
        builder.Tube(
            [default, new(0, 1.75f, 0), new(0.12f, 1.95f, 0), new(0.25f, 1.85f, 0), new(0.25f, 1.55f, 0)],
            [0.04f, 0.035f, 0.03f, 0.03f, 0.02f],
            4
        );
    }

    /// <summary>
    /// The rag in Herbwife is tied at this same height of 2.85, so both have to change together.
    /// </summary>
    static void Post(MeshBuilder builder) => builder.Pole(Timber.Bark, default, new(0, 2.85f, 0), 0.1f, 6);

    static void Skull(MeshBuilder builder, Vector3 at, float scale)
    {
        // Sets the colour itself, so that the skull doesn't depend on what the caller drew last.
        builder.Color = Color.White;
        using (builder.At(at, default, scale))
            Trophies.BoarSkull(builder);
    }

    /// <summary>A torn strip that blows towards +x.</summary>
    static void Rag(MeshBuilder builder, Vector3 at, Color color)
    {
        builder.Color = color;
        builder.Sheet(
            at,
            at + new Vector3(0.5f, 0.08f, 0.1f),
            at + new Vector3(0.55f, -0.3f, 0.12f),
            at - new Vector3(0, 0.4f, 0)
        );
        builder.Color = color * 0.85f;
        // Shares two corners with the first sheet, which must stay equal or the cloth tears. The
        // darker shade and the swing back in z make the fold visible.
        builder.Sheet(
            at + new Vector3(0.5f, 0.08f, 0.1f),
            at + new Vector3(1.05f, -0.06f, -0.08f),
            at + new Vector3(0.85f, -0.24f, -0.05f),
            at + new Vector3(0.55f, -0.3f, 0.12f)
        );
    }
}
