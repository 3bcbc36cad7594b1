/*
 * Tests the player's named inventory sets and the requirements, rewards and prices that refer to
 * them by id. Each test loads a set model into the player and keeps the box it returns. It then
 * builds a rule from JSON and applies it to the player, so the rule has to find that same box
 * through the player. Results are read from the box or its saved text.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Persistence;
using Xunit;

namespace Emberhold.Game.Tests.Model.Items.Storage;

public sealed class PlayerInventoriesTests : IDisposable
{
    readonly TestGame game = new(
        """
        {
            "player_inventories": {"box": {"inventory": "box"}, "pets": {"inventory": "box"}},
            "inventories": {"box": {"cells": {"0": {"type": "simple"}, "1": {"type": "simple"}}}},
            "inventory_stacks": {
                "axe": {"type": "durability", "max_durability": 50},
                "key": {"type": "single"},
                "wood": {"type": "limited", "max_amount": 10}
            }
        }
        """
    );

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Replaces the player's model and returns the box of the new one. A box from an earlier call
    /// no longer belongs to the player.
    /// </summary>
    IInventories Load(string saved) =>
        game
            .Player.Exchange("player_inventories", new PlayerInventoriesModel(game.Player, JsonReader.ReadNode(saved)))
            .Get("box");

    [Fact]
    public void SetsStartWithTheirPartAndMarkTheSaveDirty()
    {
        // The save names only "sold", which the content does not define. That entry is kept as it
        // was, and both defined sets are added with their starting part.
        const string initial =
            """{"box":{"0":{"id":"box","inventory":{"cells":{}}}},"pets":{"0":{"id":"box","inventory":{"cells":{}}}},"sold":{"0":{}}}""";
        var box = Load("""{"sold": {"0": {}}}""");
        Assert.Equal(initial, game.Player.Get<PlayerInventoriesModel>("player_inventories").ToSavedText());
        box = Load(initial);
        Assert.Equal(2, box.CellsCount());
        // The flag is static and may already be set by earlier work, so it is cleared to show that
        // adding the key sets it.
        CryptoManager.Dirty = false;
        box.Add(game.References.InventoryStacks["key"].CreateStack());
        Assert.True(CryptoManager.Dirty);
    }

    [Theory]
    [InlineData("""{"type": "player_inventory_cell_not_empty", "inventories": "box"}""", true)]
    [InlineData("""{"type": "player_inventory_cell_not_empty", "inventories": "box", "cell": 1}""", false)]
    [InlineData("""{"type": "player_inventory_pet_perk", "inventories": "box", "perk": ""}""", false)]
    [InlineData("""{"type": "empty_player_inventory", "inventory": "box"}""", false)]
    [InlineData("""{"type": "empty_player_inventory", "inventory": "pets"}""", true)]
    public void RequirementChecksPlayerInventory(string requirement, bool expected)
    {
        // The key lands in cell 0 of the box. Cell 1 and the whole pets set stay empty, which
        // decides the expected values.
        Load("{}").Add(game.References.InventoryStacks["key"].CreateStack());
        Assert.Equal(
            expected,
            Description
                .BuildTypedDescription<IRequirement>(JsonReader.ReadNode(requirement))
                .Check(game.Player, Arguments.None)
        );
    }

    [Theory]
    [InlineData(""" "player_inventory_single_stack", "stack": "key" """, """{"stack_id":"key","stack":{}}""")]
    [InlineData(
        """ "player_inventory_single_stack", "stack": "wood" """,
        """{"stack_id":"wood","stack":{"amount":1}}"""
    )]
    [InlineData(
        """ "player_inventory_limited_stack", "stack": "wood", "amount": 2.9 """,
        """{"stack_id":"wood","stack":{"amount":2}}"""
    )]
    [InlineData(
        """ "player_inventory_durability_stack", "stack": "axe", "durability": {"type": "single", "amount": 35} """,
        """{"stack_id":"axe","stack":{"durability":35}}"""
    )]
    [InlineData(""" "player_clear_inventory" """, null)]
    public void RewardChangesPlayerInventory(string reward, string? cell)
    {
        // The box starts empty, so the first cell shows just what the reward put there. The amount
        // 2.9 is cut to 2, and a null expectation means the cell holds nothing.
        var box = Load("{}");
        Rule<IReward>(reward).Award(game.Player);
        Assert.Equal(
            cell,
            box.InventoryParts[0].Cells[0].Stack is null ? null : box.InventoryParts[0].Cells[0].ToSavedText()
        );
    }

    [Theory]
    [InlineData("""{"wood": 3}""", true, 0)]
    [InlineData("""{"wood": 5}""", false, 0)]
    [InlineData("{}", true, 3)]
    public void PriceTakesFromPlayerInventoryAndIsRefundable(string stacks, bool possible, int left)
    {
        // The box holds 3 wood. A price of 3 leaves 0 and an empty price leaves 3. A price of 5
        // fails the check, yet paying it still takes the 3 that are there.
        var box = Load("{}");
        box.Add(game.References.InventoryStacks["wood"].CreateStack(3));
        var price = Rule<IPrice>($""" "player_inventory", "stacks": {stacks} """);
        Assert.Equal(possible, price.Check(game.Player, Arguments.None));
        // The requirement of the same type must give the same answer as the price.
        Assert.Equal(possible, Rule<IRequirement>($""" "player_inventory", "stacks": {stacks} """).Check(game.Player));
        var refund = price.Pay(game.Player, Arguments.None);
        Assert.Equal(left, box.StackAmount("wood"));
        // The refund may be null, and then nothing is invoked. Either way the box must be back at
        // 3 wood, even after a price that could not be paid in full.
        refund?.Invoke();
        Assert.Equal(3, box.StackAmount("wood"));
    }

    /// <summary>
    /// The text goes in right after "type":, so it begins with the quoted type name and may go on
    /// with further properties. The inventory is always the box.
    /// </summary>
    static T Rule<T>(string json)
        where T : class =>
        Description.BuildTypedDescription<T>(JsonReader.ReadNode($$"""{"inventory": "box", "type": {{json}}}"""));
}
