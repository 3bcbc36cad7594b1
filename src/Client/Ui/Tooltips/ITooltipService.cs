using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Client.Ui.Tooltips;

/// <summary>A tooltip request. Its texts are shown as they are, without translation.</summary>
/// <param name="Position">The anchor, in the UI's world space.</param>
/// <param name="Offset">From the anchor to the middle of the tooltip's bottom edge, in UI units.</param>
public sealed record TooltipParams(string Caption, string Text, Vector3 Position, Vector3 Offset)
{
    /// <summary>A block below the text, such as a weapon's stats.</summary>
    public string AdditionalText { get; init; } = "";

    public Color? CaptionColor { get; init; }

    public Color? TextColor { get; init; }

    public bool ShowSeparator { get; init; }

    /// <summary>Appends this item's maximum durability to the text.</summary>
    public string? StackId { get; init; }
}

/// <summary>Shows one tooltip at a time, after a short delay.</summary>
public interface ITooltipService
{
    /// <param name="caption">A localisation term, like <paramref name="text"/>.</param>
    void ShowTooltip(
        string caption,
        string text,
        Vector3 position,
        Vector3 offset,
        float showDelay = TooltipManager.ShowDelay,
        Color? captionColor = null,
        Color? textColor = null,
        string? stackIdForDurability = null
    );

    void ShowTooltip(TooltipParams param);

    /// <summary>Describes a kind of item, without weapon stats.</summary>
    void ShowTooltip(string stackId, Vector3 position, Vector3 offset);

    /// <summary>Describes a stack, with its current durability and weapon stats.</summary>
    void ShowTooltip(IInventoryStack stack, Vector3 position, Vector3 offset);

    /// <summary>Describes a new item of this kind, with weapon stats.</summary>
    void ShowItemTooltip(string itemId, Vector3 position, Vector3 offset);

    /// <summary>Also cancels a request that is still waiting.</summary>
    void HideTooltip();
}
