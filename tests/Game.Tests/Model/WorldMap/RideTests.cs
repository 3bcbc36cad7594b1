using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Vehicles;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Game.Tests.Model.Vehicles;
using Emberhold.Game.Unused;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Model.WorldMap;

public sealed class RideTests : MapFixture
{
    [Theory]
    [InlineData(5, 10, 1, 72, 1)]
    [InlineData(2, 46, 0, 36, 0)]
    public void RideLastsAsLongAsTheFuelAndSurvivesARestart(
        int fuel,
        double seconds,
        int fuelLeft,
        float dirt,
        int arrivesRiding
    )
    {
        var bike = Bike(fuel);
        Map.MoveToPoint(Place("wood"));
        Pass(20);

        Map.Ride(bike);
        bike.StoreFuelResource();
        Restart(5);

        Assert.Equal((seconds - 5, 50), (Map.TsLast, Map.Position));
        Assert.Equal((fuelLeft, dirt), (bike.Fuel.GetAmount(), bike.GetDirt()));
        Assert.Equal(arrivesRiding, World.Current.Preferences.GetInt("drive_transport"));
    }

    [Theory]
    [InlineData(0, 0, CheckRideResult.NotEnoughFuel)]
    [InlineData(1, 27, CheckRideResult.Avalable)]
    [InlineData(1, 28, CheckRideResult.NotEnoughTime)]
    [InlineData(0.5, 23, CheckRideResult.Avalable)]
    [InlineData(0.5, 24, CheckRideResult.NotEnoughTime)]
    public void RideToAnEventMustArriveBeforeItEnds(double fuel, double waited, CheckRideResult expected)
    {
        Map.TrySpawnEvent("fair");
        Pass(waited);

        Assert.Equal(expected, Map.CheckRideToPoint(Place("camp"), Bike(fuel)));
        Assert.Equal(CheckRideResult.NoTransport, Map.CheckRideToPoint(Place("camp"), null));
    }

    [Fact]
    public void RideTimeUsesTheRiddenVehiclesSpeedOrElseTheRunSpeed()
    {
        var time = new RideToLocationTimeAmount(new DataNode { ["location"] = "wood" });
        var vehicles = Game.Player.Add(TransportModels.Key, TestVehicles.CreateBoth(Game.Context));
        Assert.Equal(25, time.Generate(Game.Player, Arguments.None));

        vehicles.Get<TransportModel>("second").Ride();

        Assert.Equal(10, time.Generate(Game.Player, Arguments.None));
    }

    TransportModel Bike(double fuel)
    {
        var bike = TestVehicles.Create(Game.Context);
        bike.FuelCached = fuel;
        bike.StoreFuelResource();
        return bike;
    }
}
