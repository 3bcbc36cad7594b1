using Emberhold.Art.Stages;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Play;

[Collection(nameof(StageRun))]
public sealed class SignalBoardTests : RaidFixture
{
    [Fact]
    public void BoardWakesWithTheTierAndIsSpentByTheFirstUseAfterItHasFilled()
    {
        Enter("ferry_landing");
        var board = Battle
            .LocationController.Object.GetComponentsInChildren<TerminalWatchTowerDecorController>()
            .Single();
        Play.Teleport(board.Transform.Position - board.Transform.Forward);
        Assert.NotSame(board.LocationObject, Hero.UseTarget.Item);

        Resource("tier").SetAmount(1);
        Play.Run(0.5);
        Press(Key.E);
        Assert.Same(board.LocationObject, Hero.UseTarget.Item);

        RunUntil(() => board.LoadingComplete, 121);
        Press(Key.E);
        Assert.False(board.CheckUse);
    }
}
