using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Questing;
using Emberhold.Client.Scene.Targets;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Questing;

/// <summary>Templates of the flag-driven tutorial: its sensor, its two labels and the arrow on the ground.</summary>
static class TutorialMarkers
{
    const float SensorRadius = 14;

    public static void Register(AssetLibrary assets)
    {
        assets.AddTemplate(TutorialExtensionBase.SensorTemplatePath, Sensor);
        assets.AddTemplate(TutorialTargetController.TemplatePath, Target);
        assets.AddTemplate(TutorialExitController.TemplatePath, Pointer);
        assets.AddTemplate(TutorialExitLabelTargetController.TemplatePath, ExitLabel);
    }

    static SceneObject Sensor()
    {
        var host = new SceneObject("tutorial sensor");
        var trigger = host.AddComponent(new CapsuleCollider { IsTrigger = true, Radius = SensorRadius });
        host.AddComponent(
            new MarckController { Container = host.AddComponent(new TargetCheckerContainer { Collider = trigger }) }
        );
        return host;
    }

    static SceneObject Target()
    {
        var (host, root) = Marker("tutorial target");
        var facing = new SceneObject("facing", root);
        facing.Transform.LocalAngles = GuidanceMarkers.PlayCameraAngles;
        var view = new SceneObject("view", facing);
        // In front of the target, which would otherwise cover the text.
        view.Transform.LocalPosition = new Vector3(0, 0, -2);
        var arrow = GuidanceMarkers.Arrow(view, Vector3.Zero, Color.White);
        arrow.Object.AddComponent(
            new LineAnimation
            {
                InLocal = true,
                To = new Vector3(0, 0.2f, 0),
                Duration = 0.6f,
                Loop = true,
                PinPong = true,
                AutoPlay = true,
            }
        );
        var label = Text(view, 40);
        label.Object.Transform.LocalPosition = new Vector3(0, 130, 0);
        host.AddComponent(
            new TutorialTargetController
            {
                Root = root,
                RootView = view.Transform,
                Label = label,
                Text = label.Object.AddComponent<TermText>(),
                ArrowRenderer = arrow,
            }
        );
        return host;
    }

    static SceneObject Pointer()
    {
        var (host, root) = Marker("tutorial pointer");
        var pivot = new SceneObject("pivot", root);
        GuidanceMarkers.Arrow(pivot, new Vector3(-90, 0, 0), Palette.Amber).Transform.LocalPosition = new Vector3(
            0,
            0.1f,
            1.9f
        );
        host.AddComponent(new TutorialExitController { Root = root, ArrowTransform = pivot.Transform });
        return host;
    }

    static SceneObject ExitLabel()
    {
        var (host, root) = Marker("tutorial exit");
        var ground = new SceneObject("ground", root);
        (ground.Transform.LocalPosition, ground.Transform.LocalAngles) = (
            new Vector3(0, 0.8f, 0),
            new Vector3(90, 0, 0)
        );
        var turned = new SceneObject("turned", ground);
        var label = Text(turned, 90);
        host.AddComponent(
            new TutorialExitLabelTargetController
            {
                Root = root,
                RootTransform = turned.Transform,
                Text = label.Object.AddComponent<TermText>(),
                TextAnimation = turned.AddComponent(
                    new ScaleAnimation
                    {
                        From = new Vector3(0.5f),
                        To = Vector3.One,
                        Duration = 0.3f,
                    }
                ),
            }
        );
        return host;
    }

    static (SceneObject Host, SceneObject Root) Marker(string name)
    {
        var host = new SceneObject(name);
        return (host, new SceneObject("root", host) { Active = false });
    }

    /// <param name="size">Font size in centimetres.</param>
    static CustomText Text(SceneObject parent, float size)
    {
        var canvas = SceneObject.Rectangle("canvas", parent);
        canvas.AddComponent(new Canvas { Kind = CanvasKind.World });
        canvas.Transform.LocalScale = new Vector3(0.01f);
        return canvas.AddPinned("text", Anchors.Center, 0, 0, 800, size * 1.5f).Write(TextStyle.Hud(size).Outlined);
    }
}
