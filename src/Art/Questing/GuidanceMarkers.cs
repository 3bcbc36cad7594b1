/*
 * Draws the guidance that leads a player to a quest's target, in the play scene and on the map.
 * View builds the play scene's marker and ground path and returns the component that controls
 * both; MapMarker is registered as a template for the map. Both use Arrow, which makes a flat mesh
 * turned once to face a given camera angle, and Overlay, whose material skips the depth test.
 */
using System.Numerics;
using Emberhold.Art.WorldMap;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Scene.Play;
using Emberhold.Client.Ui.Questing;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Questing;

/// <summary>The arrows of quest guidance, which ignore depth so that no tree or roof hides them, and the path on the ground.</summary>
static class GuidanceMarkers
{
    const float PathWidth = 0.13f;
    /// <summary>
    /// Used for both the marker's scale and its published size, so the two change together.
    /// </summary>
    const float MapMarkerScale = 3.4f;

    /// <summary>Size of the arrow over a place of the map with its outline, and the heights between which its tip moves.</summary>
    public static readonly (Vector2 Size, float LowestTip, float HighestTip) MapMarkerReach = (
        new Vector2(0.88f, 0.85f) * MapMarkerScale,
        1.6f,
        2.6f
    );

    /// <summary>
    /// Taken from the camera controller's own defaults, so that the flat arrow is seen face on at
    /// the default view.
    /// </summary>
    public static readonly Vector3 PlayCameraAngles = new(
        CameraSystemController.DefaultPitch,
        CameraSystemController.Yaw,
        0
    );

    public static void Register(AssetLibrary assets)
    {
        assets.AddTemplate(UiAssistHighlighter.HighlightTemplatePath, QuestWidgets.Highlight);
        assets.AddTemplate(MapAssistMarker.MarkerTemplatePath, MapMarker);
        TutorialMarkers.Register(assets);
    }

    /// <summary>
    /// The marker and the path are separate children that both start inactive, so each can be shown
    /// without the other.
    /// </summary>
    public static QuestAssistView View(SceneObject scene, Camera camera)
    {
        var root = new SceneObject("quest guidance", scene);
        var marker = new SceneObject("marker", root) { Active = false };
        var arrow = Arrow(marker, PlayCameraAngles, Palette.Amber);
        var path = new SceneObject("path", root) { Active = false, Layer = Layers.Effects };
        return root.AddComponent(
            new QuestAssistView
            {
                TargetMarker = marker.AddComponent(new ArrowMarkerView { Duration = 0.7f, Sight = (arrow, camera) }),
                GlowingPath = path.AddComponent(
                    new LineRenderer
                    {
                        Material = new Material("guide_line")
                        {
                            Color = Palette.Amber.WithAlpha(0.85f),
                            Blend = Blend.Transparent,
                            VisibleSides = Sides.Both,
                        },
                        StartWidth = PathWidth,
                        EndWidth = PathWidth,
                    }
                ),
            }
        );
    }

    /// <summary>A flat outlined arrow, 0.8 m tall, with its tip on the parent's origin.</summary>
    /// <param name="angles">The rotation of the scene's camera, which the arrow faces.</param>
    public static MeshRenderer Arrow(SceneObject parent, Vector3 angles, Color color)
    {
        // The builder's colour applies to the shapes added after it. The wider dark arrow goes in
        // first and the coloured one second; both lie at z = 0 without a depth test, so this order
        // alone makes the dark one an outline. The material is white to leave these colours as
        // they are.
        var builder = new MeshBuilder { Color = Widgets.Sunken };
        Draw(border: 0.05f);
        builder.Color = color;
        Draw(border: 0);
        var arrow = new SceneObject("arrow", parent) { Layer = Layers.Effects };
        arrow.Transform.LocalAngles = angles;
        return arrow.AddComponent(
            new MeshRenderer(builder.Build("guidance arrow"), Overlay(Color.White))
            {
                CastsShadow = false,
                ReceivesShadow = false,
            }
        );

        void Draw(float border)
        {
            // For a border of 0.05 this gives a half width of 0.44 and a top of 0.85, the source
            // of the 0.88 and 0.85 in MapMarkerReach. Change the shape and that size has to
            // follow.
            var (head, neck, shaft, top) = (0.34f + 2 * border, 0.42f + border, 0.14f + border, 0.8f + border);
            // The slanted sides need more than the plain border to look equally thick. With a half
            // width of 0.34 over a height of 0.42, the tip must drop by about 1.6 borders, here
            // 0.08, and the corners move out by about 2.
            builder.Triangle(new(0, -1.6f * border, 0), new(-head, neck, 0), new(head, neck, 0));
            builder.Quad(new(-shaft, neck, 0), new(-shaft, top, 0), new(shaft, top, 0), new(shaft, neck, 0));
        }
    }

    public static Material Overlay(Color color) =>
        new("unlit", "guidance")
        {
            Color = color,
            Blend = Blend.Transparent,
            VisibleSides = Sides.Both,
            TestsDepth = false,
        };

    static SceneObject MapMarker()
    {
        var root = new SceneObject("guidance marker");
        // The bobbing part is a child, so the root can stay at the landmark while the arrow moves
        // above it.
        var bob = new SceneObject("bob", root);
        bob.Transform.LocalScale = new Vector3(MapMarkerScale);
        bob.AddComponent(new ArrowMarkerView { Duration = 0.7f })
            .SetStartEndPosition(MapMarkerReach.LowestTip, MapMarkerReach.HighestTip);
        // Only the pitch of the map's camera is needed to face it. The trigger sphere reaches from
        // -0.1 to 0.9 along the arrow, which covers the outline from -0.08 to 0.85.
        var arrow = Arrow(bob, new Vector3(MapScene.CameraPitch, 0, 0), Palette.Amber);
        // Clicks go on to the landmark below.
        arrow.Object.AddComponent(
            new SphereCollider
            {
                Radius = 0.5f,
                Center = Vector3.UnitY * 0.4f,
                IsTrigger = true,
            }
        );
        return root;
    }
}
