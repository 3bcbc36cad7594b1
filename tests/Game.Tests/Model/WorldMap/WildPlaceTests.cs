using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.WorldMap;
using Xunit;

namespace Emberhold.Game.Tests.Model.WorldMap;

/// <summary>The shipped rules by which animals, dens and chests come back.</summary>
public sealed class WildPlaceTests : IDisposable
{
    readonly TestGame game = new(GameContent.With("{}"));
    readonly PlayersManager players = new();
    readonly LocationsManager locations = new();

    public WildPlaceTests()
    {
        players.Init(game.Context, JsonReader.ReadNode("""{"init_empty_character": true, "global_map": {}}"""), "");
        locations.Init(players.Self!, []);
        game.GlobalMap = locations.GlobalMap;
    }

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("Trees_01_1", 470, false)]
    [InlineData("Trees_01_1", 490, true)]
    [InlineData("wolf_fell", 470, false)]
    [InlineData("wolf_fell", 490, true)]
    [InlineData("black_mire", 490, true)]
    [InlineData("ferry_landing", 9000, false)]
    public void ComingHomeResetsAPlaceEightMinutesAfterItsFirstVisit(string place, int seconds, bool isReset)
    {
        var before = Enter(place);
        game.Clock.Sync(game.Clock.Now + seconds);
        Enter("home");
        Assert.Equal(isReset, Enter(place) != before);
    }

    [Theory]
    [InlineData("Trees_01_1")]
    [InlineData("wolf_fell")]
    [InlineData("black_mire")]
    public void FrequentVisitsDoNotPutOffTheReset(string place)
    {
        var before = Enter(place);
        foreach (var isReset in (bool[])[false, true])
        {
            game.Clock.Sync(game.Clock.Now + 250);
            Enter("home");
            Assert.Equal(isReset, Enter(place) != before);
        }
    }

    [Fact]
    public void DenIsRefilledAtOnceForAPlayerWhoLostThePup()
    {
        var before = Enter("wolf_fell");
        players.Self!.Quests["quest_12"].Activate();
        Enter("home");
        Assert.NotSame(before, Enter("wolf_fell"));
    }

    [Fact]
    public void BagMovesIntoThePlaceThatIsMadeAnew()
    {
        var before = Enter("wolf_fell");
        before.Characters.CreateDeadAvatar("player", Vector3.Zero, players.Self!)!.Inventories.Give("stone", 1);
        game.Clock.Sync(game.Clock.Now + 9000);
        Enter("home");
        var after = Enter("wolf_fell");
        Assert.NotSame(before, after);
        Assert.Equal(1, Assert.Single(after.PlayerBags).Inventories.StackAmount("stone"));
    }

    [Fact]
    public void BodyBeyondTheBorderIsBroughtWithinReachOnTheNextVisit()
    {
        var place = Enter("wolf_fell");
        var body = place.Characters.CreateDeadAvatar("player", new Vector3(-99, 0, 3), players.Self!)!;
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
        var (map, body) = (players.Self!.GlobalMapMovement, players.Self.Character);
        body.Inventories.Give("stone", 7);
        Enter("lost_sledge").Characters.AddItem(body);
        map.Events["lost_sledge"].Pause(game.Clock.Now);
        body.Harm(1000, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, "pit", default));
        players.Self.ReviveCharacter();
        map.SetLocationToHome();
        Assert.Equal(900, map.Events["lost_sledge"].Ts - game.Clock.Now, tolerance: 1);

        game.Clock.Sync(game.Clock.Now + 1000);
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
        var thief = Enter("lost_sledge").Characters.CreateAvatar("thief", Vector3.Zero, players.Self!)!;
        thief.Inventories.Give("rope", 1);
        thief.States.Activate(StateIds.HasRobbedPlayer);
        players.Self!.GlobalMapMovement.SetLocationToHome();
        game.Clock.Sync(game.Clock.Now + 1000);
        players.Self.GlobalMapMovement.Update();
        Restart();
        PlaceSledge();
        Assert.Equal(1, Assert.Single(Enter("lost_sledge").PlayerBags).Inventories.StackAmount("rope"));
    }

    void PlaceSledge()
    {
        var (movement, id) = (players.Self!.GlobalMapMovement, "lost_sledge");
        var description = movement.GlobalMapDescription;
        movement.SpawnEventBehaviour(new(description.Events[id], description.Locations[id], Time: 60, Point: 8));
    }

    void Restart()
    {
        var (player, places) = (players.Self!.ToSavedText(), locations.ToSavedText());
        players.Init(game.Context, JsonReader.ReadNode(player), "");
        locations.Init(players.Self!, JsonReader.ReadNode(places));
        game.GlobalMap = locations.GlobalMap;
    }

    LocationModel Enter(string place)
    {
        locations.SetAsCurrent(null);
        locations.SetLocation(game.References.GlobalMaps["0"].Locations[place], 0, "");
        locations.SetAsCurrent(locations.GetPlayerLocation());
        return locations.Current!;
    }
}
