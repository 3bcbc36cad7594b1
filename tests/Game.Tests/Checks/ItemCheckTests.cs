using Emberhold.Framework.Data;
using Emberhold.Game.Checks;
using Xunit;

namespace Emberhold.Game.Tests.Checks;

public sealed class ItemCheckTests
{
    const string Forest =
        """ "resource_objects": {"tree": {"reward": {"type": "limited_inventory_stack", "stack": "wood"} } } """;
    const string MissingWood = "inventory_stacks/wood: the item cannot be obtained";
    const string MissingAxe = "inventory_stacks/axe: the item cannot be obtained";

    [Theory]
    [InlineData(Forest)]
    [InlineData(""" "avatars": {"bear": {"inventory_items": [["wood", [1, 2]]]} } """)]
    [InlineData(""" "rewards": {} """, MissingWood, MissingAxe)]
    [InlineData(Forest + """, "item_sources": {"wood": {"places": ["home"]} } """)]
    [InlineData(
        Forest + """, "item_sources": {"axe": {"places": ["home"]} } """,
        "item_sources/axe: no resource yields it"
    )]
    [InlineData(
        """ "workbench_recipes": {"split": {"price": [["axe", 1]], "reward_stack": ["wood", 1]} } """,
        MissingWood,
        MissingAxe
    )]
    public void ReportsUnobtainableItems(string source, params string[] errors)
    {
        var document = JsonReader.ReadNode(
            $$"""
            {
                "inventory_stacks": {"wood": {}, "axe": {} },
                "recipes": {"axe": {
                    "price": {"type": "inventory_stacks", "stacks": {"wood": 2} },
                    "reward": {"type": "single_inventory_stack", "stack": "axe"}
                } },
                {{source}}
            }
            """
        );

        Assert.Equal(errors, ItemCheck.Run(document));
    }

    [Fact]
    public void ReportsTermsMissingInEitherLanguage() =>
        Assert.Equal(
            ["texts/German: \"axe\" is missing", "texts/English: \"bow\" is missing"],
            TranslationCheck.Run(
                new()
                {
                    ["English"] = new() { ["axe"] = "Axe", ["fat"] = "Fat" },
                    ["German"] = new() { ["bow"] = "Bogen", ["fat"] = "Fett" },
                }
            )
        );

    [Fact]
    public void ReportsTasksWithoutText() =>
        Assert.Equal(
            ["quests/c: the text \"ui_c\" is missing"],
            TranslationCheck.FindTasksWithoutText(
                JsonReader.ReadNode(
                    """
                    {"quests": {"a": {}, "b": {}, "c": {} },
                     "content_view": {"quest_tasks": {"params": {"a": {"description": "text"} } } } }
                    """
                ),
                new() { ["ui_b"] = "Text" }
            )
        );
}
