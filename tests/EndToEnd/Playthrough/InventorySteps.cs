/*
 * Works the inventory, loot and crafting screens through key presses, clicks and drags, reading
 * the game's models to choose what to act on. A step picks a model cell, and the view model's
 * Slots gives the widget to click or drag. Craft, UseItem, LootAll and Equip open their own dialog
 * and close it again, while TakeFrom needs a screen that is already open. MakeRoom frees bag cells
 * for TakeFrom and TryLoot, guided by the player's Reserved list.
 */
using System.Numerics;
using Emberhold.Client.Ui.Crafting;
using Emberhold.Client.Ui.InventoryScreen;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Loot;
using Emberhold.Client.Ui.InventoryScreen.Stats;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Steps of the scripted player on the inventory, loot and crafting screens.</summary>
static class InventorySteps
{
    /// <summary>More stacks of a material would only fill the bag.</summary>
    const int MaxReservedStacks = 2;

    /// <summary>Crafts a recipe, learning it first if necessary.</summary>
    public static void Craft(this ScriptedPlayer player, string recipeId)
    {
        var view = player.Game.References.RecipesView[recipeId].StackViewDescription;
        // The wait below needs a rise above this number, not mere possession: with 3 owned, it
        // ends at 4.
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
            // Confirmed only if it has appeared within the half second. Left open, it could cover
            // the craft button, and Click fails after 5 seconds on a covered widget.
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

    extension(ScriptedPlayer player)
    {
        /// <summary>The buttons and slots that all inventory screens share.</summary>
        public InventoryUiContainer InventoryUi => ((InventoryDialog)player.Dialog!).InventoryUiController.Container;

        public List<IInventoryCell> CellsOf(string itemId) =>
            [.. player.Character.Inventories.Cells.Where(cell => cell.Stack?.Id == itemId)];

        public InventoryCellController SlotOf(IInventoryCell cell) => player.Game.InventoryViewModel.Slots[cell];

        /// <summary>Drags an item from the bag, or from a quick slot, into an equipment cell.</summary>
        public void Equip(string itemId, string cellId)
        {
            player.Open<StatsDialog>(Key.Tab);
            // FindCell looks in the bag first, so an equipped stack is moved only when the bag
            // holds none. The item must be owned.
            player.Drag(player.SlotOf(player.FindCell(itemId)!), player.SlotOf(player.Character.TaggedEquip[cellId]));
            player.CloseDialog();
        }

        /// <summary>Uses the items, best first, while there is a need and any is left.</summary>
        public void Consume(string[] itemIds, Func<bool> isNeeded)
        {
            // Both tests run again on each pass. Array order decides: given "a" and "b", b is used
            // only once no cell holds a.
            while (
                isNeeded()
                && itemIds.Select(player.FindCell).FirstOrDefault(static cell => cell is not null) is { } cell
            )
            {
                if (player.Dialog is null)
                    player.Open<StatsDialog>(Key.Tab);
                if (player.Game.InventoryViewModel.CurrentSelected.Item != cell)
                    player.Click(player.SlotOf(cell));
                // Without this exit, an item that cannot be used would keep the loop going, since
                // the need and the item both remain.
                if (!player.InventoryUi.UseButton.Interactable)
                    break;
                player.Click(player.InventoryUi.UseButton.Button);
                player.Wait(0.2);
            }
            player.CloseDialog();
        }

        /// <summary>Destroys the least valuable stacks that are not reserved until the bag has some free cells.</summary>
        public void MakeRoom(int cells)
        {
            var (bag, wasOpen) = (player.Character.Inventories, player.Dialog is not null);
            // Ranks a stack by cost times amount, with the amount capped at 3: cost 10 with 50
            // pieces gives 30, cost 25 with one piece gives 25, so the single piece goes first. A
            // reserved id qualifies only while it fills more than two stacks. If nothing
            // qualifies, the loop ends with fewer free cells than asked for and no error.
            while (
                bag.FreeCellsCount() < cells
                && bag
                    .Cells.Where(cell =>
                        cell.Stack is { Id: var id }
                        && (!player.Reserved.Contains(id) || player.CellsOf(id).Count > MaxReservedStacks)
                    )
                    .MinBy(static cell => cell.Stack!.GetCost() * Math.Min(cell.Stack.GetAmount(), 3))
                    is { } junk
            )
            {
                if (player.Dialog is null)
                    player.Open<StatsDialog>(Key.Tab);
                if (player.Game.InventoryViewModel.CurrentSelected.Item != junk)
                    player.Click(player.SlotOf(junk));
                player.Click(player.InventoryUi.DeleteButton.Button);
                player.Confirm(player.Overlays.ConfirmDeleteDialog!);
            }
            // A dialog that the caller had open stays open, because TakeFrom and TryLoot go on
            // clicking in it.
            if (!wasOpen)
                player.CloseDialog();
        }

        /// <summary>Moves a stack of the open screen into the bag.</summary>
        public void TakeFrom(InventoryCellController slot)
        {
            player.MakeRoom(1);
            var cells = player.Character.Inventories.Cells;
            // Prefers a started stack of the same item, such as 7 where MaxAmount is 10, then the
            // first empty cell. First throws if MakeRoom could not free one.
            var target =
                cells.FirstOrDefault(cell =>
                    cell.Stack is { } stack
                    && stack.Id == slot.CellModel!.Stack?.Id
                    && stack.GetAmount() < stack.MaxAmount
                ) ?? cells.First(static cell => cell.IsEmpty);
            player.Drag(slot, player.SlotOf(target));
        }

        /// <summary>Opens a container or a body, unlocking it if necessary, and takes everything.</summary>
        public bool TryLoot(ILocationObject container, Vector3 position)
        {
            // A dialog that is already open skips the loop, so an open loot screen is emptied
            // without walking.
            for (var attempt = 0; attempt < 5 && player.Dialog is null; attempt++)
            {
                if (!player.TryApproachSafely(container, position))
                    return false;
                player.Press(Key.E);
                // The deadline is part of the condition because WaitUntil itself fails the test on
                // timeout, after 30 seconds here. Passing 8 seconds, or an attack, leads to
                // another attempt instead.
                var end = player.World.Time.Now + 8;
                player.WaitUntil(() =>
                    player.Dialog is not null || player.IsUnderAttack || player.World.Time.Now > end
                );
            }
            if (player.Dialog is not LootDialog)
                return false;
            player.Wait(0.3);
            player.Click(player.InventoryUi.TakeAllButton.Button);
            // A button that still reacts is taken to mean that something was left behind, so three
            // cells are freed for one more try. What does not fit then stays, and the result is
            // still true.
            if (player.InventoryUi.TakeAllButton.Interactable)
            {
                player.MakeRoom(3);
                player.Click(player.InventoryUi.TakeAllButton.Button);
            }
            player.CloseDialog();
            return true;
        }

        // Fails the test if a chest with this id cannot be opened, but passes without doing
        // anything if the location has none.
        public void Loot(string lootObjectId)
        {
            foreach (var chest in player.Battle.Location.LootObjects.Where(loot => loot.Id == lootObjectId).ToList())
                Assert.True(
                    player.TryLoot(chest, chest.Position),
                    $"The {lootObjectId} at {chest.Position} stays shut."
                );
        }

        /// <summary>Searches the bodies nearby that still hold something.</summary>
        public void LootBodies()
        {
            player.Wait(1);
            // In a heap, a body becomes the target only once those on top of it are empty.
            for (var pass = 0; pass < 2; pass++)
                foreach (var body in player.Battle.Location.Characters.Where(IsWorthSearching).ToList())
                    player.TryLoot(body, body.Position);

            // Evaluated afresh at the start of each pass, so bodies emptied in the first are left
            // out of the second.
            bool IsWorthSearching(CharacterModel body) =>
                body is { IsDead: true, Inventories.IsEmpty: false }
                && player.GroundDistance(body.Position) < 20
                && !player.IsNearExit(body.Position);
        }

        // Returns null if the item is neither in the bag nor equipped; Consume relies on that to
        // move on to the next id.
        IInventoryCell? FindCell(string itemId) =>
            player
                .Character.Inventories.Cells.Concat(player.Character.Equip.Cells)
                .FirstOrDefault(cell => cell.Stack?.Id == itemId);
    }
}
