using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Presentation;
using Xunit;

namespace Emberhold.Art.Tests.Dialogs;

public sealed class RatingAndResearchNoticeTests : ScreenFixture
{
    [Theory]
    [InlineData(4, "https://example.org/rate", true)]
    [InlineData(3, "https://example.org/rate", false)]
    [InlineData(5, "file:///bin/sh", false)]
    public void OnlyAGoodRatingOpensAWebPage(int stars, string url, bool opensPage)
    {
        var (dialog, pages) = (Scene.Overlays.RateUsDialog!, new List<string>());
        Player.References.ContentViews[dialog.RateUsDialogViewId] = new ContentView(
            "rate",
            JsonReader.ReadNode($$"""{"params": {"{{GameRoot.Current.Platform}}": {"url": "{{url}}"} } }""")
        );
        World.Application.PageOpened += pages.Add;
        dialog.DelayedShow();
        Run(2.2);
        Assert.False(dialog.ConfirmButton!.Interactable);

        Click(dialog.Stars[^1]);
        Click(dialog.Stars[stars - 1]);
        Assert.Equal(stars, dialog.Stars.Count(star => star.StarIcon.Enabled));
        Answer(dialog.ConfirmButton);

        Assert.Equal(opensPage ? [url] : [], pages);
        Assert.Equal((true, 1), (dialog.CanBeUsed, Player.Resources["rate_us_shown"].GetAmount()));
    }

    [Theory]
    [InlineData(true, "craft")]
    [InlineData(false, null)]
    public void ResearchNoticeOpensTheRecipeOrClosesByItself(bool isConfirmed, string? screen)
    {
        var notice = Scene.Overlays.RewardNotifyDialog!;
        notice.SetResearchId("quarrying");
        notice.Show();
        Assert.Same(ItemIcons.Of("pickaxe"), notice.Icon.Sprite);

        if (isConfirmed)
            Answer(notice.ConfirmButton);
        else
            Run(3.7);

        Assert.Equal((true, screen), (notice.CanBeUsed, OpenDialog));
    }
}
