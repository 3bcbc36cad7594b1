/*
 * Builds the tooltip's object tree and connects it to the controller and manager that run it.
 * Build returns the canvas without a parent, so the caller has to place it in a scene. The box
 * starts hidden.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Tooltips;

/// <summary>The tooltip box, on a canvas of its own above the scene's dialogs.</summary>
static class TooltipLayout
{
    const int Order = 60;

    public static SceneObject Build()
    {
        var canvas = SceneObject.Rectangle("tooltips");
        canvas.AddComponent(new Canvas { Kind = CanvasKind.Overlay, Order = Order });
        var box = SceneObject.Rectangle("box", canvas).AsColumn(8, padding: 18).Hidden();
        box.Rect.Pin(new Vector2(0.5f, 0), default, Vector2.Zero);
        box.Paint(
            Shapes.Card(8, Color.FromHex("#12151A"), Palette.Stone.WithAlpha(0.6f), shadow: 20, darkness: 0.6f),
            Color.White
        );
        // The initialiser runs in written order, and that is the order of the rows in the column:
        // caption, text, divider, additional text. Moving a property moves its row.
        var tooltip = new TooltipController
        {
            Root = box,
            Fitter = box.AddComponent<ContentFitter>(),
            Width = 336,
            CaptionLabel = box.AddText(new TextStyle(24, Palette.Amber, IsHeading: true, Wraps: true)),
            TextLabel = box.AddText(TextStyle.Paragraph),
            Separator = box.AddDivider(),
            AdditionalTextLabel = box.AddText(TextStyle.Paragraph with { Color = Palette.Bone }),
        };
        // The inner call runs first, so the controller is already on the canvas when the manager
        // receives it.
        canvas.AddComponent(new TooltipManager { TooltipController = canvas.AddComponent(tooltip) });
        return canvas;
    }
}
