using Emberhold.Game.Model;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Cells;
using Xunit;

namespace Emberhold.Game.Tests.Model.Items;

public sealed class ItemContentTests
{
    /// <summary>
    /// Every item has a record in each item family, and only equippable items carry an equipment slot's tag.
    /// </summary>
    [Fact]
    public void EveryItemIsComplete()
    {
        GameContent.RegisterTypes();
        var references = References.LoadLocally();
        Assert.Equal(references.InventoryStacks.Keys.Order(), references.Items.Keys.Order());
        Assert.Equal(references.InventoryStacks.Keys.Order(), references.InventoryStackViews.Keys.Order());
        var equipTags = references
            .Inventories.Values.SelectMany(part => part.Cells.Values)
            .Where(cell => cell.Type is "equip" or "pet")
            .Select(cell => ((TagInventoryCellDescription)cell).Tag)
            .ToHashSet();
        foreach (var (id, stack) in references.InventoryStacks)
            Assert.Equal(stack.Tags.Overlaps(equipTags), references.Items[id] is EquipItemDescription);
    }
}
