using System.Numerics;
using Emberhold.Platform.Drawing;

namespace Emberhold.Platform.Interface;

/// <summary>Draws a text field's caret and selection over its label.</summary>
sealed class TextCaret : Graphic
{
    const double BlinkTime = 0.5;

    readonly Label label;
    int caret = -1;
    Range selection;
    double shownAt;
    bool isVisible = true;

    public TextCaret(Label label)
    {
        this.label = label;
        IsPointerTarget = false;
        Color = Palette.Amber;
    }

    /// <param name="caret">Negative to hide the caret.</param>
    public void Show(int caret, Range selection)
    {
        (this.caret, this.selection, isVisible) = (caret, selection, true);
        shownAt = double.NaN;
        MarkChanged();
    }

    public void Blink(double now)
    {
        if (double.IsNaN(shownAt))
            shownAt = now;
        var visible = (now - shownAt) % (2 * BlinkTime) < BlinkTime;
        if (visible == isVisible)
            return;
        isVisible = visible;
        MarkChanged();
    }

    protected override void Paint(WidgetPainter painter)
    {
        if (caret < 0)
            return;
        var (layout, corner, size) = (label.Layout, label.Corner, label.FontSize);
        var (below, above) = (new Vector2(0, -0.25f * size), new Vector2(0, 0.95f * size));
        if (selection.End.Value > selection.Start.Value)
        {
            var from = corner + layout.CaretAt(selection.Start.Value);
            var to = corner + layout.CaretAt(selection.End.Value);
            painter.Fill(Vector2.Min(from, to) + below, Vector2.Max(from, to) + above, Color.WithAlpha(0.35f));
        }
        if (!isVisible)
            return;
        var foot = corner + layout.CaretAt(caret);
        painter.Fill(foot + below - new Vector2(1, 0), foot + above + new Vector2(1, 0), Color);
    }
}
