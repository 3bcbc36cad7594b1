/*
 * Paints small ground, facet and grass textures with Skia and registers each under a name, to be
 * built when its factory runs. Register hands the library one factory per texture. Those factories
 * go through Layer, Facets or Atlas, which pass a drawing callback to Paint. Paint owns the
 * bitmap, canvas and brush for the length of that call, so a callback must not keep them.
 * Randomness comes from fixed seeds or a position hash, so a rebuilt texture looks the same.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using SkiaSharp;

namespace Emberhold.Art.Locations;

/// <summary>Ground layers, the facet mask that mixes them, and grass atlases.</summary>
static class GroundTextures
{
    const int AtlasColumns = 4;
    const int AtlasRows = 3;
    const int Cell = 64;

    /// <summary>
    /// Name is both the key after "Ground/" and, through its length, the seed of the pattern. Names
    /// of equal length, such as "meadow" and "gravel", share one pattern of blend weights in
    /// different colours, and renaming a layer can change its look.
    /// </summary>
    static readonly (string Name, string From, string To)[] Layers =
    [
        ("meadow", "#4E5F41", "#5D6544"),
        ("lush", "#38513B", "#455B3F"),
        ("earth", "#585443", "#5E5D48"),
        ("dry_grass", "#56603F", "#616643"),
        ("fallen_leaves", "#72653D", "#6A5838"),
        ("gravel", "#65655D", "#747267"),
        ("quarry_floor", "#575B5E", "#666A6C"),
        ("peat", "#4A4738", "#53533D"),
        ("bog_moss", "#414F3C", "#585C44"),
        ("mud", "#3B3931", "#454034"),
        ("silt", "#1C2624", "#24302A"),
        ("trampled", "#4B4F44", "#55584C"),
        ("ash", "#40474C", "#4D5356"),
        ("limestone", "#6E7274", "#7C7F80"),
        ("stubble", "#5E5C40", "#686444"),
        ("heath", "#524D58", "#585856"),
        ("snow", "#C3D3E4", "#B8CADE"),
        ("drift", "#DDE7EE", "#D6E3EA"),
        ("scree", "#8C9CB4", "#9CACC2"),
    ];

    public static void Register(AssetLibrary assets)
    {
        foreach (var (name, from, to) in Layers)
            assets.Add($"Ground/{name}", () => Layer(name, Color.FromHex(from), Color.FromHex(to)));
        assets.Add("Ground/facets", Facets);
        assets.Add("Grass/meadow", static () => Atlas("#3B5339", "#769058", "#E6DFCF", "#A88CC4"));
        assets.Add("Grass/autumn", static () => Atlas("#4B5837", "#90975A", "#E8B048", "#C2603A"));
        assets.Add("Grass/mire", static () => Atlas("#324232", "#748251", "#E0E2D4", "#9A5A48"));
        assets.Add("Grass/scrub", static () => Atlas("#505A3E", "#7C8558", "#E0C050", "#B0603C"));
        assets.Add("Grass/barley", static () => Atlas("#736B3E", "#BCB46E", "#C8402C", "#6080D0"));
        // Six flower colours put flowers in the first six of the twelve cells. The other atlases
        // pass two, which leaves ten cells of plain grass.
        assets.Add(
            "Grass/heather",
            static () => Atlas("#38503E", "#6F8263", "#C080C8", "#A070C0", "#D898C8", "#B078B8", "#E6DFCF", "#9868B8")
        );
        assets.Add("Grass/frost", static () => Atlas("#A8ACA4", "#A8946C", "#F0F4F6", "#8C4A2F"));
    }

    /// <summary>A few random texels, which bilinear filtering turns into broad patches.</summary>
    static Texture Layer(string name, Color from, Color to)
    {
        var random = new RandomSource(name.Length);
        return Paint(
            name,
            8,
            8,
            (canvas, paint) =>
            {
                // Counts the 8 by 8 texels row by row: i = 19 lands on column 3, row 2. The 64,
                // the 8s here and the size given to Paint must change together.
                for (var i = 0; i < 64; i++)
                {
                    paint.Color = ToSkia(Color.Lerp(from, to, random.Value));
                    canvas.DrawRect(i % 8, i / 8, 1, 1, paint);
                }
            }
        );
    }

    /// <summary>A tileable jittered triangulation with an independent random value per triangle and channel.</summary>
    static Texture Facets()
    {
        const int size = 1024;
        const int cells = 24;
        return Paint(
            "facets",
            size,
            size,
            static (canvas, paint) =>
            {
                // Runs one cell past each edge, because jittered corners would otherwise leave
                // gaps along the border. The canvas clips the excess.
                for (var x = -1; x <= cells; x++)
                for (var y = -1; y <= cells; y++)
                {
                    SKPoint[] quad = [Corner(x, y), Corner(x + 1, y), Corner(x + 1, y + 1), Corner(x, y + 1)];
                    // Picks which diagonal splits the quad. With 0 the triangles are corners 0-1-2
                    // and 2-3-0, with 1 they are 1-2-3 and 3-0-1.
                    var first = Hash(x, y, 1).X > 0 ? 0 : 1;
                    for (var half = 0; half < 2; half++)
                    {
                        // Maps -1..1 onto 0..1 per channel. Seeds 2 and 3 belong to the two
                        // halves, 0 to the corners and 1 to the diagonal, so these choices do not
                        // follow one another.
                        var value = Hash(x, y, 2 + half) / 2 + new Vector3(0.5f);
                        var at = first + half * 2;
                        Fill(
                            canvas,
                            paint,
                            new Color(value.X, value.Y, value.Z),
                            quad[at],
                            quad[(at + 1) % 4],
                            quad[(at + 2) % 4]
                        );
                    }
                }
            }
        );

        // Wraps the cell so that opposite edges agree: -1 hashes as 23 and 24 as 0. Adding cells
        // first keeps the remainder from going negative at -1.
        static Vector3 Hash(int x, int y, int seed) =>
            MeshBuilder.Scatter(new Vector3((x + cells) % cells, (y + cells) % cells, 0), seed);

        // Depends on nothing but the grid position, so neighbouring quads get the same corner and
        // meet without a crack.
        static SKPoint Corner(int x, int y) =>
            new((x + Hash(x, y, 0).X * 0.34f) * size / cells, (y + Hash(x, y, 0).Y * 0.34f) * size / cells);
    }

    /// <summary>One tuft per cell. The first cells carry one flower colour each.</summary>
    static Texture Atlas(string root, string tip, params string[] flowers) =>
        Paint(
            "grass",
            AtlasColumns * Cell,
            AtlasRows * Cell,
            (canvas, paint) =>
            {
                // One sequence runs through the twelve cells, and colours take no draws from it.
                // The atlases therefore share their blade shapes, and an added draw shifts every
                // later blade.
                var random = new RandomSource(5);
                paint.IsAntialias = true;
                for (var cell = 0; cell < AtlasColumns * AtlasRows; cell++)
                {
                    // Bottom centre of the cell, one texel up. Cell 6 gives x = 2.5 * 64 = 160 and
                    // y = 1 * 64 + 1 = 65. The integer division has to come before the
                    // multiplication.
                    var origin = new SKPoint((cell % AtlasColumns + 0.5f) * Cell, cell / AtlasColumns * Cell + 1);
                    var count = random.Range(4, 8);
                    for (var blade = 0; blade < count; blade++)
                    {
                        // Spreads blades evenly between -1 and 1: four blades get -0.75, -0.25,
                        // 0.25 and 0.75.
                        var side = (blade + 0.5f) / count * 2 - 1;
                        var foot = origin + new SKPoint(side * 12, random.Range(0f, 4f));
                        // Outer blades lean out further and are shorter. A tip stays less than 30
                        // texels to the side and at most 57 up, inside its 64 texel cell.
                        var top =
                            origin
                            + new SKPoint(
                                side * 26 + random.Range(-4f, 4f),
                                random.Range(34f, 56f) - MathF.Abs(side) * 14
                            );
                        var shade = random.Range(0.9f, 1.08f);
                        using var gradient = SKShader.CreateLinearGradient(
                            foot,
                            top,
                            [ToSkia(Color.FromHex(root) * shade), ToSkia(Color.FromHex(tip) * shade)],
                            SKShaderTileMode.Clamp
                        );
                        paint.Shader = gradient;
                        Fill(canvas, paint, Color.White, foot - new SKPoint(4, 0), top, foot + new SKPoint(4, 0));
                        // The flower below needs the plain paint colour, which a shader would
                        // override. It also detaches the gradient before the end of the iteration
                        // disposes it.
                        paint.Shader = null;
                        // Blades 1, 4 and 7 bear flowers, as far as the tuft has that many.
                        if (cell >= flowers.Length || blade % 3 != 1)
                            continue;
                        paint.Color = ToSkia(Color.FromHex(flowers[cell]));
                        canvas.DrawOval(top - new SKPoint(0, 3), new SKSize(4.5f, 5), paint);
                    }
                }
            }
        );

    static void Fill(SKCanvas canvas, SKPaint paint, Color color, params SKPoint[] corners)
    {
        using var builder = new SKPathBuilder();
        builder.AddPoly(corners);
        using var path = builder.Detach();
        paint.Color = ToSkia(color);
        canvas.DrawPath(path, paint);
    }

    /// <summary>Texture rows run bottom up, so y points up on this canvas.</summary>
    static Texture Paint(string name, int width, int height, Action<SKCanvas, SKPaint> draw)
    {
        using var bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint();
        // Starts from full transparency, which remains as the gaps between the grass blades.
        canvas.Clear();
        draw(canvas, paint);
        return new Texture(name, width, height, bitmap.GetPixelSpan()) { Mipmaps = false };
    }

    /// <summary>
    /// Drops the alpha, so whatever is drawn with the result is opaque.
    /// </summary>
    static SKColor ToSkia(Color color) => (Color32)color is var (r, g, b, _) ? new SKColor(r, g, b) : default;
}
