using System.Numerics;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Xunit;

namespace Emberhold.Game.Tests.Model.WorldMap;

/// <summary>The shipped rules by which animals, dens and chests come back.</summary>
public sealed class WildPlaceTests : WorldFixture
{
    public WildPlaceTests() => Load();

    [Theory]
    [InlineData("Trees_01_1", 470, 0, false)]
    [InlineData("Trees_01_1", 490, 0, true)]
    [InlineData("Trees_01_1", 0, 490, true)]
    [InlineData("wolf_fell", 470, 0, false)]
    [InlineData("wolf_fell", 490, 0, true)]
    [InlineData("black_mire", 490, 0, true)]
    [InlineData("ferry_landing", 9000, 0, false)]
    public void ComingOrLeavingHomeResetsAPlaceEightMinutesAfterItsFirstVisit(
        string place,
        int secondsThere,
        int secondsAtHome,
        bool isReset
    )
    {
        var before = EnterWithDeer(place);
        Game.Clock.Update(secondsThere);
        Enter("home");
        Game.Clock.Update(secondsAtHome);
        Assert.Equal(isReset, Enter(place) != before);
    }

    /// <summary>Guidance for hides leads home once the last deer is dead, and from there back.</summary>
    [Theory]
    [InlineData(0, false, true)]
    [InlineData(0, true, true)]
    [InlineData(1, false, false)]
    public void ComingHomeResetsTheHollowAtOnceIfAllDeerAreDead(int left, bool dies, bool isReset)
    {
        var before = EnterWithDeer("Trees_01_1");
        before.Characters.CreateAvatar("deer", Vector3.Zero, Player);
        foreach (var deer in before.Characters.Skip(left))
            deer.Stats["health"].SetAmount(0);
        // A dead player is home on the map before the place is left.
        if (dies)
            Player.GlobalMapMovement.SetLocationToHome();
        Enter("home");
        Assert.Equal(isReset, Enter("Trees_01_1") != before);
    }

    [Theory]
    [InlineData("Trees_01_1")]
    [InlineData("wolf_fell")]
    [InlineData("black_mire")]
    public void FrequentVisitsDoNotPutOffTheReset(string place)
    {
        var before = EnterWithDeer(place);
        foreach (var isReset in (bool[])[false, true])
        {
            Game.Clock.Update(250);
            Enter("home");
            Assert.Equal(isReset, Enter(place) != before);
        }
    }

    [Theory]
    [InlineData("lost_sledge", 900)]
    [InlineData("stranded_miller", 900)]
    [InlineData("reaver_stockade", 2700)]
    public void PlaceStaysUntilADeadPlayerCanHaveFetchedTheBag(string place, int seconds)
    {
        var map = Player.GlobalMapMovement;
        var other = map.Events["herbwife_tent"];
        foreach (var id in (string[])[place, other.Id])
            map.Events[id].Set(map.GlobalMapDescription.Locations[id], 100, 0);
        var end = other.Ts;
        Enter(place);
        Game.References.Rewards["player_died"].Award(Player);
        Assert.Equal((Game.Clock.Now + seconds, end), (map.Events[place].Ts, other.Ts));
        Enter("home");
        Game.References.Rewards["player_died"].Award(Player);
        Assert.Equal((Game.Clock.Now + seconds, end), (map.Events[place].Ts, other.Ts));
    }

    [Theory]
    [InlineData("wolf_fell", "daylight dusk rest_by_fire freezing famished")]
    [InlineData("vault_nursery", "rest_by_fire famished")]
    public void LocationsShareTheirEvents(string location, string expected)
    {
        var description = Game.References.Locations[location];
        var shared = Game.References.LocationEvents.Values.Where(item => item.IsSharedBy(description));
        Assert.Equal(expected, string.Join(' ', shared.Select(static item => item.Id)));
    }

    [Fact]
    public void DenIsRefilledAtOnceForAPlayerWhoLostThePup()
    {
        var before = Enter("wolf_fell");
        Player.Quests["quest_12"].Activate();
        Enter("home");
        Assert.NotSame(before, Enter("wolf_fell"));
    }

    [Fact]
    public void BagMovesIntoThePlaceThatIsMadeAnew()
    {
        var before = Enter("wolf_fell");
        LoseBag(before, "stone");
        Game.Clock.Update(9000);
        Enter("home");
        var after = Enter("wolf_fell");
        Assert.NotSame(before, after);
        Assert.Equal(1, Assert.Single(after.PlayerBags).Inventories.StackAmount("stone"));
    }

    [Fact]
    public void BodyBeyondTheBorderIsBroughtWithinReachOnTheNextVisit()
    {
        var place = Enter("wolf_fell");
        var body = place.Characters.CreateDeadAvatar("player", new Vector3(-99, 0, 3), Player)!;
        body.Inventories.Give("stone", 1);
        Enter("home");
        Enter("wolf_fell");
        Assert.Equal(new Vector3(1 - place.Description.MaxBorderX, 0, 3), body.Position);
    }

    /// <summary>The bag outlasts the place: it turns up at the event's next run, also after a restart in between.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void EventWaitsForTheBagAndTheNextOneStillHoldsIt(bool isRestarted)
    {
        PlaceSledge();
        var (map, body) = (Player.GlobalMapMovement, Player.Character);
        body.Inventories.Give("stone", 7);
        Enter("lost_sledge").Characters.AddItem(body);
        map.Events["lost_sledge"].Pause();
        body.Harm(1000, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, "pit", default));
        Player.ReviveCharacter();
        map.SetLocationToHome();
        Assert.Equal(900, map.Events["lost_sledge"].Ts - Game.Clock.Now, tolerance: 1);

        Game.Clock.Update(1000);
        map.Update();
        Assert.False(map.Events["lost_sledge"].IsVisible);
        if (isRestarted)
            Restart();
        PlaceSledge();
        var bag = Assert.Single(Enter("lost_sledge").PlayerBags);
        Assert.Equal(7, bag.Inventories.StackAmount("stone"));
    }

    [Fact]
    public void ThiefWhoGotAwayIsBackWithTheGoodsAtTheNextEvent()
    {
        PlaceSledge();
        var thief = Enter("lost_sledge").Characters.CreateAvatar("thief", Vector3.Zero, Player)!;
        thief.Inventories.Give("rope", 1);
        thief.States.Activate(StateIds.HasRobbedPlayer);
        Player.GlobalMapMovement.SetLocationToHome();
        Game.Clock.Update(1000);
        Player.GlobalMapMovement.Update();
        Restart();
        PlaceSledge();
        Assert.Equal(1, Assert.Single(Enter("lost_sledge").PlayerBags).Inventories.StackAmount("rope"));
    }

    void PlaceSledge()
    {
        var (movement, id) = (Player.GlobalMapMovement, "lost_sledge");
        var description = movement.GlobalMapDescription;
        movement.SpawnEventBehaviour(new(description.Events[id], description.Locations[id], Time: 60, Point: 8));
    }

    void Restart() => Load(Locations.ToSavedText(), Player.ToSavedText());

    /// <summary>Without living deer, the next visit home would reset the hollow.</summary>
    LocationModel EnterWithDeer(string place)
    {
        var location = Enter(place);
        location.Characters.CreateAvatar("deer", Vector3.Zero, Player);
        return location;
    }
}
