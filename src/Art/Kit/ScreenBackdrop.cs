using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using SkiaSharp;

namespace Emberhold.Art.Kit;

/// <summary>
/// The opaque background of full screens: the place that a screen belongs to, at dusk and out of focus. The pictures come from
/// <see cref="Stages.BackdropStages"/>.
/// </summary>
static class ScreenBackdrop
{
    const string Folder = "backdrops";

    static readonly Vector2 Size = new(640, 270);

    static readonly string[] Places =
    [
        "camp",
        "workshop",
        "kennel",
        "post",
        "woods",
        "ferry",
        "notices",
        "stalls",
        "tent",
        "fell",
        "vault",
    ];

    public static IEnumerable<string> Files => Places.Select(static place => $"{Folder}/{place}.jpg");

    public static void Register(AssetLibrary assets)
    {
        foreach (var place in Places)
            assets.Add($"Backdrops/{place}", () => Load(place));
    }

    /// <param name="place">Null for plain darkness.</param>
    public static void Add(SceneObject root, string? place)
    {
        root.AddComponent(new Image { Color = Color.FromHex("#0B0F14") });
        if (place is not null)
            AddPicture(root, place);
    }

    /// <summary>Adds a picture behind everything else on the screen.</summary>
    public static SceneObject AddPicture(SceneObject root, string place)
    {
        var picture = SceneObject.Rectangle("backdrop", root);
        picture.AddComponent(new Image { IsPointerTarget = false });
        picture.AddComponent(new CoverImage($"Backdrops/{place}"));
        picture.MoveToFirst();
        return picture;
    }

    static Texture Load(string place) => new Sprite(place, Size, canvas => Draw(canvas, place)).ToTexture((int)Size.Y);

    /// <summary>
    /// Decodes a third of the picture's pixels, because enlarging them again is the cheapest blur. Darkens it while it is small, most of
    /// all at the top, where titles stand on it.
    /// </summary>
    static void Draw(SKCanvas canvas, string place)
    {
        if (Content.ReadBytes($"{Folder}/{place}", ".jpg") is not { } file)
            return;
        using var codec = SKCodec.Create(SKData.CreateCopy(file));
        using var bitmap = SKBitmap.Decode(codec, codec.Info.WithSize(codec.GetScaledDimensions(0.375f)));
        using var shade = SKShader.CreateLinearGradient(
            default,
            new SKPoint(0, bitmap.Height),
            [SKColor.Parse("#B00B0F14"), SKColor.Parse("#600B0F14"), SKColor.Parse("#700B0F14")],
            [0, 0.25f, 1],
            SKShaderTileMode.Clamp
        );
        using var dark = new SKPaint { Shader = shade, IsDither = true };
        using (var small = new SKCanvas(bitmap))
            small.DrawPaint(dark);
        using var picture = SKImage.FromBitmap(bitmap);
        canvas.DrawImage(picture, new SKRect(0, 0, Size.X, Size.Y), new SKSamplingOptions(SKFilterMode.Linear));
    }
}
