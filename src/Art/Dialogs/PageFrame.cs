using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Dialogs;

/// <summary>Grows with its text up to a maximum height, beyond which the text scrolls.</summary>
sealed class PageFrame(RectTransform text) : Component, ILayoutSize, ILateUpdate
{
    public const float Margin = 16;

    const float MaxHeight = 400;

    float height;

    public void LateUpdate()
    {
        var wanted = Math.Min(text.Size.Y + 2 * Margin, MaxHeight);
        if (wanted == height)
            return;
        height = wanted;
        World.Interface.MarkLayout(Object.Rect);
    }

    LayoutSize ILayoutSize.GetSize(Axis axis) =>
        axis == Axis.Vertical ? new LayoutSize(0, height, 0) : new LayoutSize(0);
}
