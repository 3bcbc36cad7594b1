using System.Collections;
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Core;
using Emberhold.Game.Shop.Display;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop;

/// <summary>One reward: its icon, amount and tooltip.</summary>
public class ShopPackDialogItemController : Component
{
    public const string ShowClip = "show";
    public const string HideClip = "hide";
    public const string PulseClip = "pulse";

    /// <summary>The part that the clips animate.</summary>
    public SceneObject Face { get; set; } = null!;
    public Image Icon { get; set; } = null!;
    public CustomText Count { get; set; } = null!;
    public CustomText OverheadLabel { get; set; } = null!;
    public CustomText? Name { get; set; }
    public ItemTooltipTrigger Tooltip { get; set; } = null!;
    public ClipPlayer Animation { get; set; } = null!;

    /// <summary>State 0 is the plain frame, 1 the highlighted one.</summary>
    public StateElementBase FrameControl { get; set; } = null!;

    /// <param name="itemName">A term that replaces the reward's own name.</param>
    public void Init(SingleRewardInfo row, string? itemName = null)
    {
        Object.Active = Face.Active = true;
        Icon.ShowSprite(row.SpriteId);
        Count.Text = row is { ShowAmount: true, Amount: > 1 } ? row.GetFormattedAmount() : "";
        OverheadLabel.Text = "";
        Name?.ShowTerm(itemName ?? row.Name);
        FrameControl.State = 0;
        var isItem = GameRoot.Current.References.InventoryStackViews.ContainsKey(row.Id);
        (Tooltip.Stack, Tooltip.ItemId) = (row.InventoryStack, isItem ? row.Id : null);
        Tooltip.Terms = row.Name == "" ? null : (row.Name, row.Description);
    }

    /// <summary>Leaves an empty frame.</summary>
    public void TurnOff() => Init(SingleRewardInfo.Blank);

    public void Animate(string clip)
    {
        Face.Active = true;
        Animation.Play(clip);
    }
}

/// <summary>A fixed set of reward cells. If there are too many rewards, the last cell says how many more there are.</summary>
public sealed class RewardCells : Component
{
    public List<ShopPackDialogItemController> Items { get; set; } = [];

    /// <summary>In a grid, the number of columns: empty frames complete the last row.</summary>
    public int CellsInRow { get; set; } = 1;

    /// <summary>The cells in use.</summary>
    public IEnumerable<ShopPackDialogItemController> Shown => Items.Where(static cell => cell.Object.Active);

    /// <param name="framed">Ids of the rewards to highlight.</param>
    /// <param name="names">Terms that replace the names of the first rewards.</param>
    public void Show(IReadOnlyList<SingleRewardInfo> rows, List<string>? framed = null, List<string>? names = null)
    {
        for (var i = 0; i < Items.Count; i++)
            if (i < rows.Count)
            {
                Items[i].Init(rows[i], names?.ElementAtOrDefault(i));
                Items[i].FrameControl.State = framed?.Contains(rows[i].Id) == true ? 1 : 0;
            }
            else if (i / CellsInRow * CellsInRow < rows.Count)
            {
                Items[i].TurnOff();
            }
            else
            {
                Items[i].Object.Active = false;
            }
        if (rows.Count <= Items.Count)
            return;
        Items[^1].TurnOff();
        Items[^1].OverheadLabel.Text = $"+{rows.Count - Items.Count + 1}";
    }

    /// <summary>Hides the cells in use, then pops them up one after another.</summary>
    public IEnumerator Reveal(
        GameManager manager,
        double delay,
        double interval,
        string clip = ShopPackDialogItemController.ShowClip
    )
    {
        var cells = Shown.ToList();
        cells.ForEach(static cell => cell.Face.Active = false);
        yield return Wait.Seconds(delay);
        foreach (var cell in cells)
        {
            cell.Animate(clip);
            manager.PlaySound("sounds_gacha2_slot_clicks");
            yield return Wait.Seconds(interval);
        }
    }
}
