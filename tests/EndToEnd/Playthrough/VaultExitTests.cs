using System.Numerics;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>No way of leaving a floor of the Seed Vault traps the player, loses their bag or leaves a trigger stuck.</summary>
[Collection(nameof(PlaythroughTests))]
public sealed class VaultExitTests
{
    ScriptedPlayer player = null!;

    /// <summary>The place in the nursery is on the pressure plate, and the one in the Root Hall is in the middle of the fight.</summary>
    [Theory]
    [InlineData(0, 0, 6)]
    [InlineData(1, -10, 1)]
    [InlineData(2, 2.6f, -10)]
    [InlineData(3, -5, -9)]
    public void PlayerDiesFetchesTheBagQuitsAndLeavesWithAnExpiredCard(int level, float x, float z)
    {
        var (folder, place) = (
            Path.Combine(GameSession.Artifacts, $"vault exit {level}", "Emberhold"),
            new Vector3(x, 0, z)
        );
        if (Directory.Exists(folder))
            Directory.Delete(folder, recursive: true);
        Directory.CreateDirectory(folder);

        using (var session = new GameSession(folder))
        {
            player = new ScriptedPlayer(session);
            new ArrivalChapter().Play(player);
            foreach (var id in (string[])["tier", "sledge", "vault_stores_lit", "vault_root_hall_open"])
                player.Game.Player!.Resources[id].SetAmount(1);
            player.Character.Inventories.Add(player.Game.References.InventoryStacks["steel"].CreateStack(3));
            FeedCard(secondsAgo: 0);

            Descend(level);
            StandAt(place);
            Die();
            Descend(level);
            Assert.False(player.Battle.Location.CheckTrigger("on_plate"));
            var corpse = player.Battle.Location.Characters.Single(npc => npc.AvatarDescription.Id == "player");
            StandAt(place);
            player.Approach(corpse, corpse.Position);
            player.LootAll();
            Assert.Equal(level == 2, player.Battle.Location.CheckTrigger("on_plate"));
            Assert.Equal(level == 3, player.Battle.Location.CheckTrigger("boss_fight"));

            FeedCard(secondsAgo: 2699);
            player.Wait(2);
            session.Quit();
        }

        using (var session = new GameSession(folder))
        {
            player = new ScriptedPlayer(session);
            player.WaitForScene();
            player.EnterOnArrival();
            Assert.False(player.Battle.Location.CheckTrigger("on_plate"));
            Assert.False(player.Battle.Location.CheckTrigger("boss_fight"));
            if (player.Movement.CurrentLevel != 0)
                player.RideLift(0);
            player.TravelTo("home");
            Assert.Equal(3, player.Count("steel"));
            session.Quit();
        }
    }

    void FeedCard(int secondsAgo) =>
        player
            .Movement.CodeLocationsCollection["seed_vault"]
            .SetLastEnterTs(player.Game.Player!.TsNow.Now - secondsAgo);

    void Descend(int level)
    {
        player.TravelTo("seed_vault");
        Assert.Equal(0, player.Movement.CurrentLevel);
        if (level != 0)
            player.RideLift(level);
    }

    void StandAt(Vector3 place)
    {
        player.Character.SetPosition(place, sendEvent: true, strictConfirm: true);
        player.Wait(0.3);
    }

    void Die()
    {
        var corpse = player.Character;
        corpse.Stats["health"].SetAmount(0);
        player.Wait(4);
        player.Click(player.Battle.BattleUiController.Container.DeathScreenController.Container.ReviveButton);
        player.WaitUntil(() => player.Character != corpse && player.IsInScene);
        player.WaitForScene();
        Assert.Equal((true, 0), (player.Battle.IsHome, player.Count("steel")));
    }
}
