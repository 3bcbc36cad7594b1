using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Presentation;
using Xunit;

namespace Emberhold.Game.Tests.Model;

public sealed class ContentViewTests : IDisposable
{
    readonly TestGame game = new(
        """
        {"content_view": {
            "quest_tasks": {},
            "quests_ui_monitor": {},
            "chest_colors": {"params": {
                "clay": {"color": [10, 20, 30], "paints": [{"paint_id": "ochre", "count": 3}, {"paint_id": "ash"}]},
                "rust": {"ui_color": [255, 0, 51]}
            }},
            "rare_avatar_colors": {"params": {"default_color": [1, 2, 3], "colors": {"bear": [4, 5, 6, 7]}}}
        }}
        """
    );

    public void Dispose() => game.Dispose();

    [Fact]
    public void ReadsChestColorsAndPaints()
    {
        var colors = game.References.ChestPaintViews;
        Assert.Equal(["clay", "rust"], colors.Keys);
        Assert.Equal((new Color32(10, 20, 30), Color.White), (colors["clay"].Color32, colors["clay"].UiColor));
        Assert.Equal(
            (new Color32(255, 255, 255), new Color(1, 0, 0.2f)),
            (colors["rust"].Color32, colors["rust"].UiColor)
        );
        Assert.Equal([("ochre", 3), ("ash", 0)], colors["clay"].Paints.Select(paint => (paint.Id, paint.Count)));
    }

    [Fact]
    public void ReadsPaintPatternsInOrder()
    {
        var patterns = Description.CreateDescriptions<PaintPatternView>(
            new DataNode
            {
                ["stripes"] = new DataNode { ["texture_key"] = "zebra", ["description"] = "ui_stripes" },
                ["plain"] = new DataNode(),
            }
        );
        Assert.Equal(
            [("stripes", "zebra", "ui_stripes"), ("plain", "", "")],
            patterns.Values.Select(pattern => (pattern.Id, pattern.TextureKey, pattern.PaintDescription))
        );
    }

    [Theory]
    [InlineData("bear", 4, 5, 6, 7)]
    [InlineData("wolf", 1, 2, 3, 255)]
    public void RimColorFallsBackToDefault(string avatar, byte red, byte green, byte blue, byte alpha) =>
        Assert.Equal(new Color32(red, green, blue, alpha), game.References.RareAvatarColors.GetRimColor(avatar));

    [Fact]
    public void PaintPatternListsItsPaintsAndNeedsAPrice()
    {
        var node = JsonReader.ReadNode("""{"description": "stripes", "paints": [{"paint_id": "ochre", "count": 2}]}""");

        var view = new PaintPatternView("striped", node);

        Assert.Equal(("stripes", 2), (view.PaintDescription, Assert.Single(view.Paints).Count));
        Assert.Throws<KeyNotFoundException>(() => new PaintPatternDescription("striped", node));
    }
}
