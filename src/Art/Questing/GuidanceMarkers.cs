using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Scene.Following;
using Emberhold.Client.Scene.Questing;
using Emberhold.Client.Ui.Questing;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Questing;

/// <summary>The arrows and the path of quest guidance. They ignore depth, so that no tree or roof hides them.</summary>
static class GuidanceMarkers
{
    public static void Register(AssetLibrary assets)
    {
        assets.AddTemplate(UiAssistHighlighter.HighlightTemplatePath, QuestWidgets.Highlight);
        assets.AddTemplate(MapAssistMarker.MarkerTemplatePath, MapMarker);
    }

    public static QuestAssistView View(SceneObject scene)
    {
        var root = new SceneObject("quest guidance", scene);
        var marker = new SceneObject("marker", root) { Active = false };
        Arrow(marker, Color.White);
        var path = new SceneObject("path", root) { Active = false, Layer = Layers.Effects };
        return root.AddComponent(
            new QuestAssistView
            {
                TargetMarker = marker.AddComponent(new ArrowMarkerView { Duration = 0.7f }),
                GlowingPath = path.AddComponent(
                    new LineRenderer
                    {
                        Material = Overlay(Palette.Amber.WithAlpha(0.7f), Sides.Both),
                        StartWidth = 0.05f,
                        EndWidth = 0.12f,
                    }
                ),
            }
        );
    }

    /// <summary>A turning amber pyramid, 0.7 m tall, with its tip on the parent's origin.</summary>
    public static MeshRenderer Arrow(SceneObject parent, Color tint)
    {
        const float Height = 0.7f;
        var builder = new MeshBuilder();
        var top = new Vector3(0, Height + 0.12f, 0);
        for (var side = 0; side < 4; side++)
        {
            var (from, to) = (Corner(side), Corner(side + 1));
            builder.Color = side % 2 == 0 ? Palette.Amber : Color.FromHex("#C9751F");
            builder.Triangle(Vector3.Zero, to, from);
            builder.Color = Color.FromHex(side % 2 == 0 ? "#FFE0A0" : "#FFC870");
            builder.Triangle(top, from, to);
        }
        var arrow = new SceneObject("arrow", parent) { Layer = Layers.Effects };
        arrow.AddComponent(Spinner.Turntable());
        return arrow.AddComponent(
            new MeshRenderer(builder.Build("guidance arrow"), Overlay(tint, Sides.Front))
            {
                CastsShadow = false,
                ReceivesShadow = false,
            }
        );

        static Vector3 Corner(int index) => Angles.Direction(index * 90) * 0.3f + new Vector3(0, Height, 0);
    }

    public static Material Overlay(Color color, Sides sides) =>
        new("unlit", "guidance")
        {
            Color = color,
            Blend = Blend.Transparent,
            VisibleSides = sides,
            TestsDepth = false,
        };

    static SceneObject MapMarker()
    {
        var root = new SceneObject("guidance marker");
        var bob = new SceneObject("bob", root);
        bob.Transform.LocalScale = new Vector3(2.6f);
        bob.AddComponent(new ArrowMarkerView { Duration = 0.7f }).SetStartEndPosition(2.6f, 3.4f);
        Arrow(bob, Color.White);
        return root;
    }
}
