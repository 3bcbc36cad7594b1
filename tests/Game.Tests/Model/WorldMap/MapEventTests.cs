using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.WorldMap;
using Xunit;

namespace Emberhold.Game.Tests.Model.WorldMap;

public sealed class MapEventTests : MapFixture
{
    GlobalMapEvent Fair => Map.Events["fair"];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void CountdownStandsStillDuringAVisitAndPaysOnce(bool restarts)
    {
        Map.TrySpawnEvent("fair");
        Map.MoveToPoint(Place("camp"));
        Step(5);
        Pass(15);
        Step(500);
        Map.SetLocation(Place("camp"), 1, "");
        Step(500);
        Assert.Equal((10, ""), (Fair.PauseDeltaTime, Game.Player.TakeNotes()));

        Map.MoveToPoint(Place("home"));
        Step(9);
        Assert.True(Fair.IsVisible);
        Step(2);
        Step(100);

        Assert.Equal(("over", false), (Game.Player.TakeNotes(), Fair.IsVisible));
        Assert.Equal([2], Map.MapPoints.GetFreePoints("near"));

        void Step(double seconds)
        {
            if (restarts)
                Restart(seconds);
            else
                Pass(seconds);
        }
    }

    /// <summary>A start at home resets the location, which leaves the last event once more.</summary>
    [Fact]
    public void StartAtHomeKeepsTheEventThatWasLeftBefore()
    {
        Map.TrySpawnEvent("fair");
        Map.MoveToPoint(Place("camp"));
        Pass(20);
        Map.MoveToPoint(Place("home"));
        Pass(5);
        Restart(1);

        Map.ResetLocation();
        Pass(1);

        Assert.Equal((true, ""), (Fair.IsVisible, Game.Player.TakeNotes()));
    }

    [Fact]
    public void LeavingAnEventThatEndedOnTheWayPaysNoSecondReward()
    {
        Map.TrySpawnEvent("fair");
        Pass(15);
        Map.MoveToPoint(Place("camp"));
        Pass(16);
        Pass(4);
        Assert.Equal(20, Map.GetStartDistance(Place("home")));

        Map.MoveToPoint(Place("home"));
        Pass(1);

        Assert.Equal("over", Game.Player.TakeNotes());
    }

    [Theory]
    [InlineData("\"map_location_id\":\"camp\"", "\"map_location_id\":\"gone\"")]
    [InlineData("\"camp\":2", "\"camp\":99")]
    [InlineData("\"fair\"", "\"withdrawn\"")]
    public void EventThatNoLongerFitsTheMapCountsAsNeverPlaced(string saved, string replacement)
    {
        Map.TrySpawnEvent("fair");
        Restart(1, save => save.Replace(saved, replacement));
        Assert.False(Fair.IsVisible);
        Assert.Equal([2], Map.MapPoints.GetFreePoints("near"));
    }

    [Fact]
    public void EachPassPlacesOneEventOfAGroupOnItsOwnPoint()
    {
        Map.SpawnEventsBehaviour();
        Assert.Single(Map.Events.Values, mapEvent => mapEvent.IsVisible);
        Map.SpawnEventsBehaviour();
        Assert.Equal(
            4 - Map.Events.Values.Count(mapEvent => mapEvent.IsVisible),
            Map.MapPoints.GetFreePoints("all").Count
        );
    }

    [Theory]
    [InlineData("""{"type": "regular_time"}""", new[] { 2, 3 })]
    [InlineData("""{"type": "regular", "event_easy_range": [2, 2], "easy_requirement": {} }""", new[] { 0, 2, 3 })]
    [InlineData(
        """{"type": "regular", "event_easy_range": [2, 2], "event_energy_eps": 1, "easy_requirement": {"type": "false"} }""",
        new[] { 4 }
    )]
    public void PointsDependOnTheEnergyLeft(string record, int[] points)
    {
        Map.Energy.SetAmount(2);
        var node = JsonReader.ReadNode(record);
        node["points_group"] = "all";
        var description = Description.BuildTypedDescription<GlobalMapEventDescription>("test", node);
        Assert.Equal(points, description.GetPossiblePoints(Game.Player));
    }
}
