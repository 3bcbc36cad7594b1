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

        Play.RunUntil(() => board.LoadingComplete, 121);
        Press(Key.E);
        Assert.False(board.CheckUse);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void TowerCanBeClimbedOnceTheFerryRunsAndOpensTheSecondQuickSlot(int tier)
    {
        Enter("ferry_landing");
        Resource("tier").SetAmount(tier);
        var ladder = Battle.LocationController.Object.GetComponentsInChildren<LocationDoorController>().Single();
        Play.Teleport(ladder.Transform.Position - ladder.Transform.Forward * 0.8f);
        Assert.Same(ladder.LocationObject, Hero.UseTarget.Item);

        Press(Key.E, 0.5);

        Assert.Equal((tier, tier == 0), (Resource("tower_climbed").GetAmount(), ladder.CheckUse));
        Assert.Equal(tier, Resource("energy_subscription").GetAmount());
    }
}
