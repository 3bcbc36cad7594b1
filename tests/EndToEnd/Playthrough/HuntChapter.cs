/*
 * Arms the player if needed, kills and loots a wolf and then a deer in one location, and checks
 * the gain in hides before going home.
 */
using Emberhold.Game.Model.Actors;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Birch Hollow: kill the wolf with a new hatchet, run down a deer.</summary>
sealed class HuntChapter : IChapter
{
    public string Name => "hunt";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        if (player.Character.WeaponStack is null)
        {
            if (player.Count("hatchet") == 0)
                player.Craft("hatchet");
            // Checked again, because a crafted hatchet may already be in hand.
            if (player.Character.WeaponStack is null)
                player.UseItem("hatchet");
        }
        player.TravelTo("Trees_01_1");
        var hides = player.Count("hide");
        foreach (var avatar in (string[])["wolf", "deer"])
        {
            CharacterModel quarry;
            // A body near the exit cannot be looted without the risk of leaving, so another animal
            // is hunted if the quarry died there.
            do
            {
                quarry = player.Battle.Location.Characters.First(animal =>
                    !animal.IsDead && animal.AvatarDescription.Id == avatar && !player.IsNearExit(animal.Position)
                );
                player.Kill(quarry);
            } while (player.IsNearExit(quarry.Position));
            player.Screenshot($"{avatar} killed");
            player.Approach(quarry, quarry.Position);
            player.LootAll();
        }
        // Compared with the count before the hunt, so hides already owned do not help.
        Assert.True(player.Count("hide") >= hides + 3);
        player.TravelTo("home");
    }
}
