using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Handlers;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Client.Ui.InventoryScreen.Stations;

/// <summary>The Tinker's bench: combines three kinds of item instantly. Items left on it are saved.</summary>
public sealed class MechanicDialog : InventoryDialog
{
    MechanicOffer? offer;

    public override string DialogId => "mechanic";

    public List<InventoryCellController> PriceCells { get; set; } = [];

    public InventoryCellController RewardCell { get; set; } = null!;

    public ItemDetailsPanel Details { get; set; } = null!;

    /// <summary>The product, shown faintly in the empty reward cell.</summary>
    public ItemGhost PreviewIcon { get; set; } = null!;

    public CustomText PreviewCount { get; set; } = null!;

    /// <summary>Says what to do next.</summary>
    public CustomText ResultText { get; set; } = null!;

    public ButtonContainer RecipeButton { get; set; } = null!;

    public ButtonContainer UseButton { get; set; } = null!;

    IInventories Price => Player.PlayerInventories.Get("mechanic_price");

    IInventories Reward => Player.PlayerInventories.Get("mechanic_reward");

    IInventoryCell Output => Reward.InventoryParts[0].Cells[^1];

    protected override InventoryButtonsHandler Bind()
    {
        foreach (var (view, cell) in PriceCells.Zip(Price.Cells))
            BindCell(view, Price, cell);
        BindCell(RewardCell, Reward, Output);
        UntilClosed.OnInventory(Price, Recalculate);
        UntilClosed.OnInventory(Reward, Recalculate);
        UntilClosed.OnClick(RecipeButton.Button, ShowRecipes);
        UntilClosed.OnClick(UseButton.Button, Use);
        Recalculate(Price);
        return CreateHandler(mainButton: UseButton);
    }

    void Recalculate(IInventories changed)
    {
        offer = Output.IsEmpty ? MechanicOffer.Find(Manager.References, Price) : null;
        PreviewIcon.ItemId = offer?.Recipe.Id;
        PreviewCount.Text = offer is null ? "" : $"{offer.Amount}";
        UseButton.ChangeInteractable(offer is { Batches: > 0 });
        if ((Output.Stack?.Id ?? offer?.Recipe.Id) is { } productId)
            Details.Show(Player, productId);
        else
            Details.Clear();
        ResultText.Text = World.Texts.Translate(
            offer switch
            {
                { Batches: > 0 } => "ui_mechanic_ready",
                not null => "ui_conversion_needs_more_materials",
                _ when !Output.IsEmpty => "ui_mechanic_take_product",
                _ when Price.Cells.Any(cell => cell.IsEmpty) => "ui_mechanic_needs_three",
                _ => "ui_mechanic_no_recipe",
            }
        );
    }

    void Use()
    {
        if (offer is not { Batches: > 0 })
            return;
        offer.Make(Manager.References, Price, Output);
        Manager.PlaySound("sounds_other_hard_craft_complete");
    }

    void ShowRecipes()
    {
        if (Manager.OverlayDialogs?.ConversionRecipesDialog is not { CanBeUsed: true } dialog)
            return;
        Manager.PlaySound(UiSounds.Click);
        dialog.Setup(Manager.References.MechanicRecipes.Values);
        dialog.Show();
    }
}
