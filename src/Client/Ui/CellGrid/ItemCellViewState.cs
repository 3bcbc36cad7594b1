/*
 * Describes the contents of one item cell as an immutable value. The visible channels say which
 * parts appear, and the remaining fields hold their values, tones and styles. Highlights carry two
 * independent groups of flags, fills and interactions, in one field.
 */
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.CellGrid;

[Flags]
public enum CellVisibleChannels
{
    None = 0,
    Icon = 1,
    Count = 2,
    Durability = 4,
    Progress = 8,
    Rarity = 16,
    TypeHint = 32,
    TopLabel = 64,
    Lock = 128,
    StatusBadge = 256,
    AttentionBadge = 512,
}

/// <summary>Sources set the fill flags; the grid's owner sets the interaction flags on a slot.</summary>
[Flags]
public enum CellHighlightFlags
{
    None = 0,
    SubtleFill = 1,
    StrongFill = 2,
    Selected = 4,
    DropCompatible = 8,
    Rejected = 16,
    /// <summary>
    /// Fills is 3 and Interactions is 28; they share no bit, so one group can be masked or replaced
    /// without touching the other.
    /// </summary>
    Fills = SubtleFill | StrongFill,
    Interactions = Selected | DropCompatible | Rejected,
}

public enum CellCountFormat
{
    Plain,
    Multiplier,
}

public enum CellVisualTone
{
    Normal,
    Muted,
}

public enum CellTopLabelStyle
{
    Normal,
    Emphasized,
}

public enum CellStatusBadge
{
    None,
    Check,
}

public readonly record struct CellRarityPresentation(Sprite? Sprite, Color Color);

/// <summary>Everything that one cell shows. The default value is a blank cell.</summary>
public readonly record struct ItemCellViewState(
    CellVisibleChannels Visible,
    Sprite? Icon,
    int Count,
    CellCountFormat CountFormat,
    float Durability01,
    int ProgressCurrent,
    int ProgressTarget,
    CellVisualTone ContentTone,
    CellVisualTone HintTone,
    CellVisualTone TopLabelTone,
    CellTopLabelStyle TopLabelStyle,
    CellHighlightFlags Highlights,
    CellStatusBadge StatusBadge,
    CellRarityPresentation Rarity,
    Sprite? TypeHint,
    string? TopLabel
)
{
    /// <summary>
    /// For a combined argument one match is enough: with Visible = Count (2), asking for Icon |
    /// Count (3) gives true. None gives false.
    /// </summary>
    public bool Shows(CellVisibleChannels channel) => (Visible & channel) != 0;
}
