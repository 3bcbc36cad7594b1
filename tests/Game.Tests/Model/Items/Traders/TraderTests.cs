/*
 * Follows goods through a trader's visit: laid on the counter, traded, handed back to the hunter,
 * or kept as leftovers when the bag is full. Rewards and direct calls drive the trader, and many
 * tests save and reload halfway to show that the saved text carries the whole state. The helpers
 * always act on the current trader, which each load replaces both in the field and in the player.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Traders;
using Emberhold.Game.Model.Rules;
using Xunit;

namespace Emberhold.Game.Tests.Model.Items.Traders;

public sealed class TraderTests : IDisposable
{
    /// <summary>
    /// The sizes matter. The counter has two cells, just enough for hide and axe, and the bag has
    /// three. Salt stacks to 4, so a reward of 6 takes two cells. The trader bo sets no recipe.
    /// </summary>
    readonly TestGame game = new(
        GameContent.With(
            """
            {
                "inventories": {
                    "counter": {"cells": {"0": {"type": "simple"}, "1": {"type": "simple"}}},
                    "bag": {"cells": {"0": {"type": "simple"}, "1": {"type": "simple"}, "2": {"type": "simple"}}}
                },
                "inventory_stacks": {
                    "hide": {"type": "limited", "max_amount": 5},
                    "axe": {"type": "durability", "max_durability": 50},
                    "salt": {"type": "limited", "max_amount": 4}
                },
                "traders": {
                    "ane": {"inventory": "counter", "recipe_reward": {"type": "trader_recipe", "recipe": "salt"}},
                    "bo": {"inventory": "counter", "recipe_reward": {}}
                },
                "trader_recipes": {"salt": {
                    "requirement": {},
                    "reward": {"type": "note", "text": "thanks"},
                    "set_price_reward": {"type": "trader_recipe_price", "stacks": [
                        {"type": "limited", "stack_id": "hide", "amount": 2.9},
                        {"type": "durability", "stack_id": "axe", "amount": 1, "durability": 30}
                    ]},
                    "set_reward_reward": {"type": "trader_recipe_reward",
                        "price": {"type": "crossbow_arrow", "stack_id": "salt", "amount": 6}}
                }}
            }
            """
        )
    );

    readonly CharacterModel character;
    PlayerTraderModel trader;

    public TraderTests()
    {
        character = game.Player.Add("character", game.LoadCharacter("""{"0": {"id": "bag"}}""", "{}"));
        // The hunter must be alive, because goods are not handed back at zero health.
        character.Stats["health"].SetAmount(100);
        trader = Load("{}");
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Later assertions read the reloaded trader, so a value missing from the save makes them fail.
    /// </summary>
    PlayerTraderModel Load(string saved) =>
        trader = game.Player.Exchange("trader", new PlayerTraderModel(game.Player, JsonReader.ReadNode(saved)));

    void Award(string reward) =>
        Description.BuildTypedDescription<IReward>(JsonReader.ReadNode(reward)).Award(game.Player);

    /// <summary>
    /// Needs a trader with a counter, so one must have been awarded or loaded first.
    /// </summary>
    void Put(string id, string state) =>
        trader.Inventories!.Add(game.References.InventoryStacks[id].CreateStack(JsonReader.ReadNode(state)));

    [Fact]
    public void TradesGoodsForOthers()
    {
        Award("""{"type": "trader", "trader": "ane"}""");
        Put("hide", """{"amount": 3}""");
        // One point below the required 30, so the trade is refused although an axe is present.
        Put("axe", """{"durability": 29}""");
        Assert.False(trader.CheckTrade());
        trader.Inventories!.RemoveStackAmount("axe", 1);
        Put("axe", """{"durability": 30}""");

        // The hide price of 2.9 is saved as 2, and the reward is written with the type "limited"
        // although the content gives it another type.
        const string saved =
            """{"trader":"ane","recipe_reward":{"type":"limited","stack_id":"salt","amount":6},"inventories":{"0":{"id":"counter","inventory":{"cells":{"0":{"stack_id":"hide","stack":{"amount":3}},"1":{"stack_id":"axe","stack":{"durability":30}}}}}},"recipe_id":"salt","recipe_prices":[{"type":"limited","stack_id":"hide","amount":2},{"type":"durability","stack_id":"axe","amount":1,"durability":30}]}""";
        Assert.Equal(saved, trader.ToSavedText());
        Load(saved);

        // Six units of salt need two cells.
        character.Inventories.Add(game.References.InventoryStacks["axe"].CreateStack());
        character.Inventories.Add(game.References.InventoryStacks["axe"].CreateStack());
        Assert.False(trader.CheckTrade());
        // Two axes leave one of the three cells free. Removing one gives the two cells the salt
        // needs.
        character.Inventories.RemoveStack(0, 0);
        Assert.True(trader.CheckTrade());
        trader.Trade();
        Assert.Equal(6, character.Inventories.StackAmount("salt"));
        // Just the price is taken: of 3 hides 1 remains, and the axe is gone.
        Assert.Equal((1, 0), (trader.Inventories.StackAmount("hide"), trader.Inventories.StackAmount("axe")));
        Assert.Equal("thanks", game.Player.TakeNotes());
        Assert.False(trader.CheckTrade());

        // With room in the bag, clearing the trader hands over the last hide, so nothing is left
        // to save.
        character.Inventories.ClearCells();
        Award("""{"type": "clear_trader"}""");
        Assert.Equal("{}", trader.ToSavedText());
    }

    [Fact]
    public void GoodsComeBackWhenTheTraderLeaves()
    {
        Award("""{"type": "trader", "trader": "ane"}""");
        Put("axe", "{}");
        Put("hide", """{"amount": 5}""");
        for (var i = 0; i < 2; i++)
            character.Inventories.Add(game.References.InventoryStacks["axe"].CreateStack());
        // Each stack fits on its own, but not both.
        Assert.True(trader.CheckLeaveTraderBehaviour());
        // The bag has one free cell. The axe takes it, making 3, and the hides become leftovers.
        trader.Clear();
        Load(trader.ToSavedText());
        Assert.Equal((3, 0), (character.Inventories.StackAmount("axe"), character.Inventories.StackAmount("hide")));

        // The leftovers are returned when the next trader arrives.
        character.Inventories.RemoveStackAmount("axe", 1);
        // One axe was removed, so the hides now fit. They must go to the bag and not to the new
        // trader's counter.
        trader.SetTrader(game.References.Traders["bo"]);
        Assert.Equal(5, character.Inventories.StackAmount("hide"));
        Assert.All(trader.InventoryCells, cell => Assert.True(cell.IsEmpty));
        Assert.False(trader.CheckTrade());
        Assert.Equal(trader.ToSavedText(), Load(trader.ToSavedText()).ToSavedText());
    }

    [Fact]
    public void LeftoversPayForNoLaterTradeAndReturnWhenThereIsRoom()
    {
        Award("""{"type": "trader", "trader": "ane"}""");
        Put("hide", """{"amount": 5}""");
        for (var i = 0; i < 3; i++)
            character.Inventories.Add(game.References.InventoryStacks["axe"].CreateStack());
        // Awarding the same trader again clears the counter. The bag is full of axes, so the hides
        // become leftovers.
        Award("""{"type": "trader", "trader": "ane"}""");
        Load(trader.ToSavedText());
        Put("axe", "{}");
        character.Inventories.ClearCells();
        // The axe is on the counter and the bag has room, so the trade fails only because the
        // leftover hides do not count as payment.
        Assert.False(trader.CheckTrade());

        trader.ReturnLeftovers();

        Assert.Equal(5, character.Inventories.StackAmount("hide"));
        // The opening brace matters: it matches a stored stack, whereas the recipe's price also
        // names hide but begins with "type".
        Assert.DoesNotContain("""{"stack_id":"hide""", trader.ToSavedText());
    }

    [Fact]
    public void GoodsReturnOnceWheneverThePlayerDoesNotBarter()
    {
        Award("""{"type": "trader", "trader": "ane"}""");
        Put("hide", """{"amount": 5}""");
        trader.IsBartering = true;
        // While the player barters, an update must leave the goods on the counter.
        trader.Update();
        Assert.Equal(5, trader.Inventories!.StackAmount("hide"));

        // The game was closed during the barter, and the player wakes up dead.
        Load(trader.ToSavedText());
        character.Stats["health"].SetAmount(0);
        // Goods are not returned to a dead hunter; they wait until health is restored.
        trader.Update();
        Assert.Equal(0, character.Inventories.StackAmount("hide"));
        character.Stats["health"].SetAmount(100);
        trader.Update();
        // Another reload and update must not return the goods again, which would make 10 hides
        // instead of 5.
        Load(trader.ToSavedText()).Update();
        Assert.Equal((5, 0), (character.Inventories.StackAmount("hide"), trader.Inventories!.StackAmount("hide")));
    }

    [Theory]
    [InlineData("ane", 0)]
    [InlineData("ane", 1)]
    [InlineData("", 0)]
    public void GoodsInARemovedInventoryStayInTheSave(string id, int position)
    {
        const string counter =
            """{"id":"counter","inventory":{"cells":{"0":{"stack_id":"hide","stack":{"amount":3}}}}}""";
        const string removed =
            """{"id":"shelf","inventory":{"cells":{"0":{"stack_id":"axe","stack":{"durability":9}}}}}""";
        // The position is that of the inventory whose id the content does not know. The counter
        // takes the other place.
        string[] parts = position == 0 ? [removed, counter] : [counter, removed];
        // The spaces between the last braces are needed, since a longer run of braces would not
        // parse in this kind of string.
        Load($$"""{"trader":"{{id}}","inventories":{"0":{{parts[0]}},"1":{{parts[1]}} } }""");
        // The hides are reachable only when the known inventory comes first and the trader exists.
        // Otherwise they are still kept and are handed over by the clearing below.
        Assert.Equal(position == 0 ? 0 : 3, trader.Inventories?.StackAmount("hide") ?? 0);
        Load(trader.ToSavedText());
        game.TakeReports();
        Assert.Contains(removed, trader.ToSavedText());
        trader.Clear();
        Assert.Equal(3, character.Inventories.StackAmount("hide"));
        // The unknown inventory cannot be handed out, so it must stay in the save even after the
        // trader is cleared.
        Assert.Contains(removed, trader.ToSavedText());
    }

    [Theory]
    [InlineData("""{"type":"durability","stack_id":"axe","amount":1,"durability":0}""", null)]
    [InlineData(
        """{"type":"limited","stack_id":"axe","amount":1,"durability":99}""",
        """{"type":"limited","stack_id":"axe","amount":1}"""
    )]
    public void OrderKindFollowsItsType(string saved, string? written)
    {
        // Only the durability type has a quality rule. The limited order accepts a new axe of 50
        // despite the 99 in its data, and drops that value when saved. A durability of 0 is kept.
        var order = new InventoryItemOrder(JsonReader.ReadNode(saved));
        Assert.True(order.CheckStackQuality(game.References.InventoryStacks["axe"].CreateStack()));
        Assert.Equal(written ?? saved, order.ToSavedText());
    }

    [Fact]
    public void SavePreservesUnknownTraderAndGoods()
    {
        const string saved =
            """{"trader":"cai","inventories":{"0":{"id":"counter","inventory":{"cells":{"0":{"stack_id":"hide","stack":{"amount":3}}}}}},"recipe_id":"furs"}""";
        Load(saved);
        // The unknown trader is reported once, and its id, goods and recipe are written back
        // unchanged.
        Assert.Contains("'cai'", Assert.Single(game.TakeReports()));
        Assert.Equal(saved, trader.ToSavedText());
        Assert.Null(trader.Trader);
        // Leaving returns the goods even though no trader could be resolved.
        trader.LeaveTraderBehaviour();
        Assert.Equal(3, character.Inventories.StackAmount("hide"));
        Assert.DoesNotContain("hide", trader.ToSavedText());
    }
}
