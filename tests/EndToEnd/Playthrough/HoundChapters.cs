using System.Numerics;
using Emberhold.Client.Scene.Actors.Pets;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Ui.Hud.Builder;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Client.Ui.InventoryScreen.Incubator;
using Emberhold.Client.Ui.InventoryScreen.Loot;
using Emberhold.Client.Ui.Pets;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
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
    public string Name => "kennel";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        player.TravelTo("Trees_01_1");
        player.Search(player.Battle.Location.LootObjects.Single(static loot => loot.Id == "hollow_den"));
        player.Gather("birch", "wood", 16);
        player.TravelTo("home");
        player.Gather("nettles", "fibre", 6);
        while (!player.Game.References.Researches["kennel"].Requirement.Check(player.Game.Player!, Arguments.None))
            player.Gather("spruce", "wood", player.Count("wood") + 1);
        player.Craft("furniture_kennel");
        var pen = Build(player);
        var kennel = (PetWorkbench)((WorkbenchFurnitureBuilding)pen.Building!).Workbench;

        player.Approach(pen.EggIncubatorUseController.LocationObject!, Before(pen.EggIncubatorUseController));
        var care = player.Open<CompositeIncubatorDialog>(Key.E);
        player.Drag(SlotOf(player, "foundling"), care.EggTab.StackEgg);
        while (kennel.EggFeedTime < kennel.EggTime)
            player.Drag(SlotOf(player, "wood"), care.EggTab.FoodSlots[0]);
        player.Click(care.Tabs.Tabs[0]);
        player.Drag(SlotOf(player, "bone"), care.FeedTab.FoodSlots[0]);
        player.Drag(SlotOf(player, "raw_meat"), care.FeedTab.FoodSlots[0]);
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

    static Vector3 Before(Component part) => part.Transform.Position - part.Transform.Forward * 0.6f;

    static InventoryCellController SlotOf(ScriptedPlayer player, string itemId) =>
        player.Game.InventoryViewModel.Slots[
            player.Character.Inventories.Cells.First(cell => cell.Stack?.Id == itemId)
        ];

    static PetEnclosureStructureController Build(ScriptedPlayer player)
    {
        var (home, builder) = (player.Battle.Location, player.Battle.BuilderController);
        player.WalkTo(home.Description.GridPointToReal(20, 16), 1);
        player.UseItem("furniture_kennel");
        player.WaitUntil(() => builder.Draft is not null);
        player.Wait(1);
        // Trees and stones lie in other places in every game.
        foreach (var (x, y) in ((int, int)[])[(18, 17), (19, 17), (21, 17), (21, 15), (18, 14), (21, 14)])
        {
            player.ClickAt(home.Description.GridPointToReal(x, y));
            if (player.FindAll<OkBuildButton>() is [{ Button.IsUsable: true } confirm])
                player.Click(confirm.Button);
            player.Wait(0.5);
            if (player.Count("furniture_kennel") == 0)
                break;
        }
        player.Press(Key.Escape);
        player.Wait(1);
        return player.FindAll<PetEnclosureStructureController>().Single();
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
