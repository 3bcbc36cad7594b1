using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>Letters found in locations, and the two buried caches that they describe.</summary>
[Collection(nameof(StageRun))]
public sealed class BuriedCacheTests : RaidFixture
{
    [Theory]
    [InlineData("lost_sledge", "sledge_letter", "Driver’s Letter")]
    [InlineData("lost_sledge", "second_letter", "Second Letter", 1)]
    [InlineData("black_mire", "mire_letter", "Peat Cutter’s Board")]
    [InlineData("old_quarry", "quarry_letter", "Foreman’s Log")]
    [InlineData("seed_vault", "vault_letter", "Note on the Gate")]
    public void UseKeyOpensTheLetterAndThePlayerIsFreeAfterwards(
        string place,
        string id,
        string caption,
        int cachesDugOut = 0
    )
    {
        Enter(place, prepare: player => DigOut(player, cachesDugOut));
        var letter = Location.LocationObjects.Single(item => item.LocationObjectId == id);
        Play.Teleport(letter.Get<Vector3Property>("position").Value - Vector3.UnitZ);
        Assert.Same(letter, Hero.UseTarget.Item);

        Press(Key.E, 0.5);
        var dialog = new PlayScreens(Battle).Overlays.CustomNotifyDialog!;
        Play.RunUntil(() => dialog.IsShow, 2);
        Assert.Equal(caption, dialog.Caption.Text);

        dialog.ConfirmButton!.Click();
        Play.Run(1);
        Assert.Equal((false, true), (dialog.IsShow, Hero.States["default"].Activated));
    }

    [Theory]
    [InlineData("Trees_01_1", "buried_cache", 0)]
    [InlineData("black_mire", "sunken_cache", 1)]
    public void CacheIsDugOutFromTheMoundOnce(string place, string id, int cachesDugOut)
    {
        Enter(place, prepare: player => DigOut(player, cachesDugOut));
        var cache = Location.LootObjects.Single(loot => loot.Id == id);
        Play.Teleport(cache.Position - Vector3.UnitZ * 1.2f);
        Assert.Same(cache, Hero.UseTarget.Item);

        Input.Press(Key.E);
        Play.RunUntil(() => cache.UnlockModel.IsUnlocked, 8);
        Input.Release(Key.E);
        Play.RunUntil(() => Battle.DialogsController.CurrentDialog is not null, 3);

        Assert.Equal(12, cache.Inventories.StackAmount("plank"));
        var nextVisit = new LocationModel(Location.Id, Location.Context, []);
        nextVisit.Init(Play.Game.Player!);
        Assert.DoesNotContain(nextVisit.LootObjects, loot => loot.Id == id);
        Assert.Empty(Play.Errors);
    }

    /// <summary>The second cache exists once the forge is built and the first cache is dug out.</summary>
    static void DigOut(Player player, int caches)
    {
        player.Resources["caches_dug_out"].SetAmount(caches);
        player.Quests["quest_15"].Activate();
        player.Quests["quest_15"].IncCounter(player, 1);
    }
}
