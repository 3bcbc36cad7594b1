/*
 * Checks the loading screen's progress bar, version label and fading, and how Tips chooses the
 * next tip. The screen tests share a controller built in the constructor and move it on with
 * game.Run, since bar and fade change over time. The tip test needs no screen.
 */
using Emberhold.Client.App;
using Emberhold.Client.App.Loading;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Presentation;
using Xunit;

namespace Emberhold.Client.Tests.App;

public sealed class LoadingScreenTests : IDisposable
{
    readonly TestGame game = new();
    readonly LoadingScreenController screen;

    public LoadingScreenTests() => screen = game.AddWithPlaceholders(new LoadingScreenController());

    public void Dispose() => game.Dispose();

    [Fact]
    public void BarFollowsProgressAndNeverDecreases()
    {
        screen.VersionLabel = game.AddWithPlaceholders(new Emberhold.Client.Common.Kit.CustomText());
        screen.SetLoadStepProgress(3, 10);
        var version = $"v.{GameManager.ApplicationVersion}.1";
        Assert.Equal($"{version}  3/10", screen.VersionLabel.Text);
        game.Run(0.05);
        // The bar glides towards 3/10 and is halfway after 0.05 seconds.
        Assert.Equal(0.15, screen.ProgressImage.FillAmount, 0.01);
        game.Run(0.1);
        screen.SetProgress(0.2f);
        screen.SetLoadStepProgress(0, 0);
        game.Manager.Context.References = game.References;
        screen.Show();
        Assert.Equal($"{version}:-", screen.VersionLabel.Text);
        game.Run(0.1);
        // Neither the lower 0.2 nor the reset to 0/0 pulls the bar back from 0.3.
        Assert.Equal(0.3, screen.ProgressImage.FillAmount, 0.01);
        game.Run(100);
        // Left alone, the bar creeps on but stops short of full; Hide is what fills it.
        Assert.Equal(0.97, screen.ProgressImage.FillAmount, 0.01);
    }

    [Fact]
    public void ShowDuringFadeOutRestoresScreen()
    {
        screen.Hide();
        game.Run(0.25);
        Assert.Equal(0.5, screen.CanvasGroup.Alpha, 0.05);
        Assert.Equal(1, screen.ProgressImage.FillAmount);
        screen.Show();
        game.Run(0.3);
        // The interrupted fade must not go on, or it would lower the alpha again and switch the
        // screen off.
        Assert.Equal(1, screen.CanvasGroup.Alpha);
        screen.Hide();
        game.Run(0.6);
        Assert.False(screen.Root.Active);
    }

    /// <param name="tips">Ids of the tips that may be shown.</param>
    [Theory]
    [InlineData("some fit", "a b")]
    [InlineData("none fits", "c d")]
    [InlineData("nobody wrote any", "")]
    public void ShowsEveryTipWhoseRequirementPassesBeforeItRepeatsOne(string category, string tips)
    {
        FactoryManager.Init(typeof(GameManager).Assembly);
        const string Never = """{"requirement": {"type": "not", "requirement": {}}}""";
        var all = new Tips(
            JsonReader.ReadNode(
                $$"""
                {
                    "tips": {"a": {}, "b": {}, "c": {{Never}}, "d": {{Never}} },
                    "category": {"some fit": ["a", "c", "b"], "none fits": ["c", "d"]}
                }
                """
            )
        );
        var shown = new List<string>();
        // A round asks for as many tips as are expected and sorts them, as their order is random.
        // Later rounds show that the list of shown tips starts over once used up. When no
        // requirement passes, c and d appear anyway. An unknown category gives null, which joins
        // to an empty string.
        for (var round = 0; round < 3; round++)
            Assert.Equal(tips, string.Join(' ', tips.Split(' ').Select(_ => Next()).Order()));

        string? Next() => all.GetRandomTip(category, null!, Arguments.None, shown)?.Id;
    }
}
