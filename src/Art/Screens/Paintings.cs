using System.Numerics;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using SkiaSharp;

namespace Emberhold.Art.Screens;

/// <summary>Screenshots used as backgrounds; see <see cref="Stages.PaintingStages"/>.</summary>
static class Paintings
{
    public static void Register(AssetLibrary assets)
    {
        foreach (var name in (ReadOnlySpan<string>)["fire", "morning"])
            assets.Add($"Paintings/{name}", () => Load(name));
        foreach (
            var name in (ReadOnlySpan<string>)
                [
                    "clearing",
                    "land",
                    "map",
                    "birch_hollow",
                    "ferry_landing",
                    "black_mire",
                    "old_quarry",
                    "reaver_stockade",
                    "stranded_miller",
                    "horde",
                    "wolf_fell",
                    "seed_vault",
                    "lost_sledge",
                    "herbwife_tent",
                    "ending",
                ]
        )
            assets.Add($"Places/{name}", () => LoadSmall(name));
    }

    /// <summary>Loads a full-screen image.</summary>
    static Texture Load(string name) =>
        Content.ReadBytes($"pictures/{name}", ".jpg") is { } file
            ? Texture.Decode(name, file)
            : new Texture(name, 1, 1, [0x27, 0x36, 0x4A, 0xFF]);

    /// <summary>Loads a thumbnail.</summary>
    static Sprite LoadSmall(string name)
    {
        var picture = SKImage.FromEncodedData(Content.ReadBytes($"pictures/{name}", ".jpg"));
        var sampling = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        var size = new Vector2(480, 270);
        return new Sprite(name, size, canvas => canvas.DrawImage(picture, new SKRect(0, 0, size.X, size.Y), sampling));
    }
}
