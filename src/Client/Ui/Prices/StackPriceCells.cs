using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Prices;

/// <summary>An item of a price: its icon, and the owned against the needed amount.</summary>
public class ActionStackPayItemController : ControllerBase
{
    public SceneObject Root { get; set; } = null!;

    public Image Image { get; set; } = null!;

    /// <summary>Must have markup enabled.</summary>
    public CustomText ProgressText { get; set; } = null!;

    public ItemTooltipTrigger? Tooltip { get; set; }

    /// <summary>Formats a counter such as 3/5, with the first number red while it falls short.</summary>
    public static string FormatProgress(int owned, int needed) =>
        $"<color={(owned < needed ? UiColors.WarningCode : "#FFFFFF")}>{owned}</color>/{needed}";

    /// <summary>Formats the goods handed over, in the warning colour if the bag does not hold the rest.</summary>
    public static string FormatProgress(int given, int inBag, int needed) =>
        given + inBag < needed ? FormatProgress(given, needed) : $"{given}/{needed}";

    /// <summary>Shows the entries in the first cells and hides the rest.</summary>
    public static void ShowAll(
        IReadOnlyList<ActionStackPayItemController> cells,
        IEnumerable<(string StackId, int Owned, int Needed)> entries
    )
    {
        foreach (var cell in cells)
            cell.Dispose();
        foreach (var (cell, entry) in cells.Zip(entries))
            cell.Init(entry.StackId, entry.Owned, entry.Needed);
    }

    public void Init(string stackId, int owned, int needed)
    {
        Image.Sprite = ItemIcons.Of(stackId);
        ProgressText.Text = FormatProgress(owned, needed);
        Tooltip?.ItemId = stackId;
        Root.Active = true;
        CallInited();
    }

    protected override void OnDispose() => Root.Active = false;
}

/// <summary>A button with an enabled and a disabled appearance, which is clickable only in the former.</summary>
public sealed class BunkerGeneratorButtonController : Component
{
    public SceneObject ButtonObject { get; set; } = null!;

    public Image Image { get; set; } = null!;

    public CustomText Text { get; set; } = null!;

    public Sprite? EnableImage { get; set; }

    public Sprite? DisableImage { get; set; }

    public Color EnableColor { get; set; } = Color.White;

    public Color DisableColor { get; set; } = Color.White;

    public void SetActive(bool active)
    {
        Image.Sprite = active ? EnableImage : DisableImage;
        Text.Color = active ? EnableColor : DisableColor;
        ButtonObject.Active = active;
    }
}
