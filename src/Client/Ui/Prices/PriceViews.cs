using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Prices;

/// <summary>
/// Displays a price and whether the player can pay it, until destroyed. Built by price type from a player, the price
/// and a row container.
/// </summary>
public interface IPriceView
{
    void Init();

    void Destroy();
}

sealed class PriceViewTypes : TypeTable<IPriceView>
{
    public PriceViewTypes() => Add<InventoryStacksPriceView>("inventory_stacks");
}

/// <summary>Shows one row per item in the price.</summary>
public sealed class InventoryStacksPriceView(
    IEntity player,
    InventoryStacksPrice price,
    DescriptionResourceCostsContainer container
) : IPriceView
{
    readonly Dictionary<string, DescriptionResourceCostController> rows = [];
    readonly IEntity character = player.CharacterEntity();

    public void Init()
    {
        foreach (var id in price.Stacks.Keys)
            rows[id] = container.AddItem();
        Show(character.Bag());
        character.Bag().InventoryChanged += Show;
        character.Equipment().InventoryChanged += Show;
    }

    public void Destroy()
    {
        character.Bag().InventoryChanged -= Show;
        character.Equipment().InventoryChanged -= Show;
        for (var i = 0; i < rows.Count; i++)
            container.RemoveLast();
    }

    void Show(IInventories changed)
    {
        foreach (var (id, amount) in price.Stacks)
            rows[id].SetItem(id, character.OwnedAmount(id), amount);
    }
}

/// <summary>A fixed set of cost rows, used in order.</summary>
public sealed class DescriptionResourceCostsContainer : Component
{
    int used;

    public List<DescriptionResourceCostController> Items { get; set; } = [];

    public DescriptionResourceCostController AddItem()
    {
        Items[used].Object.Active = true;
        return Items[used++];
    }

    public void RemoveLast() => Items[--used].Object.Active = false;

    protected override void OnAwake()
    {
        foreach (var item in Items.Skip(used))
            item.Object.Active = false;
    }
}

/// <summary>One cost row: item icon, owned amount and required amount.</summary>
public sealed class DescriptionResourceCostController : Component
{
    public Image Image { get; set; } = null!;

    public ItemTooltipTrigger? Tooltip { get; set; }

    public CustomText NeedAmountLabel { get; set; } = null!;

    public CustomText CurrentAmountLabel { get; set; } = null!;

    /// <summary>Replaces the current amount label while the player has too few.</summary>
    public CustomText NotEnoughAmountLabel { get; set; } = null!;

    public void SetItem(string stackId, int owned, int needed)
    {
        Image.Sprite = ItemIcons.Of(stackId);
        Tooltip?.ItemId = stackId;
        NeedAmountLabel.Text = $"/{needed}";
        var isEnough = owned >= needed;
        CurrentAmountLabel.Object.Active = isEnough;
        NotEnoughAmountLabel.Object.Active = !isEnough;
        (isEnough ? CurrentAmountLabel : NotEnoughAmountLabel).Text = $"{owned}";
    }
}
