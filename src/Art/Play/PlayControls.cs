/*
 * Builds the widgets for steering without a keyboard and hands each to the controller that drives
 * it. Dpad nests a knob in a base disc on an existing canvas, while Cursor makes an overlay canvas
 * of its own. Both return the controller for the HUD to keep.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Controls;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Play;

/// <summary>The on-screen stick and the virtual cursor.</summary>
static class PlayControls
{
    /// <summary>
    /// Far above the other canvas orders of the play scene, which end at 61, so the cursor is drawn
    /// over them.
    /// </summary>
    const int CursorOrder = 1000;

    static readonly Sprite Pointer = Shapes.Icon("pointer", "M2 1L20 12L12.200 13.600L8.400 21Z");

    public static DpadController Dpad(Canvas canvas)
    {
        var area = canvas.Object.AddArea("d-pad");
        var stick = Disc(area, "base", 240, Palette.Slate.WithAlpha(0.5f));
        var knob = Disc(stick, "knob", 96, Palette.Bone.WithAlpha(0.7f));
        var container = new DpadContainer
        {
            DpadView = stick,
            DpadTransform = stick.Rect,
            JoystickTransform = knob.Rect,
        };
        return area.AddComponent(new DpadController { DpadContainer = area.AddComponent(container) });
    }

    public static VirtualCursorController Cursor(SceneObject parent)
    {
        var canvas = SceneObject.Rectangle("virtual cursor", parent);
        canvas.AddComponent(new Canvas { Kind = CanvasKind.Overlay, Order = CursorOrder });
        // The pivot sits on the arrow's tip: the path starts at (2, 1), and on a 24-unit icon 2/24
        // is 0.08 and 1 - 1/24 is 0.96.
        var cursor = SceneObject.Rectangle("cursor", canvas);
        (cursor.Rect.Pivot, cursor.Rect.Size) = (new Vector2(0.08f, 0.96f), new Vector2(40));
        cursor.Paint(Pointer, Palette.Amber);
        cursor.Active = false;
        return canvas.AddComponent(new VirtualCursorController { CursorImage = cursor });
    }

    static SceneObject Disc(SceneObject parent, string name, float size, Color color)
    {
        var disc = SceneObject.Rectangle(name, parent);
        disc.Rect.Size = new Vector2(size);
        disc.Paint(Shapes.Disc, color);
        return disc;
    }
}
