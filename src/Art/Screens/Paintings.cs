using System.Numerics;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using SkiaSharp;

namespace Emberhold.Art.Screens;

/// <summary>Screenshots used as backgrounds; see <see cref="Stages.PaintingStages"/>.</summary>
static class Paintings
{
    const string Folder = "pictures";

    static readonly string[] Backgrounds = ["fire", "morning", "shaft"];

    /// <summary>The files that code uses directly; the static data names the others.</summary>
    public static IEnumerable<string> BackgroundFiles => Backgrounds.Select(static name => $"{Folder}/{name}.jpg");

    /// <summary>Only pictures that have a file become sprites, so the content check finds a missing one.</summary>
    public static void Register(AssetLibrary assets)
    {
        foreach (var name in Backgrounds)
            assets.Add($"Paintings/{name}", () => Load(name));
        foreach (var name in Content.List(Folder, ".jpg").Select(static path => Path.GetFileName(path)))
            assets.Add($"Places/{name}", () => LoadSmall(name));
    }

    /// <summary>Loads a full-screen image.</summary>
    static Texture Load(string name) =>
        Content.ReadBytes($"{Folder}/{name}", ".jpg") is { } file
            ? Texture.Decode(name, file)
            : new Texture(name, 1, 1, [0x27, 0x36, 0x4A, 0xFF]);

    /// <summary>Loads a thumbnail.</summary>
    static Sprite LoadSmall(string name)
    {
        var picture = SKImage.FromEncodedData(Content.ReadBytes($"{Folder}/{name}", ".jpg"));
        var sampling = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest);
        var size = new Vector2(480, 270);
        return new Sprite(name, size, canvas => canvas.DrawImage(picture, new SKRect(0, 0, size.X, size.Y), sampling));
    }
}
