/*
 * Plays five sittings of the main quest line, one class each. PlaythroughTests runs them in a set
 * order and starts each from the data folder that the chapter before it left, so what a chapter
 * ends with is the next one's starting point. Within Play, WaitForScene comes first, reservations
 * protect materials until the method returns, and WaitForQuest acts as a checkpoint that fails
 * after 10 seconds of game time.
 */
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Ui.BattlePass;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.InventoryScreen.Stations;
using Emberhold.Client.Ui.InventoryScreen.Stats;
using Emberhold.Client.Ui.Shop;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Stove: bring the wolf's meat home, build a stove, roast it.</summary>
sealed class StoveChapter : IChapter
{
    /// <summary>
    /// Names the artifacts folder that holds this chapter's save and serves as the
    /// EMBERHOLD_CHAPTER value, so it must differ from the others in a run.
    /// </summary>
    public string Name => "stove";

    public void Play(ScriptedPlayer player)
    {
        // Away from home, the game resumes on the map.
        player.WaitForScene();
        player.DismissMapNotices();
        player.EnterOnArrival();
        player.LootBodies();
        using var meat = player.Reserve(["raw_meat", "hide", "sinew"]);
        player.Obtain("raw_meat");
        player.Furnish("furniture_stove");
        player.WaitForQuest("quest_09_stove");
        // The amount is read before any cooking, so 4 pieces of raw meat ask for 4 cooked ones.
        player.Obtain("cooked_meat", player.Count("raw_meat"));
        player.WaitForQuest("quest_09");
    }
}

/// <summary>Iron: build a sawhorse, mine ore in the Black Mire, smelt it, pay the Tinker.</summary>
sealed class IronChapter : IChapter
{
    public string Name => "iron";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        var board = player.Game.Player!.ContractBoardModels["ferry_landing"];
        Assert.Single(board.ContractsCollection, static contract => contract.Awarded);
        using var goods = player.Reserve(["hide", "sinew", "bog_ore", "iron"]);
        player.Furnish("furniture_sawhorse");
        player.WaitForQuest("quest_11_sawhorse");
        player.Obtain(("spear", 1), ("bandage", 8), ("pickaxe", 1));
        player.Equip("bandage", "quick");
        player.Obtain("bog_ore", 14);
        player.WaitForQuest("quest_11_ore");
        player.Furnish("furniture_bloomery");
        player.WaitForQuest("quest_11_bloomery");
        player.Obtain("iron", 7);
        player.WaitForQuest("quest_11_iron");

        player.GoTo("ferry_landing");
        player.TalkTo("tinker");
        // The order matters: Confirm waits for its own overlay to open and close, and fails if
        // that one does not come.
        player.Confirm(player.Overlays.ActionStacksPayDialog!);
        player.Confirm(player.Overlays.ShowMessageNotifyDialog!);
        player.WaitForQuest("quest_11");
        player.TalkTo("tinker");
        player.TakeFrom(player.WaitFor<MechanicDialog>().RewardCell);
        player.CloseDialog();
        player.Equip("bolt", "crossbow");
        Assert.Equal(8, player.Character.TaggedEquip["crossbow"].Stack!.GetAmount());
        player.GoTo("home");
    }
}

/// <summary>Furs: hunt for hides, sew fur clothes and a larger pack.</summary>
sealed class FursChapter : IChapter
{
    public string Name => "furs";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        using var goods = player.Reserve(["hide", "sinew", "iron"]);
        player.Obtain(("hide", 9), ("sinew", 3));
        player.Obtain("leather", 2);
        foreach (var (id, cell) in ((string, string)[])[("fur_coat", "chest"), ("fur_trousers", "legs")])
        {
            player.Obtain(id);
            player.Equip(id, cell);
        }
        player.WaitForQuest("quest_12_furs");
        player.Obtain("backpack");
        EmptySatchel(player);
        player.Equip("backpack", "backpack");
        Assert.Equal("backpack", player.Character.TaggedEquip["backpack"].Stack!.Id);
        player.GoTo("home");
    }

    /// <summary>A pack can be taken off only when it is empty.</summary>
    static void EmptySatchel(ScriptedPlayer player)
    {
        var parts = player.Character.Inventories.InventoryParts;
        // Keeps MakeRoom from destroying the new backpack. It must end before the reservation in
        // Play, because Dispose cuts the list back to its starting length: 8 defaults and 3 goods
        // make 11, and this removes just the twelfth.
        using var pack = player.Reserve(["backpack"]);
        player.Open<StatsDialog>(Key.Tab);
        // Asks for as many free cells as parts[1] has, full or not. If it has 6 with 4 in use, 2
        // free cells lie inside it and the other 4 in parts[0], enough for the 4 stacks, provided
        // the bag has no further parts.
        player.MakeRoom(parts[1].Cells.Count);
        // The free cell is looked up anew for each drag, since the last drag filled the previous
        // one. First throws if parts[0] is full.
        foreach (var cell in parts[1].Cells.Where(static cell => !cell.IsEmpty))
            player.Drag(player.SlotOf(cell), player.SlotOf(parts[0].Cells.First(static free => free.IsEmpty)));
        player.CloseDialog();
    }
}

/// <summary>Stampede: rebuild the hut in logs, outlast the herd inside it.</summary>
sealed class StampedeChapter : IChapter
{
    public string Name => "stampede";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        using var goods = player.Reserve(["iron", "boar_skull"]);
        player.PrepareForBattle();
        player.Obtain("plank", 26);
        player.WaitForQuest("quest_13_planks");
        // Battle reads the current scene, so the player must be at home before its Builder is
        // used.
        player.GoTo("home");
        player.Upgrade(player.Battle.Location.Builder.Foundaments);
        player.Upgrade(player.Battle.Location.Builder.Walls);
        player.WaitForQuest("quest_13_walls");
        // A false result fails the chapter, which PlaythroughTests can then replay from the
        // previous save while attempts remain.
        Assert.True(player.OutlastStampede());
        player.WaitForQuest("quest_13");
        player.MendWalls();
    }
}

/// <summary>
/// Ferry: mend the winch to open the far shore, climb the signal tower, claim a level of the Almanac.
/// </summary>
sealed class FerryChapter : IChapter
{
    public string Name => "ferry";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        using var goods = player.Reserve(["plank", "rope", "iron"]);
        player.Obtain(("plank", 6), ("rope", 3), ("iron", 2));
        player.GoTo("ferry_landing");
        player.Use(player.FindAll<LocationDecorCollectionController>().Single());
        player.HandIn();
        var view = player.Overlays.ShowMessageNotifyDialog!;
        player.WaitUntil(() => view is { IsShow: true, IsAnimate: false });
        player.Screenshot("ferry mended");
        player.Confirm(view);
        player.WaitForQuest("quest_14_winch");
        Assert.Equal(1, player.Game.Player!.Resources["tier"].GetAmount());
        player.Use(player.FindAll<TerminalWatchTowerDecorController>().Single());
        player.Wait(2);
        player.Screenshot("signal board");
        // Acts only if the last overlay in the list is a modal dialog; an empty list is passed
        // over.
        if (player.Game.ModelView.DialogsModel.CurrentOverlayDialogs is [.., ModalDialogController notice])
            player.Confirm(notice);
        player.Use(player.FindAll<LocationDoorController>().Single());
        // Reuses the dialog object that showed the winch message. Confirm returned only after that
        // had closed, so this cannot match the old message.
        player.WaitUntil(() => view is { IsShow: true, IsAnimate: false });
        player.Screenshot("tower view");
        player.Confirm(view);
        player.WaitForQuest("quest_14");

        player.Click(player.FindAll<DiaryButtonController>().Single());
        // Click does not wait for a dialog, so the almanac must already be open here, and be of
        // exactly this type.
        var almanac = Assert.IsType<ShopQuestBoxDialogController>(player.Dialog);
        player.Click(almanac.Container.TakeButton);
        player.Wait(1);
        player.Screenshot("almanac_reward");
        player.Confirm(player.Game.ShopDialogs().ShopAbonementGetRewardsDialogController);
        player.CloseDialog();
        player.GoTo("home");
    }
}
