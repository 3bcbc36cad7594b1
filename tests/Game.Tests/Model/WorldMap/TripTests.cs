using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.WorldMap;
using Xunit;

namespace Emberhold.Game.Tests.Model.WorldMap;

public sealed class TripTests : MapFixture
{
    [Theory]
    [InlineData(false, 10, 60, 10)]
    [InlineData(false, 49.5, 99.5, 10)]
    [InlineData(false, 51, -1, 10)]
    [InlineData(true, 0, 50, 7)]
    [InlineData(true, 10, 90, 7)]
    [InlineData(true, 13, -1, 7)]
    public void RestartFromHalfwayKeepsPositionAndEnergy(bool run, double closedFor, float position, double energy)
    {
        Map.MoveToPoint(Place("wood"));
        Pass(50);
        if (run)
            Map.BoostMovement();

        Restart(closedFor);

        Assert.Equal(position, Map.IsMoving ? Map.Position : -1, 0.01);
        Assert.Equal(
            ("wood", false, energy),
            (Map.GlobalMapLocationDescription.Id, Map.IsInsideLocation, Map.Energy.GetAmount())
        );
        Assert.Equal(run && Map.IsMoving, Map.IsBoosted);
    }

    [Fact]
    public void ArrivesOnceAndRefusesOtherTripsMeanwhile()
    {
        var arrivals = 0;
        Map.Arrived += _ => arrivals++;
        Assert.False(Map.CheckMoveToPoint(Place("home")));
        Assert.False(Map.CheckMoveToPoint(Place("camp")));
        Assert.Equal(5, Map.GetBoostPrice(Place("wood")));
        Map.Energy.SetAmount(5);
        Assert.True(Map.CheckStartBoostPrice(Place("wood")));

        Map.MoveToPoint(Place("wood"));
        Pass(99);
        Assert.False(Map.CheckMoveToPoint(Place("home")));
        Assert.Equal(0, arrivals);
        Pass(1);
        Pass(1);

        Assert.Equal(1, arrivals);
        Assert.True(Map.CheckMoveToPoint(Place("home")));
        Assert.False(Map.CheckBoostMovement());
    }

    [Fact]
    public void ArrivesWhenThePointHasMovedBeyondTheSavedRoad()
    {
        Map.MoveToPoint(Place("wood"));
        Map.GlobalMapDescription.MapPoints.Points[1] = new Vector2(300, 0);
        Restart(10);
        Pass(91);
        Assert.False(Map.IsMoving);
    }

    [Fact]
    public void TripToRemovedPlaceEndsAtHome()
    {
        Map.MoveToPoint(Place("wood"));
        Restart(10, save => save.Replace("\"wood\"", "\"gone\""));
        Assert.Equal(("home", 0, false), (Map.GlobalMapLocationDescription.Id, Map.GlobalMapPointId, Map.IsMoving));
    }

    [Fact]
    public void LevelBeyondTheListFallsBackToTheFirst()
    {
        Map.SetLocation(Place("wood"), 3, "");
        Assert.Equal("wood", Map.GetLocation().Id);
    }

    [Fact]
    public void OnlyTheRightCodeOpensTheLockForOnePeriod()
    {
        var store = new GlobalMapModel(
            Game.Context,
            Map.GlobalMapDescription,
            JsonReader.ReadNode("""{"wood": {} }"""),
            Game.Player
        );
        var vault = new CodeLocation(
            Map.GlobalMapDescription.CodeLocations["vault"],
            EmptyRaw.Default,
            Game.Clock,
            new FixedTime()
        );
        var code = vault.GetActualCode();

        vault.Enter([.. code, 0], Game.Player, store);
        Assert.False(vault.CheckUnlocked());
        vault.Enter(code, Game.Player, store);

        Assert.Equal(
            ("open", true, false),
            (Game.Player.TakeNotes(), vault.CheckUnlocked(), store.LocationAlive("wood", 0))
        );
        Pass(600);
        Assert.False(vault.CheckUnlocked());
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0.25, 30, 70)]
    [InlineData(1, 200, 200)]
    public void ShareOfPeriodsInWhichAPlayerIsToldTheCodeFollowsItsProbability(double probability, int min, int max)
    {
        var told = Enumerable
            .Range(1, 200)
            .Count(period =>
            {
                var node = new DataNode
                {
                    ["period"] = period,
                    ["receiver_probability"] = probability,
                    ["enter_reward"] = new DataNode(),
                };
                return new CodeLocation(new("lock", node), EmptyRaw.Default, Game.Clock, new FixedTime()).CheckReceiver(
                    Game.Player
                );
            });
        Assert.InRange(told, min, max);
    }

    sealed class FixedTime : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => DateTimeOffset.FromUnixTimeSeconds(1_700_000_000);
    }
}
