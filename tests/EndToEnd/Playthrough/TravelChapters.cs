using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>First departure: leave home, quit on the road to Birch Hollow.</summary>
sealed class DepartureChapter : IChapter
{
    public string Name => "departure";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        player.LeaveForMap();
        player.Screenshot("map");
        player.SetOut("Trees_01_1", run: false);
        player.Wait(1);
        Assert.True(player.Movement.IsMoving);
    }
}

/// <summary>Round trip: resume the journey, visit Birch Hollow, the lost sledge and the ferry, find home unchanged.</summary>
sealed class RoundTripChapter : IChapter
{
    public string Name => "round_trip";

    public void Play(ScriptedPlayer player)
    {
        player.WaitForScene();
        var home = player.Game.LocationsManager.GlobalMap.TryGetLoadedLocation("home")!;
        player.EnterOnArrival();
        Assert.Equal("Trees_01_1", player.Battle.Location.Id);

        var amber = player.Game.Player!.Resources["donut"];
        var before = amber.GetAmount();
        player.TravelTo("lost_sledge");
        Assert.True(player.Movement.Events["lost_sledge"].IsPaused);
        Assert.Equal(before + 3, amber.GetAmount());

        player.TravelTo("ferry_landing");
        var pedlar = player.Battle.Location.Characters.Single(character => character.AvatarDescription.Id == "pedlar");
        player.Approach(pedlar, pedlar.Position);
        player.Press(Key.E);
        player.WaitUntil(() => player.Dialog?.DialogId == "trade", 5);
        player.Wait(0.6);
        player.Screenshot("trade");
        player.Press(Key.Escape);
        player.WaitUntil(() => player.Dialog is null, 5);
        player.TravelTo("home");
        Assert.Same(home, player.Battle.Location);
    }
}
