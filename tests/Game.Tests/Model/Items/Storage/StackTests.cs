/*
 * Checks single stacks apart from any container: changing amounts and durability, merging,
 * cloning, saving and cost. The fixture creates the stacks, with wood limited to 20 and the axe to
 * a durability of 10. Changes that go past a limit are clamped, and the part that was not applied
 * is returned with its sign.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Items.Stacks;
using Xunit;

namespace Emberhold.Game.Tests.Model.Items.Storage;

public sealed class StackTests : InventoryFixture
{
    [Theory]
    [InlineData(15, 10, 20, 5)]
    [InlineData(15, -30, 0, -15)]
    [InlineData(15, int.MaxValue, 20, int.MaxValue - 5)]
    [InlineData(15, 0, 15, 0)]
    public void ChangeAmountClampsAndReturnsRemainder(int amount, int diff, int expected, int rest)
    {
        var wood = Stack("wood", amount);
        var events = new List<string>();
        wood.AmountChanged += (_, oldAmount, newAmount) => events.Add($"{oldAmount} to {newAmount}");
        wood.Changed += _ => events.Add("changed");
        Assert.Equal(rest, wood.ChangeAmount(diff));
        Assert.Equal(expected, wood.GetAmount());
        // The amount event comes before the general one, and a change of 0 raises neither.
        Assert.Equal(diff == 0 ? [] : [$"{amount} to {expected}", "changed"], events);
    }

    [Theory]
    [InlineData(20, -30, 0, -10)]
    [InlineData(9, 5, 10, 4)]
    public void AddDurabilityClampsAndReturnsRemainder(int durability, int diff, int expected, int rest)
    {
        // Saved durability above the maximum is clamped on load.
        var axe = Worn("axe", durability);
        // An axe saved at 20 starts at 10, so removing 30 leaves -20 rather than the -10 in the
        // test data.
        Assert.Equal(durability > 10 ? rest - 10 : rest, axe.AddDurability(diff));
        Assert.Equal(expected, axe.Durability);
    }

    [Fact]
    public void AFractionOfTheMaximumIsRoundedDown()
    {
        var axe = Worn("axe", 10);
        // 0.19 of 10 is 1.9, which is cut to 1, so 9 remains.
        axe.ReduceDurabilityByFractionOfMax(0.19);
        Assert.Equal(9, axe.Durability);
    }

    [Fact]
    public void OnlyCountableStacksOfTheSameItemMerge()
    {
        var wood = Stack("wood", 15);
        var more = Stack("wood", 8);
        Assert.True(wood.CheckMerge(more));
        wood.Merge(more);
        // 15 + 8 exceeds the limit by 3, and these stay in the source stack.
        Assert.Equal((20, 3), (wood.GetAmount(), more.GetAmount()));
        Assert.False(wood.CheckMerge(Stack("berry", 1)));
        Assert.False(Stack("axe").CheckMerge(Stack("axe")));
        Assert.Throws<NotSupportedException>(() => Stack("key").Merge(Stack("key")));
    }

    [Fact]
    public void StackSavedAboveItsMaximumKeepsItsAmount()
    {
        // An amount above the limit is kept on load, unlike durability. Nothing can be added to
        // such a stack, so the merge moves nothing and adding 3 returns all 3, but it can still
        // shrink.
        var wood = Game.References.InventoryStacks["wood"].CreateStack(new DataNode { ["amount"] = 147 });
        var more = Stack("wood", 5);
        wood.Merge(more);
        Assert.Equal((147, 5), (wood.GetAmount(), more.GetAmount()));
        Assert.Equal(3, wood.ChangeAmount(3));
        wood.ChangeAmount(-1);
        Assert.Equal(146, wood.Clone().GetAmount());
    }

    [Theory]
    [InlineData("wood", """{"amount":7}""")]
    [InlineData("key", "{}")]
    [InlineData("axe", """{"durability":0}""")]
    public void CloneAndSavePreserveState(string id, string saved)
    {
        var stack = Game.References.InventoryStacks[id].CreateStack(JsonReader.ReadNode(saved));
        Assert.Equal(saved, stack.ToSavedText());
        var copy = stack.Clone();
        Assert.Equal(saved, copy.ToSavedText());
        // Changing the copy must not reach the stack it was made from.
        copy.ChangeAmount(-1);
        Assert.Equal(saved, stack.ToSavedText());
    }

    [Theory]
    [InlineData("wood", 12, 6)]
    [InlineData("key", 1, 0)]
    [InlineData("axe", 10, 10)]
    [InlineData("axe", 3, 3)]
    [InlineData("axe", 1, 2)]
    public void CostScalesWithAmountOrDurability(string id, int left, float cost)
    {
        var stack = Stack(id, left);
        // A new axe has durability 10, so adding left - 10 brings it to the wanted value: for 3 it
        // loses 7. The last case shows that an axe at 1 costs 2, not 1.
        if (stack is IDurabilityInventoryStack worn)
            worn.AddDurability(left - 10);
        Assert.Equal(cost, stack.GetCost());
    }
}
