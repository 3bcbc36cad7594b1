using Emberhold.Framework.Data;
using Emberhold.Game.Model.Items;
using Xunit;

namespace Emberhold.Game.Tests.Model.Items;

public sealed class CostCalculatorTests
{
    static readonly InventoryCellCostCalculator Cells = new(
        JsonReader.ReadNode(
            """
            {"wood": {"type": "limited"}, "mud": {"type": "limited"}, "key": {"type": "single"}, "pup": {"type": "pet"},
             "axe": {"type": "durability", "max_durability": 100}, "relic": {"type": "durability"} }
            """
        ),
        JsonReader.ReadNode(
            """{"wood": {"amount": 2}, "key": {"amount": 7}, "axe": {"amount": 4}, "relic": {"amount": 9}, "pup": {"amount": 9} }"""
        )
    );

    [Theory]
    [InlineData("wood", 10)]
    [InlineData("mud", 0)]
    [InlineData("key", 7)]
    [InlineData("axe", 2)]
    [InlineData("relic", 0)]
    [InlineData("pup", 0)]
    [InlineData("", 0)]
    public void CellIsPricedByItsStackType(string id, float cost) =>
        Assert.Equal(
            cost,
            Cells.Calculate(
                JsonReader.ReadNode($$"""{"stack_id": "{{id}}", "stack": {"amount": 5, "durability": 50} }""")
            )
        );

    [Theory]
    [InlineData("chest", 14, 0)]
    [InlineData("ward", 0, 0)]
    [InlineData("throne", 0, 1)]
    public void OnlyKnownStorageFurnitureHasACost(string id, float cost, int errors)
    {
        using var log = new CapturedLog();
        var calculator = new FurnituresCostCalculator(
            Cells,
            JsonReader.ReadNode("""{"chest": {"type": "container"}, "ward": {"type": "shredder"} }""")
        );
        const string part = """{"inventory": {"cells": {"0": {"stack_id": "key"}, "1": {} } } }""";
        var saved = JsonReader.ReadNode(
            $$"""{"description_id": "{{id}}", "building": {"inventories": {"0": {{part}}, "1": {{part}} } } }"""
        );

        Assert.Equal(cost, calculator.Calculate(saved));
        Assert.Equal(errors, log.Lines.Count(line => line == "Furniture not found: throne"));
    }
}
