using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Play;
using Emberhold.Client.Ui.Hud.Minimap;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using static Emberhold.Art.Kit.KitColors;

namespace Emberhold.Art.Hud;

/// <summary>The minimap's camera rig and its round frame on the HUD.</summary>
static class HudMinimap
{
    public const float Size = 216;

    const float CameraHeight = 20;

    public static MiniMapRenderer Renderer(SceneObject parent)
    {
        var stand = new SceneObject("minimap camera stand", parent);
        var eye = new SceneObject("minimap camera", stand);
        eye.Transform.SetLocalPose(
            new Vector3(0, CameraHeight, 0),
            Angles.ToRotation(90, CameraSystemController.Yaw, 0)
        );
        var camera = new Camera
        {
            Enabled = false,
            Order = -1,
            IsOrthographic = true,
            Mask = Layers.Mask(Layers.MiniMapObjects),
            Backdrop = Backdrop.Color,
            Background = Color.FromHex("#14181D"),
            ShowsShadows = false,
            // A light of its own also turns the fog off.
            Light = new StudioLight(),
            Far = 2 * CameraHeight,
        };
        return stand.AddComponent(
            new MiniMapRenderer
            {
                Camera = eye.AddComponent(camera),
                CameraStand = stand.Transform,
                // Neutral, because it serves woods and cellars alike.
                GameZoneColor = Color.FromHex("#2E343B"),
                ExitZoneInnerColor = Palette.Stone.WithAlpha(0.6f),
                ExitZoneOuterColor = Palette.Stone.WithAlpha(0),
            }
        );
    }

    /// <summary>Returns the image that shows the map; its grandparent is the whole widget.</summary>
    public static Image Radar(SceneObject frame)
    {
        var window = frame.AddArea("window", 2);
        window.AddComponent(new Clip { CornerRadius = Size / 2 - 2 });
        var radar = window.AddArea("radar").Paint(null, Color.White.WithAlpha(0.92f));
        frame.AddRing(Size, 5, Palette.Slate);
        frame.AddRing(Size, 1.5f, Edge);
        return radar;
    }
}
