/*
 * Makes the markers that point out things in the location, in two separate ways. Rings are built
 * directly in the scene and returned as controllers. The hovering widgets are registered as asset
 * templates by Register, and Pools creates object pools that refer to those templates by the same
 * path. Their roots start inactive, so nothing shows until something switches them on.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Markers;
using Emberhold.Client.Scene.Targets;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Play;

/// <summary>Target rings, and the pooled widgets that hover over scene objects.</summary>
static class PlayMarkers
{
    /// <summary>
    /// Register and Pools both join this prefix to a controller's key. A new widget needs its key
    /// in both, or its pool will point to a path without a template.
    /// </summary>
    const string Folder = "Ui/Markers/";

    static readonly Sprite Exclamation = Shapes.Icon(
        "exclamation",
        "M10 4H14L13.200 14.500H10.800ZM10.200 16.500H13.800V20H10.200Z"
    );
    static readonly Sprite OpenLock = Shapes.Icon(
        "open lock",
        "M5 11H19V21H5ZM8 11V7A4.500 4.500 0 0 1 16.800 5.800L14.800 6.400A2.400 2.400 0 0 0 10.100 7V11Z"
    );

    public static void Register(AssetLibrary assets)
    {
        assets.AddTemplate(Folder + LootChestProgressBarController.PoolKey, ProgressBar);
        assets.AddTemplate(
            Folder + NotifyMarkerController.RadioKey,
            static () => Attention(Exclamation, Palette.Amber)
        );
        assets.AddTemplate(
            Folder + NotifyMarkerController.ChestHackedKey,
            static () => Attention(OpenLock, Palette.Bone)
        );
    }

    /// <summary>Creates their pools, which keep the widgets on the given canvas.</summary>
    public static IEnumerable<ObjectPoolController> Pools(Canvas canvas) =>
        from key in (string[])
            [
                LootChestProgressBarController.PoolKey,
                NotifyMarkerController.RadioKey,
                NotifyMarkerController.ChestHackedKey,
            ]
        select new ObjectPoolController(key, Folder + key) { Parent = canvas.Object };

    /// <summary>A slowly turning ring of four arcs with a radius of one metre.</summary>
    /// <param name="size">Relative to the target's radius.</param>
    /// <param name="width">Relative to the ring's radius.</param>
    public static TargetController Ring(
        SceneObject parent,
        string name,
        Color color,
        float size = 1,
        float width = 0.12f
    )
    {
        // Each level has one task: the holder carries the controller, the root is what it can
        // switch on and off, the ring is lifted, scaled and turned, and the mesh only draws.
        // Hiding the root leaves the controller's own object active.
        var holder = new SceneObject(name, parent);
        var root = new SceneObject("root", holder) { Active = false };
        var ring = new SceneObject("ring", root);
        // Keeps the flat ring out of the plane of the ground at the holder's height, where the two
        // surfaces would flicker.
        ring.Transform.LocalPosition = new Vector3(0, 0.12f, 0);
        var material = new Material("unlit", name)
        {
            Color = Color.White.WithAlpha(0.9f),
            Blend = Blend.Transparent,
            VisibleSides = Sides.Both,
        };
        // The mesh and its material are white; the ring's colour goes to the controller instead.
        // The inner radius is 1 - width, so a width of 0.17 leaves a hole of 0.83.
        new SceneObject("mesh", ring) { Layer = Layers.Effects }.AddComponent(
            new MeshRenderer(RingMesh(1 - width), material) { CastsShadow = false, ReceivesShadow = false }
        );
        // Scales the band along with the radius: size 1.8 and width 0.17 give an outer radius of
        // 1.8 and an inner one of about 1.49. The ring's own lift of 0.12 is not affected.
        ring.Transform.LocalScale *= size;
        ring.AddComponent(Spinner.Turntable());
        return holder.AddComponent(new TargetController { Root = root, Color = color });
    }

    /// <summary>
    /// Arcs start at 0, 90, 180 and 270 degrees and cover 72 each, which leaves gaps of 18. At 12
    /// degrees a step that is six quads per arc, 24 in total. The step has to divide 72 evenly, or
    /// the last quad would reach into the gap.
    /// </summary>
    static Mesh RingMesh(float inner)
    {
        const float Step = 12;
        var builder = new MeshBuilder { Color = Color.White };
        for (var arc = 0; arc < 360; arc += 90)
        for (var angle = (float)arc; angle < arc + 72; angle += Step)
        {
            var (from, to) = (Angles.Direction(angle), Angles.Direction(angle + Step));
            builder.Quad(from * inner, from, to, to * inner);
        }
        return builder.Build("target ring");
    }

    static SceneObject ProgressBar()
    {
        var (marker, root) = Hovering("progress bar", new Vector2(128, 18));
        root.Paint(Shapes.Panel(8), Widgets.Sunken.WithAlpha(0.85f));
        // The inset of 3 goes with the panels' 8 and 5, so that the corners of the fill run
        // parallel to those of the frame.
        var fill = root.AddArea("fill", 3);
        var image = new Image
        {
            Sprite = Shapes.Panel(5),
            Color = Palette.Amber,
            FillMethod = FillMethod.FromLeft,
            FillAmount = 0,
            IsPointerTarget = false,
        };
        // The initializer runs first, so FollowUi is on the marker before the controller that
        // refers to it is added.
        marker.AddComponent(
            new LootChestProgressBarController
            {
                Root = root,
                ProgressBarImage = fill.AddComponent(image),
                FollowUi = marker.AddComponent<FollowUi>(),
            }
        );
        return marker;
    }

    static SceneObject Attention(Sprite icon, Color color)
    {
        var (marker, root) = Hovering("attention", new Vector2(48));
        var disc = root.AddArea("disc");
        var image = disc.Paint(Shapes.Disc, color);
        var glyph = disc.AddArea("icon", 8);
        glyph.Paint(icon, Widgets.Sunken);
        // The label is wider than the 48-unit root, so its text can extend past the disc on both
        // sides.
        var label = root.AddText(TextStyle.Message with { Size = 24 });
        label.Rect.Size = new Vector2(200, 32);
        marker.AddComponent(
            new NotifyMarkerController
            {
                Root = root,
                ImageAttention = image,
                TextLabel = label,
                FollowUi = marker.AddComponent<FollowUi>(),
            }
        );
        return marker;
    }

    /// <summary>
    /// The components go on the marker, which stays active, and the visible parts under the root,
    /// which starts hidden. Putting a controller on the root would switch it off together with the
    /// picture.
    /// </summary>
    static (SceneObject Marker, SceneObject Root) Hovering(string name, Vector2 size)
    {
        var marker = SceneObject.Rectangle(name);
        var root = SceneObject.Rectangle("root", marker);
        root.Rect.Size = size;
        root.Active = false;
        return (marker, root);
    }
}
