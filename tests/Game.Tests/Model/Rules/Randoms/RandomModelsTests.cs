/*
 * Checks the saved random generators: the values they draw, how their seeds move and what is
 * written back. The constructor loads three definitions and a saved text that matches them only in
 * part, and each test takes the generator it needs by id. The exact numbers pin the sequence, so a
 * change to the seed arithmetic or the formula shows up here.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Randoms;
using Emberhold.Game.Persistence;
using Emberhold.Game.Unused;
using Xunit;

namespace Emberhold.Game.Tests.Model.Rules.Randoms;

public class RandomModelsTests
{
    readonly RandomModels randoms;

    public RandomModelsTests()
    {
        // Has to run before the descriptions below are built, as their "type" is looked up among
        // the registered types.
        FactoryManager.Init();
        // "new" is defined but has no saved seed, while "gone" has a seed but no definition.
        randoms = new RandomModels(
            Description.CreateDescriptions<RandomModelsDescription>(
                JsonReader.ReadNode(
                    """{"loot": {"type": "sin"}, "shop": {"type": "set_sin"}, "new": {"type": "sin"}}"""
                )
            ),
            JsonReader.ReadNode("""{"loot": 1, "shop": 7, "gone": 9}""")
        );
    }

    [Fact]
    public void SequenceResumesFromTheSavedSeed()
    {
        var loot = randoms["loot"];
        Assert.Equal(0.6424560546875, loot.GetDouble(false));
        // The draw before left the seed alone, so this one uses the same 0.642, and 0.642 of 10
        // gives 6. The draws with true move the sequence on.
        Assert.Equal(6, loot.GetInt(10, false));
        Assert.Equal(0.716156005859375, loot.GetDouble(true));
        // Skips one value of the sequence, so the next draw is not the one that directly follows
        // 0.716.
        loot.NextSeed();
        Assert.Equal(0.191680908203125, loot.GetDouble(true));
        Assert.Equal(5, loot.FromRange(5, 5, true));
        Assert.Throws<ArgumentOutOfRangeException>(() => loot.GetInt(-1, false));
    }

    [Fact]
    public void TransactionalDrawsAreSavedOnlyOnCommit()
    {
        var shop = (SetSinRandomModel)randoms["shop"];
        CryptoManager.Dirty = false;
        var first = shop.GetDouble(true);
        shop.GetDouble(true);
        Assert.Equal(7, shop.Seed);
        Assert.False(CryptoManager.Dirty);
        // Drops both draws, so the sequence starts again from 7. The one draw repeated below is
        // then committed, which gives 8.
        shop.ResetSeed();
        Assert.Equal(first, shop.GetDouble(true));
        shop.SaveCurrentSeed();
        Assert.Equal(8, shop.Seed);
        Assert.True(CryptoManager.Dirty);
    }

    [Fact]
    public void UnknownGeneratorTypeThrowsOnLoad() =>
        Assert.Contains(
            "'dice'",
            Assert
                .Throws<KeyNotFoundException>(() =>
                    new RandomModelsDescription("loot", new DataNode { ["type"] = "dice" })
                )
                .Message
        );

    [Fact]
    public void SavesTheSeedsOfDefinedGenerators()
    {
        Assert.InRange(randoms["new"].Seed, 1, 49999);
        // "gone" is left out, and "new" is written with the seed it was given on load.
        Assert.Equal($$"""{"loot":1,"shop":7,"new":{{randoms["new"].Seed}}}""", randoms.ToSavedText());
    }
}
