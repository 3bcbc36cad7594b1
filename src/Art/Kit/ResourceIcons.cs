using System.Numerics;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Interface;
using SkiaSharp;

namespace Emberhold.Art.Kit;

/// <summary>Coloured icons of resources that have no model, under "Icons/Resources/".</summary>
static class ResourceIcons
{
    const int Size = 96;

    public static void Register(AssetLibrary assets)
    {
        Add("energy", ("#7FC4D8", "M14 1.5L4.5 13.5H11L9.5 22.5L19.5 10H13Z"), ("#BFE6F0", "M14 1.5L4.5 13.5H11Z"));
        Add(
            "research_points",
            ("#8C4A2F", "M1.5 6H22.5V20.5H1.5Z"),
            ("#E6DFCF", "M3 4.5C6 3.5 9.5 4 12 5.5V19.5C9.5 18 6 17.7 3 18.5Z"),
            ("#C9C0AA", "M21 4.5V18.5C18 17.7 14.5 18 12 19.5V5.5C14.5 4 18 3.5 21 4.5Z"),
            ("#F2A33A", "M16 4.1L18.5 4V12L17.25 10.6L16 12Z")
        );
        Add(
            "points",
            ("#D9832B", "M12 1.5L15 9L22.5 12L15 15L12 22.5L9 15L1.5 12L9 9Z"),
            ("#F7C070", "M12 1.5V12H22.5L15 15L12 12V22.5L9 15L12 12H1.5L9 9Z")
        );

        void Add(string name, params (string Color, string Outline)[] layers) =>
            assets.Add($"Icons/Resources/{name}", () => Draw(name, layers));
    }

    static Sprite Draw(string name, (string Color, string Outline)[] layers) =>
        new(
            name,
            new Vector2(Size),
            canvas =>
            {
                canvas.Translate(12, 12);
                canvas.Scale(3);
                foreach (var (color, outline) in layers)
                {
                    using var path = SKPath.ParseSvgPathData(outline);
                    using var paint = new SKPaint { Color = SKColor.Parse(color), IsAntialias = true };
                    canvas.DrawPath(path, paint);
                }
            }
        );
}
