using System.Numerics;
using Emberhold.Client.Scene.Actors.Pets;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Ui.Hud.Builder;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Incubator;
using Emberhold.Client.Ui.InventoryScreen.Loot;
using Emberhold.Client.Ui.InventoryScreen.Stats;
using Emberhold.Client.Ui.Pets;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>The player finds a foundling in Birch Hollow, builds a kennel, raises the pup and takes it along.</summary>
sealed class KennelChapter : IChapter
{
    static readonly string[] Needed = ["hatchet", "hide", "bone", "wood", "fibre", "foundling"];

    public string Name => "kennel";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        MakeRoom(player, Needed);
        player.TravelTo("Trees_01_1");
        player.Search(player.Battle.Location.LootObjects.Single(static loot => loot.Id == "hollow_den"));
        // Raising a pup takes seven minutes.
        while (
            Math.Max(player.Character.Stats["hunger"].GetAmount(), player.Character.Stats["thirst"].GetAmount()) > 60
        )
        {
            player.Gather("berry_bush", "berries", 1);
            player.UseItem("berries");
        }
        MakeRoom(player, Needed);
        var research = player.Game.References.Researches["kennel"];
        while (player.Count("wood") < 16 || !research.Requirement.Check(player.Game.Player!, Arguments.None))
        {
            // A spare, because one can break in the middle of a tree.
            if (player.Count("hatchet") < 2)
            {
                player.Gather("deadwood", "wood", 2);
                player.Gather("pebbles", "flint", 1);
                player.Gather("nettles", "fibre", 3);
                player.Craft("hatchet");
                MakeRoom(player, Needed);
            }
            else
                player.Gather("birch", "wood", player.Count("wood") + 1);
        }
        MakeRoom(player, Needed);
        player.Gather("nettles", "fibre", 6);
        player.TravelTo("home");
        player.Craft("furniture_kennel");
        var pen = Build(player);
        var kennel = (PetWorkbench)((WorkbenchFurnitureBuilding)pen.Building!).Workbench;

        player.Approach(pen.EggIncubatorUseController.LocationObject!, Before(pen.EggIncubatorUseController));
        var care = player.Open<CompositeIncubatorDialog>(Key.E);
        player.Drag(SlotOf(player, "foundling"), care.EggTab.StackEgg);
        while (kennel.EggFeedTime < kennel.EggTime)
            player.Drag(SlotOf(player, "wood"), care.EggTab.FoodSlots[0]);
        player.Click(care.Tabs.Tabs[0]);
        while (player.Count("bone") > 0)
            player.Drag(SlotOf(player, "bone"), care.FeedTab.FoodSlots[0]);
        player.Click(care.Tabs.Tabs[1]);
        player.WaitUntil(() => player.Overlays.NewPuppyDialog!.IsShow, 200);
        player.Confirm(player.Overlays.NewPuppyDialog!);
        player.CloseDialog();
        player.Screenshot("puppy");

        // Through the gate.
        player.Approach(pen.Building!, pen.Container.Collider.Bounds.Center with { Y = 0 });
        var pets = player.Open<PetsDialog>(Key.E);
        player.WaitUntil(() => pets.PetInfo.RaiseButton.Root.Active, 260);
        player.Click(pets.PetInfo.RaiseButton.Button);
        player.WaitUntil(() => player.Overlays.PuppyGrownUpDialog!.ShowsConfirmButton);
        player.Confirm(player.Overlays.PuppyGrownUpDialog!);
        player.Drag(pets.AllSlots.Cells[0], pets.WithYouSlots.Cells[0]);
        player.CloseDialog();
        player.WalkTo(Before(pen.EggIncubatorUseController));
        player.WaitUntil(() => player.FindAll<PetDogController>().Count == 1);
    }

    /// <summary>Destroys everything in the bag except the listed items.</summary>
    static void MakeRoom(ScriptedPlayer player, params string[] kept)
    {
        var ui = player.Open<StatsDialog>(Key.Tab).InventoryUiController;
        foreach (
            var cell in player.Character.Inventories.Cells.Where(cell =>
                cell.Stack is { } stack && !kept.Contains(stack.Id)
            )
        )
        {
            player.Click(ui.InventoryViewModel.Slots[cell]);
            player.Click(ui.Container.DeleteButton.Button);
            player.Confirm(player.Overlays.ConfirmDeleteDialog!);
        }
        player.CloseDialog();
    }

    static Vector3 Before(Component part) => part.Transform.Position - part.Transform.Forward * 0.6f;

    static InventoryCellController SlotOf(ScriptedPlayer player, string itemId) =>
        player.Game.InventoryViewModel.Slots[
            player.Character.Inventories.Cells.First(cell => cell.Stack?.Id == itemId)
        ];

    static PetEnclosureStructureController Build(ScriptedPlayer player)
    {
        var (home, builder) = (player.Battle.Location, player.Battle.BuilderController);
        var description = player.Game.References.BuilderFurnitures["furniture_kennel"];
        // Trees and stones lie elsewhere in every game. The row in front must be free too, to get at the gate.
        var (x, y) = (
            from column in Enumerable.Range(8, 24)
            from row in Enumerable.Range(8, 24)
            where IsFree(column, row) && IsFree(column, row - 1)
            orderby Math.Abs(column - 19) + Math.Abs(row - 17)
            select (column, row)
        ).First();
        player.WalkTo(home.Description.GridPointToReal(x, y - 1), 0.4f);
        player.UseItem("furniture_kennel");
        player.WaitUntil(() => builder.Draft is not null);
        player.Wait(1);
        player.ClickAt(home.Description.GridPointToReal(x, y));
        player.Screenshot("kennel draft");
        player.Click(player.FindAll<OkBuildButton>().Single().Button);
        player.Wait(0.5);
        player.Press(Key.Escape);
        player.Wait(1);
        return player.FindAll<PetEnclosureStructureController>().Single();

        bool IsFree(int column, int row) =>
            home.Builder.CheckBuildFurniture(player.Game.Player!, column, row, description)
                == ECheckPlaceFurnitureState.OK
            && Enumerable
                .Range(0, 4)
                .Select(i => builder.BuilderGridFurniture.FromModel(column + i % 2, row + i / 2))
                .All(cell => !player.Battle.LocationController.BlockedSlots.CheckSlot(cell.X, cell.Z));
    }
}

/// <summary>After a restart the hound is still there. It comes along to Birch Hollow, digs up a burrow and comes home.</summary>
sealed class HoundChapter : IChapter
{
    public string Name => "hound";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        var name = player.FindAll<PetDogController>().Single().Model.Name;
        player.TravelTo("Trees_01_1");
        var burrow = player
            .Battle.Location.LootObjects.Where(static loot => loot.Id == "burrow")
            .MinBy(loot => player.GroundDistance(loot.Position))!;
        player.Search(burrow);
        var hound = player.FindAll<PetDogController>().Single().Model;
        Assert.InRange(hound.Position.GroundDistance(burrow.Position), 0, 5);
        Assert.True(player.Game.Player!.Resources["pet_weariness"].GetAmount() > 0);

        player.TravelTo("home");
        Assert.Equal(name, player.FindAll<PetDogController>().Single().Model.Name);
    }
}

static class SearchSteps
{
    /// <summary>Opens a locked container and takes its contents, fighting whatever interrupts the work.</summary>
    public static void Search(this ScriptedPlayer player, LootObjectModel loot)
    {
        for (var attempt = 0; attempt < 8 && player.Dialog is null; attempt++)
        {
            foreach (var attacker in player.Battle.Location.Characters.Where(IsAttacking).ToList())
                player.Kill(attacker);
            player.Approach(loot, loot.Position);
            player.Press(Key.E);
            player.Wait(2);
            player.Screenshot($"searching {loot.Id}");
            player.Wait(4);
        }
        player.Click(Assert.IsType<LootDialog>(player.Dialog).InventoryUiController.Container.TakeAllButton.Button);
        player.Wait(0.5);
        player.CloseDialog();

        static bool IsAttacking(CharacterModel character) =>
            !character.IsDead && character.States["has_target"].Activated;
    }
}
