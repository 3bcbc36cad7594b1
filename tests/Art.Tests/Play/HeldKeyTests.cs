using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>Keys that are held while a window closes or a place loads.</summary>
public sealed class HeldKeyTests : RaidFixture
{
    /// <summary>The question whether to quit pauses the game, also while it fades.</summary>
    [Theory]
    [InlineData("quit", false, Key.Space, StateIds.AttackPressed)]
    [InlineData("quit", true, Key.Space, StateIds.AttackPressed)]
    [InlineData("message", false, Key.Space, StateIds.AttackPressed)]
    [InlineData("stats", false, Key.Space, StateIds.AttackPressed)]
    [InlineData("quit", true, Key.LeftControl, StateIds.Stealth)]
    [InlineData("message", false, Key.LeftControl, StateIds.Stealth)]
    [InlineData("stats", false, Key.LeftControl, StateIds.Stealth)]
    public void KeyPressedInAWindowWorksOnceTheWindowHasClosed(string window, bool isFading, Key key, string state)
    {
        Enter();
        Open(window);
        if (isFading)
            Press(Key.Escape);
        Input.Press(key);
        Play.Run(0.2);
        if (!isFading)
            Press(Key.Escape);
        Play.Run(0.8);
        Assert.True(Hero.States[state].Activated);
    }

    [Theory]
    [InlineData("quit")]
    [InlineData("stats")]
    public void AttackGoesOnAfterAWindow(string window)
    {
        Enter();
        Input.Press(Key.Space);
        Play.Run(0.3);
        Open(window);
        Press(Key.Escape);
        Play.Run(0.8);
        Assert.True(Hero.States[StateIds.AttackPressed].Activated);
        Input.Release(Key.Space);
        Play.Run(0.1);
        Assert.False(Hero.States[StateIds.AttackPressed].Activated);
    }

    [Fact]
    public void AttackKeyHeldWhileThePlaceLoadsAttacks()
    {
        Enter(prepare: static player => Platform.Scenes.World.Current.Input.Press(Key.Space));
        Play.Run(0.3);
        Assert.True(Hero.States[StateIds.AttackPressed].Activated);
    }

    [Fact]
    public void SpaceThatLeavesBuildModeAttacksOnlyAtTheNextPress()
    {
        Enter();
        Battle.BattleUiController.Container.BuilderUiController.Open();
        Play.Run(0.5);
        Input.Press(Key.Space);
        Play.Run(0.5);
        Assert.Equal(
            (false, false),
            (Battle.BuilderController.BuilderMode, Hero.States[StateIds.AttackPressed].Activated)
        );

        Input.Release(Key.Space);
        Play.Run(0.1);
        Input.Press(Key.Space);
        Play.Run(0.1);
        Assert.True(Hero.States[StateIds.AttackPressed].Activated);
    }

    /// <summary>The second press may have been meant for build mode, unless the first one was the same key.</summary>
    [Theory]
    [InlineData(Key.Space, 0, false)]
    [InlineData(Key.Space, 0.6, true)]
    [InlineData(Key.Escape, 0, true)]
    public void EscapeRightAfterBuildModeAsksToQuitOnlyIfItHadClosedIt(Key key, double pause, bool asks)
    {
        Enter();
        Battle.BattleUiController.Container.BuilderUiController.Open();
        Play.Run(0.5);
        Press(key);
        Assert.False(Battle.BuilderController.BuilderMode);
        Play.Run(pause);
        Press(Key.Escape);
        Assert.Equal(asks, Play.Game.ModalDialogsManager!.CloseAppDialog.IsShow);
    }

    void Open(string window)
    {
        if (window == "quit")
            Press(Key.Escape);
        else if (window == "message")
            Play.Game.OverlayDialogs!.CustomNotifyDialog!.Show();
        else
            Play.Game.ModelView.DialogsModel.Open(window);
        Play.Run(0.8);
    }
}
