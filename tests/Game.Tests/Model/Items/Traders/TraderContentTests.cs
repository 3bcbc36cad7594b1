/*
 * Plays every trader recipe in the unmodified game content up to its trade limit. For each recipe
 * the test resets the trade count, selects the recipe through a reward, then repeatedly supplies
 * the price, trades and looks for the goods in the bag. One more attempt must be refused, and the
 * whole run must produce no reports.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Tests.Model.Players;
using Xunit;

namespace Emberhold.Game.Tests.Model.Items.Traders;

/// <summary>Tests of the shipped trader data.</summary>
public sealed class TraderContentTests : IDisposable
{
    readonly TestGame game = new(GameContent.With());

    public void Dispose() => game.Dispose();

    [Fact]
    public void EveryRecipeTradesUpToItsLimit()
    {
        var player = game.LoadPlayer();
        var trader = player.PlayerTraderModel;
        Award(player, """{"type": "trader", "trader": "pedlar"}""");
        Assert.True(trader.CheckTraderInfo());
        // Taken from the recipe the pedlar starts with and used for all recipes.
        var limit = game.References.TraderRecipesView[trader.RecipeId].TradeMaxCount;

        foreach (var recipe in game.References.TraderRecipes.Keys)
        {
            // Trading uses up this resource, so it is refilled before each recipe.
            Award(player, $$"""{"type": "set_resource", "resource": "trade_max_count", "amount": {{limit}}}""");
            Award(player, $$"""{"type": "trader_recipe", "recipe": "{{recipe}}"}""");
            for (var trade = 0; trade < limit; trade++)
            {
                // Makes room for the reward and removes the previous one, so the check after the
                // trade can only find new goods.
                player.Character.Inventories.ClearCells();
                // The counter must be short of the price here, which also shows that the previous
                // trade took its payment.
                Assert.False(trader.CheckTrade());
                foreach (var price in trader.RecipePriceItems!)
                    trader.Inventories!.Give(price.ItemId, price.Amount);
                Assert.True(trader.CheckTrade());
                trader.Trade();
                Assert.True(player.Character.Inventories.CheckStackOrder(trader.RecipeReward!));
            }
            // Supplies the price once more, so the refusal below cannot come from missing goods.
            foreach (var price in trader.RecipePriceItems!)
                trader.Inventories!.Give(price.ItemId, price.Amount);
            Assert.False(trader.CheckTrade());
            // The unused payment must not count towards the next recipe.
            trader.Inventories!.ClearCells();
        }
        Assert.Empty(game.TakeReports());
    }

    static void Award(Player player, string reward) =>
        Description.BuildTypedDescription<IReward>(JsonReader.ReadNode(reward)).Award(player);
}
