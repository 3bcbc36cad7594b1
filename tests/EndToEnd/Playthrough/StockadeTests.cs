/*
 * Plays a raid as three sittings handed to PlaythroughTests.Play: one equips the player, one
 * fights through to the keep and plants a charge, and one returns to rob the safe. No object is
 * passed between them, so each looks up the walls and characters it needs in its own player's
 * location.
 */
using System.Numerics;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>A raid from a prepared save, played with keys and the mouse, with a restart while the charge's fuse burns.</summary>
[Collection(nameof(PlaythroughTests))]
public sealed class StockadeTests
{
    const string Stockade = "reaver_stockade";

    [Fact]
    public void PreparedPlayerBreaksInByAxeAndByCharge() =>
        PlaythroughTests.Play(
            new Sitting("raid_prepared", Prepare),
            new Sitting("raid_fuse", ChopInAndPlantCharge),
            new Sitting("raid_safe", RobSafe)
        );

    static void Prepare(ScriptedPlayer player)
    {
        new ArrivalChapter().Play(player);
        var hero = player.Character;
        hero.Inventories.ClearCells();
        hero.Equip.ClearCells();
        foreach (var id in (string[])["backpack", "fur_cap", "fur_coat", "fur_trousers", "fur_boots", "barbed_spear"])
            hero.TaggedEquip.Values.First(cell => cell.Check(Create(id, 1))).Add(Create(id, 1));
        // With just one charge in the bag, a count of zero later proves that it was planted.
        foreach (var (id, amount) in ((string, int)[])[("iron_axe", 1), ("c4_explosive", 1), ("berries", 10)])
            hero.Inventories.Add(Create(id, amount));
        // Set directly here; in SeedVaultTests the player reaches this tier by mending the winch.
        player.Game.Player!.Resources["tier"].SetAmount(1);

        IInventoryStack Create(string id, int amount) => player.Game.References.InventoryStacks[id].CreateStack(amount);
    }

    static void ChopInAndPlantCharge(ScriptedPlayer player)
    {
        player.WaitForScene();
        player.TravelTo(Stockade);
        // The playthrough tests the fight's balance; this tests the walls.
        player.Character.States.Activate("block_hits");
        player.BreakWall(27, 12);
        // The filters clear the stockade area by area, and each lever is pulled only when the
        // raiders picked before it are dead.
        player.KillAll("raider", static reaver => reaver.Position.Z < -6);
        StockadeChapter.PullLever(player, "stores_gate_open");
        player.KillAll("raider", static reaver => reaver.Position.X < -10);
        StockadeChapter.PullLever(player, "inner_gate_open");
        player.KillAll("raider", static reaver => !StockadeChapter.IsIndoors(reaver));
        var keep = KeepWall(player);
        // Stands 0.8 short of the wall on its negative Z side.
        player.Approach(keep, player.Battle.Location.GetWorldPosition(keep) - Vector3.UnitZ * 0.8f);
        player.HoldUntil(Key.E, () => player.Count("c4_explosive") == 0);
        // The wall must still stand when the sitting ends, or the blast would not be tested across
        // the restart.
        Assert.False(keep.IsBroken);
    }

    static void RobSafe(ScriptedPlayer player)
    {
        player.WaitForScene();
        player.EnterOnArrival();
        // The charge was not handed back by the reload, and the wall has given way without another
        // action by the player.
        Assert.Equal((0, true), (player.Count("c4_explosive"), KeepWall(player).IsBroken));
        player.KillAll("raider", StockadeChapter.IsInKeep);
        // The use key prefers bodies that hold something to the safe beside them.
        player.LootBodies();
        var location = player.Battle.Location;
        var safe = location.Builder.Furnitures.OfType<SafeContainerFurnitureBuilding>().Single();
        Assert.True(player.TryLoot(safe, location.GetWorldPosition(safe)));
        // Prepare gives no card, so this one was looted during the raid.
        Assert.Equal(1, player.Count("punched_card"));
    }

    /// <summary>
    /// Finds the wall by its grid cell in the current location. A broken wall stays in the list, so
    /// this works before and after the blast.
    /// </summary>
    static IBuilding KeepWall(ScriptedPlayer player) =>
        player.Battle.Location.Builder.Walls.Single(static wall => wall is { X: 33, Y: 34 });

    /// <summary>
    /// Lets a plain method serve as a chapter; the Name parameter supplies the interface's
    /// property.
    /// </summary>
    sealed record Sitting(string Name, Action<ScriptedPlayer> Steps) : IChapter
    {
        public void Play(ScriptedPlayer player) => Steps(player);
    }
}
