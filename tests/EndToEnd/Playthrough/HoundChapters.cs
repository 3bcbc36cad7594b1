/*
 * Plays two chapters in which the second needs the result of the first. KennelChapter gathers the
 * young animals, builds the kennel, works through its dialogs and ends with exactly one dog in the
 * scene. HoundChapter expects that dog from its first step, takes it on a trip and checks that the
 * same one comes home. The steps act through the player's controls, while progress is partly read
 * from the models behind them.
 */
using System.Numerics;
using Emberhold.Client.Scene.Actors.Pets;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Ui.InventoryScreen.Incubator;
using Emberhold.Client.Ui.InventoryScreen.Stats;
using Emberhold.Client.Ui.Pets;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>
/// Kennel: fetch a pup from Wolf Fell and a foundling from Birch Hollow, build a kennel, raise a hound, take it along.
/// </summary>
sealed class KennelChapter : IChapter
{
    public string Name => "kennel";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        // Held until the chapter ends, because these items are collected early and used only once
        // the kennel stands.
        using var pups = player.Reserve(["pup_hound", "foundling", "bone", "hide", "iron"]);
        player.Obtain(("barbed_spear", 1), ("bandage", 6));
        player.Heal(85);
        player.GoTo("wolf_fell");
        player.Loot("wolf_den");
        player.WaitForQuest("quest_12_pup");
        player.LootBodies();
        player.GoTo("Trees_01_1");
        player.Loot("hollow_den");
        player.Furnish("furniture_kennel");
        player.WaitForQuest("quest_12_kennel");
        player.Obtain("wood", 8);
        player.GoTo("home");
        player.Open<StatsDialog>(Key.Tab);
        player.Click(player.SlotOf(player.CellsOf("pup_hound")[0]));
        player.Click(player.InventoryUi.UseButton.Button);
        player.Confirm(player.Overlays.NewPuppyDialog!);
        player.CloseDialog();
        player.WaitForQuest("quest_12");

        var pen = player.FindAll<PetEnclosureStructureController>().Single();
        var kennel = (PetWorkbench)((WorkbenchFurnitureBuilding)pen.Building!).Workbench;

        player.Approach(pen.EggIncubatorUseController.LocationObject!, Before(pen.EggIncubatorUseController));
        var care = player.Open<CompositeIncubatorDialog>(Key.E);
        player.Drag(player.SlotOf(player.CellsOf("foundling")[0]), care.EggTab.StackEgg);
        // Feeds wood until the time covered reaches the time needed. The 8 wood obtained above
        // have to suffice, since the index fails on an empty list.
        while (kennel.EggFeedTime < kennel.EggTime)
            player.Drag(player.SlotOf(player.CellsOf("wood")[0]), care.EggTab.FoodSlots[0]);
        // The feeding slots are on another tab, which has to be opened before bones can be dragged
        // there.
        player.Click(care.Tabs.Tabs[0]);
        while (player.Count("bone") > 0)
            player.Drag(player.SlotOf(player.CellsOf("bone")[0]), care.FeedTab.FoodSlots[0]);
        player.Click(care.Tabs.Tabs[1]);
        player.WaitUntil(() => player.Overlays.NewPuppyDialog!.IsShow, 200);
        player.Confirm(player.Overlays.NewPuppyDialog!);
        player.CloseDialog();
        player.Screenshot("puppy");

        // Through the gate.
        player.Approach(pen.Building!, pen.Container.Collider.Bounds.Center with { Y = 0 });
        var pets = player.Open<PetsDialog>(Key.E);
        // Growing takes time, so the button is awaited for much longer than a usual step.
        player.WaitUntil(() => pets.PetInfo.RaiseButton.Root.Active, 260);
        player.Click(pets.PetInfo.RaiseButton.Button);
        player.WaitUntil(() => player.Overlays.PuppyGrownUpDialog!.ShowsConfirmButton);
        player.Confirm(player.Overlays.PuppyGrownUpDialog!);
        // Moving the hound into the slots for companions is what makes it follow, which the last
        // wait confirms in the scene.
        player.Drag(pets.AllSlots.Cells[0], pets.WithYouSlots.Cells[0]);
        player.CloseDialog();
        player.WalkTo(Before(pen.EggIncubatorUseController));
        player.WaitUntil(() => player.FindAll<PetDogController>().Count == 1);
    }

    /// <summary>
    /// Gives a spot 0.6 behind the part along its forward axis: a part at (2, 0, 5) facing (0, 0,
    /// 1) gives (2, 0, 4.4).
    /// </summary>
    static Vector3 Before(Component part) => part.Transform.Position - part.Transform.Forward * 0.6f;
}

/// <summary>The hound after a restart: it follows to Birch Hollow, digs up a burrow and returns home.</summary>
sealed class HoundChapter : IChapter
{
    public string Name => "hound";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        // Remembered so that the last check can tell this hound from any other.
        var name = player.FindAll<PetDogController>().Single().Model.Name;
        player.GoTo("Trees_01_1");
        // Another target can be in front of the nearest burrow.
        var burrow = player
            .Battle.Location.LootObjects.Where(static loot => loot.Id == "burrow")
            .OrderBy(loot => player.GroundDistance(loot.Position))
            .ToList()
            .First(loot => player.TryLoot(loot, loot.Position));
        // Looked up again after the journey, so the checks below concern the hound that is present
        // here.
        var hound = player.FindAll<PetDogController>().Single().Model;
        // Being within 5 of the burrow shows that the hound came to it, and the weariness that the
        // trip cost it effort.
        Assert.InRange(hound.Position.GroundDistance(burrow.Position), 0, 5);
        Assert.True(player.Game.Player!.Resources["pet_weariness"].GetAmount() > 0);

        player.GoTo("home");
        // Single also fails if the hound was lost or appears twice.
        Assert.Equal(name, player.FindAll<PetDogController>().Single().Model.Name);
    }
}
