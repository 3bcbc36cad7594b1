/*
 * Holds the shared look of cells and turns a cell's state into colours and frames. ItemCellView
 * asks it for a colour by tone or durability and for a frame by highlight flags, then does the
 * painting itself. The properties are set only at creation, so one theme can serve several views.
 */
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.CellGrid;

/// <summary>The sprites and colours that cells share.</summary>
public sealed class ItemCellTheme
{
    public Sprite? BackgroundSprite { get; init; }
    public Color BackgroundColor { get; init; } = new(0, 0, 0, 130 / 255f);
    public Sprite? FillSprite { get; init; }
    /// <summary>
    /// The same green as StrongFillColor, at an alpha of about 0.31.
    /// </summary>
    public Color SubtleFillColor { get; init; } = Color.FromHex("#5BD99B").WithAlpha(80 / 255f);
    public Color StrongFillColor { get; init; } = Color.FromHex("#5BD99B");
    public Sprite? SelectedSprite { get; init; }
    public Sprite? DropCompatibleSprite { get; init; }
    public Color InteractionColor { get; init; } = Color.White;
    /// <summary>
    /// A rejected cell uses the sprite of a compatible one, so this colour is what tells them
    /// apart.
    /// </summary>
    public Color RejectedColor { get; init; } = new(0.82f, 0.21f, 0.13f);
    public Color NormalContentColor { get; init; } = Color.White;
    public Color MutedContentColor { get; init; } = Color.White.WithAlpha(150 / 255f);
    public Color NormalHintColor { get; init; } = Color.White.WithAlpha(0.35f);
    public Color MutedHintColor { get; init; } = Color.White.WithAlpha(100 / 255f);
    public Sprite? StatusIcon { get; init; }
    public Color StatusBadgeColor { get; init; } = Color.White;
    public Color LockColor { get; init; } = Color.FromHex("#D59B00");
    public Color DurabilityHighColor { get; init; } = UiColors.Neutral;
    public Color DurabilityMediumColor { get; init; } = UiColors.Neutral;
    public Color DurabilityLowColor { get; init; } = UiColors.Warning;

    public Color GetContentColor(CellVisualTone tone) =>
        tone == CellVisualTone.Muted ? MutedContentColor : NormalContentColor;

    public Color GetHintColor(CellVisualTone tone) => tone == CellVisualTone.Muted ? MutedHintColor : NormalHintColor;

    /// <summary>
    /// The arms are tested from the top: 0.7 gives high, 0.5 medium and 0.2 low. With the default
    /// colours high and medium look alike, so only a value below one third stands out.
    /// </summary>
    public Color GetDurabilityColor(float fraction) =>
        fraction switch
        {
            >= 2 / 3f => DurabilityHighColor,
            >= 1 / 3f => DurabilityMediumColor,
            _ => DurabilityLowColor,
        };

    /// <summary>Returns the frame of the most urgent interaction flag; null if none is set.</summary>
    public (Sprite? Sprite, Color Color)? GetHighlight(CellHighlightFlags flags) =>
        (flags & CellHighlightFlags.Rejected) != 0 ? (DropCompatibleSprite, RejectedColor)
        : (flags & CellHighlightFlags.Selected) != 0 ? (SelectedSprite, InteractionColor)
        : (flags & CellHighlightFlags.DropCompatible) != 0 ? (DropCompatibleSprite, InteractionColor)
        : null;
}
