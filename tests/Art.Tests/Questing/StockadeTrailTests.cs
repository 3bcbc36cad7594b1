using System.Numerics;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Xunit;

namespace Emberhold.Art.Tests.Questing;

/// <summary>Trails through the gates of the Stockade.</summary>
public sealed class StockadeTrailTests : GuidanceFixture
{
    [Theory]
    [InlineData(false, false, false)]
    [InlineData(true, false, true)]
    [InlineData(true, true, false)]
    public void WayOutOfTheStockadeLeadsToTheBackGatesLeverOnlyWhileNoOtherIsOpen(
        bool isFrontYardHeld,
        bool hasHole,
        bool leadsToLever
    )
    {
        EnterOpenStockade();
        Location.SetTrigger("front_yard_held", isFrontYardHeld);
        if (hasHole)
            BreakWall(38, 33);
        Play.Teleport(new Vector3(5, 0, 4));
        Guide(WayHome);
        Play.Run(0.5);
        Assert.Equal(leadsToLever, MarkedPoint == new Vector3(0.7f, 0, 13.4f));

        BreakWall(38, 33);
        Play.Teleport(new Vector3(14, 0, 5));
        Play.Run(0.5);
        Assert.True(MarkedPoint!.Value.X > Location.Description.MaxBorderX);
    }

    /// <summary>The nearest spruces stand before the front gate, where the reavers have returned.</summary>
    [Theory]
    [InlineData("""{"type": "errand", "items": {"wood": 50}}""", true)]
    [InlineData(WayHome, true)]
    public void NoTaskLeadsThroughTheYardThatReaversHold(string task, bool usuallyLeadsThroughIt)
    {
        EnterOpenStockade();
        Play.Teleport(new Vector3(-1, 0, -2));
        Guide(task);
        Play.Run(1.5);
        Assert.Equal(usuallyLeadsThroughIt, LeadsThroughTheYard());

        Location.SetTrigger("front_yard_held", true);
        Play.Run(2);
        Assert.Equal((new Vector3(0.7f, 0, 13.4f), false), (MarkedPoint, LeadsThroughTheYard()));

        Location.SetTrigger("back_gate_open", true);
        Play.Run(2);
        Assert.True(HasTrail);
        Assert.InRange(MarkedPoint!.Value.Z, 14, 100);
        Assert.False(LeadsThroughTheYard());

        bool LeadsThroughTheYard() => View.GlowingPath.Points.ToArray().Any(static point => point.Z < -8);
    }

    /// <summary>Trees stand behind the back gate, too.</summary>
    [Fact]
    public void FlightWithTheCardLeadsOutOfTheStockadeWhileReaversLive()
    {
        EnterOpenStockade();
        Location.SetTrigger("back_gate_open", true);
        Location.SetTrigger("front_yard_held", true);
        Play.Teleport(new Vector3(-1, 0, 20));
        Guide(Fetch("wood", 50));
        AssertLeadsOut(false);

        Bag.Give("punched_card", 1);
        AssertLeadsOut(true);

        Play.RemoveCharacters();
        AssertLeadsOut(false);

        void AssertLeadsOut(bool expected)
        {
            Play.Run(1.5);
            Assert.True(HasTrail);
            Assert.Equal(expected, MarkedPoint!.Value.Z > Location.Description.MaxBorderZ);
        }
    }

    [Fact]
    public void TrailLeadsToTheLeversThatOpenTheWayToTheSafe()
    {
        Enter("reaver_stockade");
        Give(Bag, "iron_axe 1,c4_explosive 1");
        Play.StartQuests("quest_17");
        AssertTrailLeadsTo(new Vector3(6.4f, 0, -7.1f));

        Location.SetTrigger("stores_gate_open", true);
        AssertTrailLeadsTo(new Vector3(-16, 0, 12.9f));

        Location.SetTrigger("inner_gate_open", true);
        Play.Teleport(new Vector3(-1, 0, -9));
        AssertTrailLeadsTo(new Vector3(5, 0, 9));
    }

    [Fact]
    public void NothingLeadsToAWallWithABurningChargeOrAsksForAnotherOne()
    {
        EnterOpenStockade();
        Bag.ClearCells();
        Bag.Give("c4_explosive", 1);
        var keep = Location.Builder.Walls.Single(static wall => wall is { X: 33, Y: 34 });
        Play.Teleport(Location.GetWorldPosition(keep) - Vector3.UnitZ);
        Guide(Player.Quests["quest_17"]);
        Play.Run(1);
        Assert.NotNull(MarkedPoint);

        Battle.BattleContext.AddAction("start_siege_c4", Hero, keep);
        Play.RunUntil(() => keep.GetValue<bool>(PropertyKeys.IsBombed), 2);
        Play.Run(1);
        Assert.Equal((null, null), (MarkedPoint, MarkedWidget));

        Play.Teleport(new Vector3(5, 0, -2));
        Play.RunUntil(() => keep.IsBroken, 5);
        Play.Run(1);
        Assert.Equal((true, null), (HasTrail, MarkedWidget));
    }

    /// <summary>Enters the stockade with its front gate broken and its inner gate open.</summary>
    void EnterOpenStockade()
    {
        Enter("reaver_stockade");
        BreakWall(27, 12);
        Location.SetTrigger("inner_gate_open", true);
        Play.Run(2);
    }

    void BreakWall(int x, int y) =>
        Location
            .Builder.Walls.Single(wall => wall.X == x && wall.Y == y)
            .DamageBuilding(Player, Location, 10000, awardSiegeReward: false);
}
