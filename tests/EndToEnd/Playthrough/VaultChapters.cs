using System.Numerics;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Scene.Locations.Triggers;
using Emberhold.Client.Scene.Targets;
using Emberhold.Client.Ui.InventoryScreen.Collections;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Seed Vault: open it, restore the power in the Stores, cross the Nursery, quit on its pressure plate.</summary>
sealed class VaultChapter : IChapter
{
    static readonly Vector3 Plate = new(5.5f, 0, -10);

    public string Name => "vault";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        using var loot = player.Reserve(["gear", "resin", "fuse", "rime_cap", "spore_mask"]);
        player.PrepareForBattle();
        player.GoTo("seed_vault", isGuided: true);
        player.Pay(player.FindAll<BunkerComputerController>().Single());
        player.WaitForQuest("quest_18_card");

        player.RideLift(1);
        player.Loot("vault_toolbox");
        player.KillAll("fungus");
        player.Pay(player.FindAll<LocationDoorController>().Single());
        player.WaitUntil(() => player.FindAll<LocationConveyorController>().Single().CheckUse);
        player.WaitForQuest("quest_18_stores");
        player.Loot("vault_delivery");
        player.Equip("spore_mask", "head");
        player.Obtain("rime_cap", 6);
        TradeWithKeeper(player);

        player.RideLift(2);
        player.Use(player.FindAll<LocationDecorCollectionController>().Single());
        player.HandIn();
        player.WaitForQuest("quest_18");
        player.KillAll("fungus");
        player.MakeRoom(1);
        player.Use(player.FindAll<UseLocationObjectController>().Single());
        player.WaitUntil(() => player.Character.WeaponStack?.Id == "crank_gun");
        player.WalkTo(Plate);
        player.WalkTo(Plate with { X = 1 });
        player.Use(player.FindAll<LocationDoorController>().Single());
        player.WaitForQuest("quest_19_lever");
        player.Loot("vault_locker");
        player.WalkTo(Plate with { X = 2.6f }, 0.3f);
        Assert.True(player.Battle.Location.CheckTrigger("on_plate"));
    }

    static void TradeWithKeeper(ScriptedPlayer player)
    {
        var keeper = player.Battle.Location.Characters.Single(static npc => npc.AvatarDescription.Id == "keeper");
        player.MakeRoom(1);
        player.Approach(keeper, keeper.Position);
        player.Press(Key.E);
        var offers = player.Overlays.LaboratoryChestNpcDialog!;
        player.WaitUntil(() => offers is { IsShow: true, IsAnimate: false });
        player.Screenshot("keeper");
        player.Click(offers.ConfirmButton!);
        player.Click(offers.CancelButton!);
        player.WaitUntil(() => offers.CanBeUsed);
        Assert.Equal(1, player.Count("masterwork_bow"));
    }
}

/// <summary>Mother Stump: return to the Nursery, burn her, carry the seed home.</summary>
sealed class MotherStumpChapter : IChapter
{
    public string Name => "mother_stump";

    public void Play(ScriptedPlayer player)
    {
        // Away from home, the game resumes on the map.
        player.WaitForScene();
        player.DismissMapNotices();
        player.EnterOnArrival();
        var nursery = player.Battle.Location;
        Assert.Equal("vault_nursery", nursery.Id);
        Assert.False(nursery.CheckTrigger("on_plate"));
        Assert.True(nursery.CheckTrigger("nursery_open"));

        player.Heal(90);
        player.RideLift(3);
        using var crown = player.Reserve(["furniture_stump_crown", "pitch_pot", "torch"]);
        player.Loot("vault_fire_chest");
        player.BurnMotherStump();
        player.Screenshot("mother stump burnt");
        player.WaitForQuest("quest_19_stump");
        player.Loot("vault_seed_chest");
        player.WaitForQuest("quest_19_seed");
        player.RideLift(0);
        player.GoTo("home", isGuided: true);
    }
}

/// <summary>Ending: sow barley, join the guests at the fire, read the last message.</summary>
sealed class HarvestChapter : IChapter
{
    public string Name => "harvest";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        player.Sow("barley");
        player.CloseDialog();
        player.WaitUntil(() => player.Game.Player!.Quests["quest_19"].Completed, 60, "the barley to ripen");
        player.WarmUp();
        var message = player.Overlays.ShowMessageNotifyDialog!;
        player.Wait(20);
        player.Screenshot("guests");
        player.WaitUntil(() => message is { IsShow: true, IsAnimate: false }, 60, "the guests to finish their talk");
        player.Screenshot("ending");
        player.Confirm(message);
        player.WaitForQuest("quest_19_hearth");
    }
}

/// <summary>Restart after the ending: the story is complete and three long tasks are open. Begin one of them.</summary>
sealed class EpilogueChapter : IChapter
{
    const string Site = "furniture_trestles";

    public string Name => "epilogue";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        player.Wait(2);
        Assert.False(player.Overlays.ShowMessageNotifyDialog!.IsShow);
        var quests = player.Game.Player!.Quests;
        // Steps that are newer than the save never start.
        Assert.DoesNotContain(
            quests.Values,
            static quest => quest.Id.StartsWith("quest_", StringComparison.Ordinal) && quest.IsInProgress
        );
        Assert.All(["long_table", "deep_seed", "quiet_herds"], id => Assert.True(quests[id].IsInProgress));
        player.GoTo("ferry_landing");
        player.Furnish(Site);
        player.Obtain("bread");
        player.Use(player.Furnish(Site));
        player.WaitUntil(() => player.Dialog is BaseCollectionDialog, 5);
        player.Wait(0.3);
        var slot = player.FindAll<CollectionItemController>().Single(static slot => slot.ItemId == "bread");
        player.Drag(player.SlotOf(player.CellsOf("bread")[0]), slot);
        player.CloseDialog();
        Assert.True(((CollectionFurnitureBuilding)player.Furnish(Site)).Collection.Amounts["bread"] > 0);
    }
}
