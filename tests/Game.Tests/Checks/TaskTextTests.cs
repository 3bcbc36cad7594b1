using System.Text.RegularExpressions;
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Languages;
using Xunit;

namespace Emberhold.Game.Tests.Checks;

public sealed partial class TaskTextTests
{
    static readonly DataNode References = ReferencesTree.Read(Path.Combine(Content.Folder, "references"));

    [Theory]
    [InlineData("ui_quest_tutorial_step_02", "location_campfires/fire_ring/start_price/stacks")]
    [InlineData("ui_quest_tutorial_step_05_hatchet", "recipes/hatchet/price/stacks")]
    [InlineData("ui_quest_tutorial_step_06_bed", "recipes/furniture_bed/price/stacks")]
    [InlineData("ui_quest_09_stove", "recipes/furniture_stove/price/stacks")]
    [InlineData("ui_quest_12_kennel", "recipes/furniture_kennel/price/stacks")]
    [InlineData("ui_quest_14_winch", "player_collections/ferry_winch/collections")]
    [InlineData("ui_quest_15", "builder_collections/forge/collections")]
    [InlineData("ui_quest_16_sledge", "builder_collections/sledge/collections")]
    [InlineData("ui_quest_long_table", "builder_collections/long_table/collections")]
    public void TaskNamesTheAmountsThatAreTaken(string term, string path)
    {
        var price = path.Split('/').Aggregate(References, static (node, key) => node.GetNode(key));
        foreach (var language in TextService.Languages)
            Assert.Equal(
                price.Keys.Select(item => price.GetInt(item)).Order(),
                Amount().Matches(TextService.Read(language)[term]).Select(match => int.Parse(match.Value)).Order()
            );
    }

    /// <summary>Skips the level in "(V, level 3)".</summary>
    [GeneratedRegex(@"\d+(?!\))")]
    private static partial Regex Amount();
}
