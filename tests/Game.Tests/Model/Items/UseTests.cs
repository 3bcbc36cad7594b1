using Emberhold.Framework.Data;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Xunit;

namespace Emberhold.Game.Tests.Model.Items;

public sealed class UseTests : IDisposable
{
    const string Consume = """{"type": "consume"}""";
    const string Never =
        """{"type": "reward", "requirement": {"type": "false"}, "reward": {"type": "note", "text": "no"}}""";
    const string Note = """{"type": "reward", "reward": {"type": "note", "text": "yes"}}""";

    static readonly string[] Needs = ["health", "cold", "hunger", "thirst", "defecate"];

    TestGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>Creates a character with a two-cell bag that holds an item with the given use behaviour.</summary>
    ItemUse Hold(string behaviour, int amount = 3)
    {
        game.Dispose();
        game = new TestGame(
            GameContent.With(
                """
                {
                    "resources": {"coins": {"type": "static_resource"}, "draws": {"type": "static_resource"}},
                    "inventories": {"bag": {"cells": {"0": {"type": "simple"}, "1": {"type": "simple"}}}},
                    "inventory_stacks": {
                        "thing": {"type": "limited", "max_amount": 5, "use_behaviour": BEHAVIOUR},
                        "flask": {"type": "single"},
                        "seed": {"type": "limited", "max_amount": 4}
                    }
                }
                """.Replace("BEHAVIOUR", behaviour)
            )
        );
        game.Player.Add("resources", new ResourceCollection(game.References.ResourceDescriptions, []));
        var character = game.LoadCharacter("""{"0": {"id": "bag"}}""", "{}");
        var cell = character
            .Inventories.Add(game.References.InventoryStacks["thing"].CreateStack(amount))
            .AddedCellInfo!.Cell;
        return new ItemUse(game.Player, null, character, character.Inventories, cell.Stack!);
    }

    static bool Use(ItemUse use)
    {
        var behaviour = use.Stack.GetDescription().UseBehaviour;
        if (!behaviour.Check(use))
            return false;
        behaviour.Use(use);
        return true;
    }

    [Theory]
    // Columns: health, cold, hunger, thirst, defecate.
    [InlineData(""" "hunger": 20 """, "100 0 0 50 50", null)]
    [InlineData(""" "hunger": 20 """, "100 0 50 0 0", "100 0 30 0 0")]
    [InlineData(""" "health": 20 """, "100 50 50 50 50", null)]
    [InlineData(""" "health": 20 """, "90 0 0 0 0", "100 0 0 0 0")]
    [InlineData(""" "cold": 20 """, "100 50 0 0 0", "100 30 0 0 0")]
    [InlineData(""" "thirst": 5, "hunger": 3 """, "100 0 1 0 0", "100 0 0 0 0")]
    [InlineData(""" "thirst": -5 """, "100 0 0 0 0", "100 0 0 5 0")]
    [InlineData(""" "defecate": 5 """, "100 0 0 0 0", "100 0 0 0 5")]
    [InlineData(""" "defecate": 5 """, "0 0 0 0 0", null)]
    [InlineData(""" "hunger": 5, "requirement": {"type": "false"} """, "100 0 50 0 0", null)]
    public void FoodIsNotWasted(string food, string before, string? after)
    {
        var use = Hold($$"""{"type": "food", {{food}} }""");
        foreach (var (need, amount) in Needs.Zip(before.Split(' ')))
            use.Character.Stats[need].SetAmount(int.Parse(amount));
        Assert.Equal(after is not null, Use(use));
        Assert.Equal(after ?? before, string.Join(' ', Needs.Select(need => use.Character.Stats[need].GetAmount())));
    }

    [Fact]
    public void BadFoodCanKill()
    {
        var use = Hold("""{"type": "food", "health": -100}""");
        Assert.True(Use(use));
        Assert.True(use.Character.DropMade);
    }

    [Theory]
    [InlineData($$"""{"type": "composite", "behaviours": [{{Note}}, {{Consume}}]}""", true, "yes", 2)]
    [InlineData($$"""{"type": "composite", "behaviours": [{{Note}}, {{Never}}, {{Consume}}]}""", false, "", 3)]
    [InlineData($$"""{"type": "not_strict_composite", "behaviours": [{{Never}}, {{Note}}]}""", true, "yes", 3)]
    [InlineData($$"""{"type": "not_strict_composite", "behaviours": [{{Never}}]}""", false, "", 3)]
    [InlineData(
        $$"""{"type": "composite_random", "behaviours": [{"behaviour": {{Never}}}, {"weight": 1, "behaviour": {{Note}}}]}""",
        true,
        "yes",
        3
    )]
    [InlineData("""{}""", true, "", 3)]
    public void CompositeBehavioursRunTheirChildren(string behaviour, bool possible, string notes, int left)
    {
        var use = Hold(behaviour);
        Assert.Equal(possible, Use(use));
        Assert.Equal(notes, game.Player.TakeNotes());
        Assert.Equal(left, use.Inventories.StackAmount("thing"));
    }

    [Fact]
    public void ConsumingTheLastUnitClearsTheCell()
    {
        var use = Hold(
            $$"""{"type": "composite", "behaviours": [{"type": "add_resource", "resource": "coins", "amount": 7}, {{Consume}}]}""",
            1
        );
        Assert.True(Use(use));
        Assert.True(use.Inventories.IsEmpty);
        Assert.Equal(7, game.Player.Resource("coins").GetAmount());
    }

    [Fact]
    public void ConsumingTheLastUnitFreesItsCellForTheProduct()
    {
        var use = Hold(
            $$"""{"type": "composite", "behaviours": [{{Consume}}, {"type": "new_item", "item": "flask"}]}""",
            1
        );
        use.Inventories.Add(game.References.InventoryStacks["flask"].CreateStack());
        Assert.True(Use(use));
        Assert.Equal(2, use.Inventories.StackAmount("flask"));
    }

    [Fact]
    public void RandomProductFollowsTheSavedCounter()
    {
        // The counter yields 0, 0.64, 0.72, 0.44.
        var use = Hold(
            """
            {"type": "probability_reward", "random": "draws", "items": [
                {"item": "seed", "weight": 1, "data": {"amount": 1}}, {"item": "flask", "weight": 3}
            ]}
            """
        );
        var chest = new Inventories(null, JsonReader.ReadNode("""{"0": {"id": "bag"}, "1": {"id": "bag"}}"""));
        use = new ItemUse(use.Player, null, use.Character, chest, use.Stack);
        for (var i = 0; i < 4; i++)
            Assert.True(Use(use));
        Assert.Equal((1, 3), (chest.StackAmount("seed"), chest.StackAmount("flask")));
        Assert.Equal(4, use.Player.Resource("draws").GetAmount());
    }
}
