using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Xunit;

namespace Emberhold.Game.Tests.Model.Items.Storage;

public sealed class InventoryRuleTests : InventoryFixture
{
    readonly TestEntity hero;
    readonly Arguments arguments;

    public InventoryRuleTests()
    {
        hero = Game.Player.Add("character", new TestEntity("hero", Game.Context));
        arguments = new()
        {
            ["player"] = Game.Player,
            ["stack"] = "wood",
            ["amount"] = 45L,
            ["inventory_id"] = "inventories",
            ["part_id"] = 0L,
            ["cell_id"] = 0L,
        };
    }

    static T Rule<T>(string json)
        where T : class =>
        Description.BuildTypedDescription<T>(JsonReader.ReadNode($"{{'type': {json}}}".Replace('\'', '"')));

    void Carry(string bag, string worn = "")
    {
        hero.Add("inventories", Hold("bag", bag));
        hero.Add("equip", Hold("bag", worn));
    }

    string DescribeAll() => $"{Describe(hero.Bag())} | {Describe(hero.Equipment())}".Replace(", ", ",").Trim();

    [Theory]
    [InlineData(
        "'limited_inventory_stack', 'stack': 'wood', 'amount': 250",
        "wood 5,,axe | ,,",
        "wood 20,wood 5,axe | ,,",
        "20+0"
    )]
    [InlineData(
        "'limited_inventory_stack', 'stack': 'wood', 'amount': 8",
        "wood 15,key,axe | ,,",
        "wood 20,key,axe | ,,",
        "8+3"
    )]
    [InlineData("'single_inventory_stack', 'stack': 'wood', 'inventory': 'equip'", ",, | ,,", ",, | wood 1,,", "")]
    [InlineData("'durability_inventory_stack', 'stack': 'axe', 'durability': 1000", ",, | ,,", "axe,, | ,,", "")]
    [InlineData("'inbox_stack_take'", ",, | ,,", "wood 20,wood 20,wood 5 | ,,", "")]
    public void RewardGivesItemsToThePlayer(string json, string before, string after, string result)
    {
        var held = before.Split(" | ");
        Carry(held[0], held[1]);
        var outcome = Rule<IReward>(json).Award(Game.Player, arguments);
        Assert.Equal(after, DescribeAll());
        Assert.Equal(
            result,
            outcome is LimitedInventoryStackRewardResult sum ? $"{sum.AddAmount}+{sum.RestAmount}" : ""
        );
    }

    [Theory]
    [InlineData("'entity_limited_inventory_stack', 'stack': 'wood', 'amount': 2", "wood 7,key,axe | heirloom,axe,")]
    [InlineData(
        "'entity_limited_inventory_stack_cell', 'stack': 'wood', 'amount': 9, 'cell': 1",
        "wood 5,key,axe | heirloom,axe,"
    )]
    [InlineData(
        "'entity_single_inventory_stack_cell', 'stack': 'key', 'cell': 2, 'inventory': 'equip'",
        "wood 5,key,axe | heirloom,axe,key"
    )]
    [InlineData("'entity_single_inventory_stack_cell', 'stack': 'key', 'cell': 0", "wood 5,key,axe | heirloom,axe,")]
    [InlineData("'add_stack_amount', 'stack': 'wood', 'amount': -5", ",key,axe | heirloom,axe,")]
    [InlineData("'add_stack_amount', 'stack': 'key', 'amount': -5", "wood 5,key,axe | heirloom,axe,")]
    [InlineData("'add_inventory', 'inventory': 'bag'", "wood 5,key,axe,,, | heirloom,axe,")]
    [InlineData(
        "'remove_stack', 'stack_id': 'wood', 'amount': {'type': 'single', 'amount': 7}",
        ",key,axe | heirloom,axe,"
    )]
    [InlineData(
        "'cell_remove_stack', 'stack_id': 'wood', 'amount': {'type': 'single', 'amount': 2}",
        "wood 3,key,axe | heirloom,axe,"
    )]
    [InlineData("'clear_cell'", "wood 5,key,axe | ,axe,")]
    [InlineData("'clear_inventory'", ",, | heirloom,axe,")]
    // Unbreakable items stay.
    [InlineData("'decrease_durability', 'durability_multiplier': 0", "wood 5,key,axe | heirloom,,")]
    [InlineData(
        "'decrease_inventory_stack_durability', 'cell_index': 1, 'durability': {'type': 'single', 'amount': 10}",
        "wood 5,key,axe | heirloom,,"
    )]
    [InlineData("'take_all_items_from_player'", "wood 5,key,axe | heirloom,axe,")]
    public void RewardChangesEntityInventory(string json, string after)
    {
        Carry("wood 5,key,axe", "heirloom,axe");
        Rule<IReward>(json).Award(hero, arguments);
        Assert.Equal(after, DescribeAll());
    }

    [Theory]
    [InlineData("", "wood 20, wood 3, key", ",,axe | heirloom,,")]
    [InlineData(", 'spared_tags': ['fuel']", "wood 18, key, axe", "wood 5,, | heirloom,,")]
    public void RobberTakesOnlyWhatFits(string spared, string loot, string left)
    {
        Carry("wood 5,key,axe", "heirloom,,");
        var robber = new TestEntity("robber", Game.Context);
        robber.Add("inventories", Hold("bag", "wood 18,,"));
        Rule<IReward>($"'take_all_items_from_player'{spared}").Award(robber, arguments);
        Assert.Equal(loot, Describe(robber.Bag()));
        Assert.Equal(left, DescribeAll());
    }

    [Fact]
    public void TheWeakestToolWearsFirst()
    {
        Carry(",,");
        hero.Bag().Add(Worn("axe", 5));
        hero.Equipment().Add(Worn("axe", 3));
        hero.Equipment().Add(Worn("axe", 0));
        var price = Rule<IPrice>("'gathering_tool_durability', 'tool_tag': 'tool'");
        Assert.True(price.Check(Game.Player, Arguments.None));

        var wear = Rule<IReward>("'gathering_tool', 'tool_tag': 'tool', 'diff': -3");
        wear.Award(Game.Player);
        Assert.Equal("axe,, | axe,,", DescribeAll());
        wear.Award(Game.Player);
        wear.Award(Game.Player);
        Assert.Equal(2, ((IDurabilityInventoryStack)hero.Bag().InventoryParts[0].Cells[0].Stack!).Durability);
        wear.Award(Game.Player);
        wear.Award(Game.Player);
        Assert.Equal(",, | ,,", DescribeAll());
        Assert.False(price.Check(Game.Player, Arguments.None));
    }

    [Theory]
    [InlineData("'stack_inventory', 'stack_id': 'wood', 'amount': {'type': 'single', 'amount': 5.9}", true)]
    [InlineData("'stack_inventory', 'stack_id': 'wood', 'amount': {'type': 'single', 'amount': 6}", false)]
    [InlineData(
        "'stack_inventory', 'inventory': 'equip', 'stack_id': 'key', 'amount': {'type': 'single', 'amount': 1}",
        true
    )]
    [InlineData("'is_stack_equipped', 'stacks': ['key', 'axe']", true)]
    [InlineData("'is_stack_equipped', 'stacks': ['key'], 'cell_index': 1", false)]
    [InlineData("'is_stack_equipped', 'stacks': ['key'], 'cell_index': 9", false)]
    [InlineData("'is_stack_equipped'", false)]
    [InlineData("'gathering_tool', 'tool_tag': 'tool'", true)]
    [InlineData("'gathering_tool', 'tool_tag': 'fuel'", false)]
    [InlineData("'inventory_empty_slot', 'reward_stack': 'wood'", true)]
    [InlineData("'inventory_empty_slot', 'reward_stack': 'key'", false)]
    [InlineData("'inventory_empty_slot', 'reward_stack': 'key', 'price_stacks': {'berry': 1, 'wood': 5}", true)]
    [InlineData("'inventory_empty_slot', 'reward_stack': 'key', 'price_stacks': {'wood': 4}", false)]
    [InlineData(
        "'player_character', 'requirement': {'type': 'entity_inventory_empty_slot', 'reward_stack': 'wood'}",
        true
    )]
    [InlineData("'player_character', 'requirement': {'type': 'stack_id', 'stack': 'wood'}", true)]
    [InlineData("'player_character', 'requirement': {'type': 'inventory_is_empty'}", false)]
    [InlineData(
        "'player_character', 'requirement': {'type': 'cell_stack_inventory', 'stack_id': 'wood', "
            + "'amount': {'type': 'single', 'amount': 6}}",
        false
    )]
    public void RequirementChecksInventory(string json, bool expected)
    {
        Carry("wood 5,axe,berry 3", "key");
        Assert.Equal(expected, Rule<IRequirement>(json).Check(Game.Player, arguments));
    }

    [Theory]
    [InlineData("'inventory_cost'", 12.5)]
    [InlineData("'inventory_stack', 'stack_id': 'wood'", 5)]
    [InlineData("'player_inventory_empty_cells'", 1)]
    [InlineData("'builder_container_weight', 'default_loot_weight': 2, 'loot_weight': {'wood': 3}", 17)]
    public void AnAmountCountsItems(string json, double expected)
    {
        Carry("wood 5,axe,");
        Assert.Equal(expected, Rule<IAmount>(json).Generate(hero));
    }

    [Fact]
    public void PriceTakesFromBagThenEquipmentAndIsRefundable()
    {
        Carry("wood 4,axe", "wood 5");
        ((IDurabilityInventoryStack)hero.Bag().GetStacksById<IInventoryStack>("axe")[0]).AddDurability(-7);
        var price = Rule<IPrice>("'inventory_stacks', 'stacks': {'wood': 5, 'axe': 1}, 'modifier': 1.5");
        Assert.True(price.Check(Game.Player, Arguments.None));
        var refund = price.Pay(Game.Player, Arguments.None);
        Assert.Equal(",, | wood 2,,", DescribeAll());
        Assert.False(price.Check(Game.Player, Arguments.None));
        refund!();
        Assert.Equal("wood 4,axe, | wood 5,,", DescribeAll());
        Assert.Equal(3, ((IDurabilityInventoryStack)hero.Bag().GetStacksById<IInventoryStack>("axe")[0]).Durability);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ObserverNotifiesOnThresholdCrossings(bool isPrice)
    {
        Carry("wood 4,,");
        IRuleObserver observer = isPrice
            ? Rule<IPrice>("'inventory_stacks', 'stacks': {'wood': 5}").Observe(Game.Player)
            : Rule<IRequirement>("'stack_inventory', 'stack_id': 'wood', 'amount': {'type': 'single', 'amount': 5}")
                .Observe(Game.Player);
        var outcome = "";
        observer.Completed += _ => outcome += '+';
        observer.Incompleted += _ => outcome += '-';
        observer.Attach();
        hero.Bag().Add(Stack("wood", 1));
        hero.Bag().Add(Stack("wood", 1));
        hero.Bag().RemoveStackAmount("wood", 3);
        observer.Detach();
        hero.Bag().Add(Stack("wood", 10));
        Assert.Equal("+-", outcome);
    }
}
