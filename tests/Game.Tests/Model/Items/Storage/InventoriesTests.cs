using Emberhold.Framework.Data;
using Emberhold.Game.Model.Items.Storage;
using Xunit;

namespace Emberhold.Game.Tests.Model.Items.Storage;

public sealed class InventoriesTests : InventoryFixture
{
    [Theory]
    [InlineData("bag", "wood 15, wood 10, key", 20, "wood 20, wood 20, key", false, 5)]
    [InlineData("bag", "wood 15, wood 10, key", 12, "wood 20, wood 17, key", true, 0)]
    [InlineData("bag", "wood 15, , key", 12, "wood 20, wood 7, key", true, 7)]
    [InlineData("bag", "wood 15, , ", 0, "wood 15, , ", true, 0)]
    [InlineData("hearth", "wood 15, , ", 12, "wood 20, wood 7, ", true, 7)]
    public void AddTopsUpStacksBeforeUsingAnEmptyCell(
        string parts,
        string before,
        int amount,
        string after,
        bool result,
        int rest
    )
    {
        var bag = Hold(parts, before);
        var wood = Stack("wood", amount);
        var added = bag.Add(wood);
        Assert.Equal((after, result, rest), (Describe(bag), added.Result, wood.GetAmount()));
        Assert.NotSame(wood, added.AddedCellInfo?.Cell.Stack);
    }

    [Fact]
    public void AddToWritableSkipsReadOnlyCells()
    {
        // The read-only ash cell comes first, so no stack in the hearth is topped up.
        var hearth = Hold("hearth bag", "wood 5, wood 5, , , , ");
        var info = hearth.AddToWritable(Stack("wood", 4)).AddedCellInfo!;
        Assert.Equal("wood 5, wood 5, , wood 4, , ", Describe(hearth));
        Assert.Equal((1, 0), (info.PartIndex, info.CellIndex));
        Assert.False(Hold("hearth").CheckAddStack(Stack("key")));
        Assert.False(Hold("hearth").AddToWritable(Stack("key")).Result);
    }

    [Theory]
    [InlineData("wood 5, , wood 9", 5, ", , wood 9")]
    [InlineData("wood 5, , wood 9", 6, ", , wood 8")]
    [InlineData("wood 5, key, wood 9", 99, ", key, ")]
    public void RemovesInCellOrder(string before, int amount, string after)
    {
        var bag = Hold("bag", before);
        bag.RemoveStackAmount("wood", amount);
        Assert.Equal(after, Describe(bag));
    }

    [Theory]
    [InlineData("wood 7, , key", true, "wood 4, wood 3, key")]
    [InlineData("wood 2, , key", true, "wood 1, wood 1, key")]
    [InlineData("wood 1, , key", false, "")]
    [InlineData("wood 7, key, key", false, "")]
    [InlineData("key, , ", false, "")]
    public void SplitsInHalves(string before, bool possible, string after)
    {
        var bag = Hold("bag", before);
        Assert.Equal(possible, bag.CheckSplit(0, 0));
        if (!possible)
            return;
        bag.Split(0, 0);
        Assert.Equal(after, Describe(bag));
    }

    [Theory]
    // Onto an empty cell, a different item, and the same item.
    [InlineData("bag", "wood 5", 0, "bag", "", 0, ", , ", "wood 5, , ")]
    [InlineData("bag", "wood 5", 0, "bag", "key", 0, "key, , ", "wood 5, , ")]
    [InlineData("bag", "wood 5", 0, "bag", "wood 9", 0, ", , ", "wood 14, , ")]
    // Overflow moves to other cells, or stays in the source if it does not fit.
    [InlineData("bag", "wood 9", 0, "bag", "wood 15", 0, ", , ", "wood 20, wood 4, ")]
    [InlineData("bag", "wood 9", 0, "bag", "wood 15, wood 18, key", 0, "wood 2, , ", "wood 20, wood 20, key")]
    // A read-only cell can be dragged from, but not dropped on or swapped with.
    [InlineData("hearth", "wood 5", 0, "bag", "wood 9", 0, ", , ", "wood 14, , ")]
    [InlineData("hearth", "wood 5", 0, "bag", "key", 0, null, null)]
    [InlineData("bag", "wood 5", 0, "hearth", "", 0, null, null)]
    [InlineData("bag", "wood 5", 0, "hearth", ",,berry 2", 2, null, null)]
    [InlineData("bag", "key", 0, "hearth", ",wood 5", 1, null, null)]
    [InlineData("bag", "", 0, "bag", "key", 0, null, null)]
    public void DragMovesMergesSwapsOrIsRejected(
        string fromPart,
        string from,
        int fromCell,
        string toPart,
        string to,
        int toCell,
        string? fromAfter,
        string? toAfter
    )
    {
        var source = Hold(fromPart, from);
        var target = Hold(toPart, to);
        Assert.Equal(toAfter is not null, source.CheckDragItemTo(0, fromCell, target, 0, toCell));
        if (toAfter is null)
            return;
        source.DragItemTo(0, fromCell, target, 0, toCell, true);
        Assert.Equal((fromAfter, toAfter), (Describe(source), Describe(target)));
    }

    [Fact]
    public void DragRaisesEventsInOrder()
    {
        var from = Hold("bag", "wood 9");
        var to = Hold("bag", "wood 15");
        var events = new List<string>();
        Listen(from, "from");
        Listen(to, "to");
        from.DragItemTo(0, 0, to, 0, 0, true);
        Assert.Equal(
            [
                "from before",
                "to before",
                // Five units merge and the rest form a new stack.
                "to after",
                "from after",
                "to before",
                "to after",
                "to after",
                // Then the source cell is cleared.
                "from before",
                "from after",
                "from after",
                "from after",
                "to after",
            ],
            events
        );

        void Listen(IInventories inventories, string name)
        {
            inventories.InventoryChange += _ => events.Add($"{name} before");
            inventories.InventoryChanged += _ => events.Add($"{name} after");
        }
    }

    [Fact]
    public void MoveLeavesOverflowInTheSource()
    {
        var from = Hold("bag", "axe, wood 9, key");
        Assert.False(from.TryMoveTo(Hold("bag", "key"), 0));
        Assert.Equal("axe, wood 9, key", Describe(from));

        var hearth = Hold("hearth", ", wood 15");
        from.RemoveStack(0, 2);
        Assert.False(from.TryMoveTo(hearth, 0.5));
        Assert.Equal((", wood 4, ", "axe, wood 20, "), (Describe(from), Describe(hearth)));
    }

    [Fact]
    public void MoveReducesDurabilityAndDropsBrokenItems()
    {
        var from = Hold("bag", "axe, heirloom, wood 3");
        var to = Hold("bag");
        Assert.True(from.TryMoveTo(to, 1));
        Assert.Equal((", , ", "heirloom, wood 3, "), (Describe(from), Describe(to)));
        Assert.Contains("\"durability\":0", to.ToSavedText());
    }

    [Fact]
    public void SavePreservesUnknownItemsCellsAndParts()
    {
        const string saved = """
            {"0":{"id":"bag","inventory":{"cells":{
                "0":{"stack_id":"wood","stack":{"amount":4}},
                "2":{"stack_id":"lantern","stack":{"oil":3}},
                "9":{"stack_id":"wood","stack":{"amount":2}}
            }}},
            "1":{"id":"hearth","inventory":{"cells":{}}},
            "2":{"id":"sledge","inventory":{"cells":{"0":{"stack_id":"key","stack":{}}}}}}
            """;
        var text = string.Concat(saved.Where(letter => !char.IsWhiteSpace(letter)));
        var bag = Load(text);
        Assert.Equal("wood 4, , , , , ", Describe(bag));
        Assert.Equal(3, Game.TakeReports().Count);
        Assert.Equal(text, bag.ToSavedText());

        // Another item temporarily occupies the unknown lantern's cell.
        bag.Add(Stack("key"));
        bag.Add(Stack("axe"));
        bag = Load(bag.ToSavedText());
        Assert.Equal("wood 4, key, axe, , , ", Describe(bag));
        bag.RemoveStackAmount("key", 1);
        bag.RemoveStackAmount("axe", 1);
        Assert.Equal(text, Load(bag.ToSavedText()).ToSavedText());

        IInventories Load(string json) => new Inventories(null, JsonReader.ReadNode(json));
    }
}
