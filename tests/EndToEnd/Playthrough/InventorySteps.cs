using Emberhold.Client.Ui.Crafting;
using Emberhold.Client.Ui.InventoryScreen.Loot;
using Emberhold.Client.Ui.InventoryScreen.Stats;
using Emberhold.Platform.Hosting;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Steps of the scripted player on the inventory, loot and crafting screens.</summary>
static class InventorySteps
{
    /// <summary>Crafts a recipe, learning it first if necessary.</summary>
    public static void Craft(this ScriptedPlayer player, string recipeId)
    {
        var view = player.Game.References.RecipesView[recipeId].StackViewDescription;
        var before = player.Count(view.Id);
        var dialog = player.Open<CraftDialog>(Key.V);
        player.Click(
            player.FindAll<ResearchItemController>().First(item => item.NameLocalize.Term == view.Name).Button
        );
        var panel = dialog.DescriptionPanelController;
        if (panel.LearnButtonController.Button.Root.ActiveInHierarchy)
        {
            player.Click(panel.LearnButtonController.Button.Button);
            player.Wait(0.5);
            if (player.Overlays.ConfirmRecipeLearnedDialog is { IsShow: true } learned)
                player.Confirm(learned);
        }
        player.Click(panel.CraftButtonController.Button.Button);
        player.WaitUntil(
            () => player.Count(view.Id) > before && !dialog.CraftProgressBarGo.Active,
            5,
            $"{recipeId} to be crafted"
        );
        player.Screenshot($"crafted {recipeId}");
        player.CloseDialog();
    }

    /// <summary>Eats, drinks or equips an item from the bag.</summary>
    public static void UseItem(this ScriptedPlayer player, string itemId)
    {
        var dialog = player.Open<StatsDialog>(Key.Tab);
        var cell = player.Character.Inventories.Cells.First(cell => cell.Stack?.Id == itemId);
        player.Click(player.Game.InventoryViewModel.Slots[cell]);
        player.Click(dialog.InventoryUiController.Container.UseButton.Button);
        player.Wait(0.5);
        player.CloseDialog();
    }

    /// <summary>Opens the use target and takes everything from it.</summary>
    public static void LootAll(this ScriptedPlayer player)
    {
        var dialog = player.Open<LootDialog>(Key.E);
        player.Screenshot("loot");
        player.Click(dialog.InventoryUiController.Container.TakeAllButton.Button);
        player.Wait(0.5);
        player.CloseDialog();
    }
}
