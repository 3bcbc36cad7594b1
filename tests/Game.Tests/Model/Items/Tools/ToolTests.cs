/*
 * Tests how a tool is found for a hunter and what using it does. Characters are loaded with one
 * tool in the bag and one in the equipment, a finder built from JSON picks the tool, and its use
 * is checked through durability and the hunger stat. The default tool is found by its own finder
 * type and needs no item.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Items.Tools;
using Emberhold.Game.Model.Players.Resources;
using Xunit;

namespace Emberhold.Game.Tests.Model.Items.Tools;

public sealed class ToolTests : IDisposable
{
    /// <summary>
    /// AXE is replaced by a saved stack before loading.
    /// </summary>
    const string Saved = """{"0": {"id": "pocket", "inventory": {"cells": {"0": AXE}}}}""";

    readonly TestGame game = new(
        GameContent.With(
            """
            {
                "inventories": {"pocket": {"cells": {"0": {"type": "simple"}}}},
                "inventory_stacks": {
                    "axe": {"type": "weapon", "max_durability": 10, "tags": ["axe"]},
                    "heirloom": {"type": "weapon", "max_durability": 10, "tags": ["axe"], "brokeable": false}
                },
                "items": {
                    "axe": {"type": "gathering", "tool": "axe"}, "heirloom": {"type": "gathering", "tool": "axe"}
                },
                "tools": {
                    "axe": {"durability_price": 3, "speed_modifier": 1, "use_reward": {"type": "stat", "resource": "hunger", "amount": 2}},
                    "hands": {"speed_modifier": 1}
                }
            }
            """
        )
    );

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("axe", 3, 5, 3, 0, 5)]
    [InlineData("axe", 0, 7, 2, 0, 1)]
    [InlineData("axe", 8, 0, 1, 5, 0)]
    [InlineData("heirloom", 4, 0, 2, 0, 0)]
    public void FirstUnbrokenToolIsUsed(string id, int inBag, int worn, int modifier, int bagAfter, int wornAfter)
    {
        var hunter = game.LoadCharacter(Pocket(inBag), Pocket(worn));
        Find("tag").GetTool(hunter)!.Use(hunter, Arguments.None, modifier);
        Assert.Equal(2, hunter.Stat("hunger").GetAmount());
        Assert.Equal(
            (bagAfter, wornAfter),
            (RemainingDurability(hunter.Inventories), RemainingDurability(hunter.Equip))
        );
        // A breakable tool is destroyed; an unbreakable one stays for repair.
        Assert.Equal(id == "axe" && inBag > 0 && bagAfter == 0, hunter.Inventories.IsEmpty);

        string Pocket(int durability) =>
            Saved.Replace("AXE", $$"""{"stack_id": "{{id}}", "stack": {"durability": {{durability}} } }""");
    }

    [Fact]
    public void DefaultToolNeverBreaksAndMatchesNoTag()
    {
        var hunter = game.LoadCharacter("{}", "{}");
        Assert.Null(Find("tag").GetTool(hunter));
        // The id comes from the content, so it is found even though the hunter carries nothing.
        Assert.Equal("axe", Find("tag").GetFirstAcceptableToolId(hunter));
        var hands = Find("default").GetTool(hunter)!;
        hands.Use(hunter, Arguments.None, 99);
        Assert.Equal(("hands", false), (hands.Description.Id, hands.IsBroken));
    }

    static IToolFinder Find(string type) =>
        Description.BuildTypedDescription<IToolFinder>(new DataNode { ["type"] = type, ["tag"] = "axe" });

    /// <summary>
    /// Gives 0 for an empty cell as well as for a worn-out tool, so callers must check for
    /// emptiness separately.
    /// </summary>
    static int RemainingDurability(IInventories inventories) =>
        (inventories.InventoryParts[0].Cells[0].Stack as IDurabilityInventoryStack)?.Durability ?? 0;
}
