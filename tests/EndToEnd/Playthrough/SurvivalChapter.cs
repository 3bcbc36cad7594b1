/*
 * Takes the player through one full loss and recovery: what is crafted and gathered first is lost
 * at death, then fetched from the body and counted again.
 */
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Survival: craft a hatchet, fell a tree, eat, freeze to death, fetch the bag.</summary>
sealed class SurvivalChapter : IChapter
{
    public string Name => "survival";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        player.Craft("hatchet");
        // The amount is a total to own, so four is added to the wood already held.
        player.Gather("spruce", "wood", player.Count("wood") + 4);

        var hunger = player.Character.Stats["hunger"].GetAmount();
        player.UseItem("berries");
        Assert.True(player.Character.Stats["hunger"].GetAmount() < hunger);

        // Reviving creates a new character, so the old one is kept to detect the change and to
        // find the body.
        var (corpse, wood) = (player.Character, player.Count("wood"));
        player.WaitUntil(() => corpse.IsDead, 3600);
        player.Wait(4);
        player.Screenshot("death");
        player.Click(player.Battle.BattleUiController.Container.DeathScreenController.Container.ReviveButton);
        player.WaitUntil(() => player.Character != corpse && player.IsInScene);
        Assert.True(player.Battle.IsHome);
        Assert.Equal((0, 0), (player.Count("hatchet"), player.Count("wood")));

        player.Approach(corpse, corpse.Position);
        player.LootAll();
        Assert.Equal((1, wood), (player.Count("hatchet"), player.Count("wood")));
    }
}
