using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Second sitting: gather food and the materials for a hatchet by hand.</summary>
sealed class GatheringChapter : IChapter
{
    public string Name => "gathering";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        var experience = player.Game.Player!.Resource<ExperienceResource>("experience");
        var before = experience.GetAmount();
        // Without the crate's satchel, a lucky find can fill the bag before the later chapters have crafted.
        var crate = player.Battle.Location.LootObjects["hut_crate"].Single();
        player.Approach(crate, crate.Position);
        player.LootAll();
        player.UseItem("satchel");
        player.UseItem("cloth_cap");
        player.Gather("deadwood", "wood", 6);
        player.Screenshot("gathering");
        player.Gather("pebbles", "stone", 2);
        player.Gather("nettles", "fibre", 8);
        player.Gather("berry_bush", "berries", 8);
        Assert.NotEqual(before, experience.GetAmount());

        // Felling a tree without a hatchet is refused with a notice.
        var tree = player.ApproachNearest("spruce");
        var health = tree.Amount;
        player.Press(Key.E);
        // Notices of the last harvest may still be queued before this one.
        player.WaitUntil(
            () =>
                player
                    .FindAll<Label>()
                    .Exists(static label => label.Text.Contains("hatchet", StringComparison.OrdinalIgnoreCase)),
            5,
            "the refusal"
        );
        player.Screenshot("gathering refused");
        player.Wait(2);
        Assert.Equal(health, tree.Amount);
    }
}
