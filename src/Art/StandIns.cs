/*
 * Registers factories for a placeholder mesh, material, sprite and template with an asset library.
 * The template combines the first two into an object, while the sprite draws its own flat version
 * of the crate.
 */
using System.Numerics;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using SkiaSharp;

namespace Emberhold.Art;

/// <summary>Placeholders for missing assets: a conspicuous amber crate with a dark cross.</summary>
static class StandIns
{
    public static void Register(AssetLibrary assets)
    {
        assets.AddPlaceholder(Crate);
        assets.AddPlaceholder(static () => new Material("lit", "missing") { Color = Palette.Amber, Glow = 0.4f });
        assets.AddPlaceholder(Cross);
        assets.AddPlaceholder(() =>
            new Template(
                "missing",
                () =>
                {
                    // The mesh and material are looked up when the template builds its object, not
                    // while registering, so they come from the same library as the factories
                    // above.
                    var crate = new SceneObject("missing");
                    crate.AddComponent(new MeshRenderer(assets.Placeholder<Mesh>(), assets.Placeholder<Material>()));
                    return crate;
                }
            )
        );
    }

    static Mesh Crate()
    {
        var crate = new MeshBuilder();
        // The centre is half a metre up, so the unit cube stands on the ground.
        crate.Box(new Vector3(0, 0.5f, 0), Vector3.One);
        // Colours only the bars that follow: two crossed ones on each of the four sides. The outer
        // placement turns about the cube's centre, the inner one moves out to the face, where a
        // bar 0.04 thick sticks out by 0.02.
        crate.Color = Palette.Slate;
        foreach (var yaw in (ReadOnlySpan<float>)[0, 90, 180, 270])
        foreach (var lean in (ReadOnlySpan<float>)[45, -45])
            using (crate.At(new Vector3(0, 0.5f, 0), new Vector3(0, yaw, 0)))
            using (crate.At(new Vector3(0, 0, 0.5f), new Vector3(0, 0, lean)))
                crate.Box(default, new Vector3(0.12f, 1.2f, 0.04f));
        return crate.Build("missing");
    }

    static Sprite Cross() =>
        new(
            "missing",
            new Vector2(64),
            static canvas =>
            {
                using var paint = new SKPaint { Color = SKColor.Parse("#F2A33A"), IsAntialias = true };
                canvas.DrawRoundRect(4, 4, 56, 56, 8, 8, paint);
                paint.Color = SKColor.Parse("#2B3138");
                paint.StrokeWidth = 8;
                canvas.DrawLine(18, 18, 46, 46, paint);
                canvas.DrawLine(46, 18, 18, 46, paint);
            }
        );
}
