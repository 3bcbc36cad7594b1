using System.Numerics;
using Emberhold.Client.Scene.Targets;
using Emberhold.Client.Ui.InventoryScreen.Outfits;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Old Quarry: forge iron weapons, clear the yard, break into the shed.</summary>
sealed class QuarryChapter : IChapter
{
    public string Name => "quarry";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        using var loot = player.Reserve(["saltpetre", "powder"]);
        player.PrepareForBattle(("iron_axe", 1));
        player.GoTo("old_quarry", isGuided: true);
        player.Screenshot("old_quarry");
        player.KillAll("raider");
        player.WaitForQuest("quest_15_quarry");
        player.Loot("quarry_crate");
        player.BreakWall(37, 34);
        player.Loot("quarry_store");
        player.Obtain("saltpetre", 4);
        player.GoTo("home");
    }
}

/// <summary>The new forge: mix powder, make a blasting charge.</summary>
sealed class ForgeChapter : IChapter
{
    public string Name => "forge";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        using (player.Reserve(["saltpetre", "powder"]))
            player.Obtain("powder", player.Count("powder") + 1);
        player.Obtain("c4_explosive");
        player.GoTo("home");
    }
}

/// <summary>Stranded Miller: arm the Miller, survive three waves, loot the chest.</summary>
sealed class MillerChapter : IChapter
{
    public string Name => "miller";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        using var loot = player.Reserve(["steel"]);
        player.PrepareForBattle(("spear", 1));
        player.GoTo("stranded_miller", isGuided: true);
        player.Screenshot("stranded_miller");
        var location = player.Battle.Location;
        var miller = location.Characters.Single(static npc => npc.AvatarDescription.Id == "wave_event_2_main_npc");
        player.Approach(miller, miller.Position);
        player.Open<EquipNpcDialog>(Key.E);
        player.Drag(player.SlotOf(player.CellsOf("spear")[0]), player.SlotOf(miller.WeaponCell!));
        player.CloseDialog();
        Assert.Equal("spear", miller.Weapon.Id);

        while (!location.CheckTrigger("miller_saved"))
        {
            // Stay beside the Miller, so that both fight the wave.
            player.TryWalkTo(miller.Position, 1.5f, IsBeset);
            player.WaitUntil(() => IsBeset() || location.CheckTrigger("miller_saved"), 60);
            player.LookAfterSelf();
            player.Note($"the Miller has {miller.Stats["health"].GetAmount()} health");
            Assert.False(miller.IsDead, "The Miller was killed.");
        }
        player.WaitForQuest("quest_16");
        player.Loot("miller_chest");
        player.GoTo("home");

        bool IsBeset() =>
            location.Characters.Any(npc =>
                !npc.IsDead
                && npc.AvatarDescription.Tags.Contains("raider")
                && Math.Min(npc.Position.GroundDistance(miller.Position), player.GroundDistance(npc.Position)) < 2.5f
            );
    }
}

/// <summary>Reaver Stockade: chop through the gate, blast the door of the keep, take the card from the safe.</summary>
sealed class StockadeChapter : IChapter
{
    public string Name => "stockade";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        player.PrepareForBattle(("iron_axe", 1), ("c4_explosive", 1), ("bandage", 16));
        player.WaitForQuest("quest_17_charge");
        player.GoTo("reaver_stockade", isGuided: true);
        player.Screenshot("reaver_stockade");
        // The stakes leave a lane only in front of the gate.
        player.WalkSafelyTo(new Vector3(-1, 0, -20));
        player.BreakWall(27, 12);
        player.KillAll("raider", static reaver => reaver.Position is { X: > -22 and < 10, Z: > -16 and < -6 });
        PullLever(player, "stores_gate_open");
        player.KillAll("raider", static reaver => reaver.Position is { X: < -10, Z: > -16 });
        PullLever(player, "inner_gate_open");
        // Archers first: they switch to a weak club when the player is near.
        player.KillAll("raider", static reaver => reaver.OwnedAmount("bow") > 0);
        player.KillAll("raider", static reaver => Math.Abs(reaver.Position.X) < 12 && !IsIndoors(reaver));
        player.BreakWall(33, 34);
        var location = player.Battle.Location;
        var captain = location.Characters.Single(static npc => npc.AvatarDescription.DescriptionId == "raider_captain");
        // The captain can be outside the keep when the other reavers in it are dead.
        player.KillAll("raider", reaver => reaver == captain || IsInKeep(reaver));
        player.TryLoot(captain, captain.Position);
        Assert.True(
            player.Count("mail_coat") == 1,
            $"No mail coat from the captain at {captain.Position}; the player is at {player.Character.Position}."
        );
        var safe = location.Builder.Furnitures.OfType<SafeContainerFurnitureBuilding>().Single();
        player.MakeRoom(4);
        Assert.True(player.TryLoot(safe, location.GetWorldPosition(safe)));
        Assert.Equal(1, player.Count("punched_card"));
        player.WaitForQuest("quest_17");
        // The open safe brings new hunters to the front yard, so leave at the back.
        PullLever(player, "back_gate_open");
        player.WalkSafelyTo(new Vector3(-1, 0, 17));
        player.GoTo("home");
    }

    public static bool IsInKeep(CharacterModel reaver) => reaver.Position is { X: > 2 and < 8, Z: > 6 and < 12 };

    /// <summary>True for the keep and the log house beside it.</summary>
    public static bool IsIndoors(CharacterModel reaver) =>
        Math.Abs(reaver.Position.X) is > 2 and < 8 && reaver.Position is { Z: > 6 and < 12 };

    /// <summary>Opens the gate that sets this trigger.</summary>
    public static void PullLever(ScriptedPlayer player, string trigger)
    {
        player.Use(
            player
                .FindAll<UseLocationObjectController>()
                .Single(part =>
                    part.LocationObject is TriggerDoorObjectModel { Id: "stockade_lever" } lever
                    && lever.TriggerId == trigger
                )
        );
        player.WaitUntil(() => player.Battle.Location.CheckTrigger(trigger));
        player.Wait(1.5);
    }
}
