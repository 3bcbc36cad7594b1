using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Vehicles;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.WorldMap;

public enum CheckRideResult
{
    Avalable,
    NotEnoughFuel,
    NotEnoughTime,
    NoTransport,
}

// Riding a vehicle for as long as its fuel lasts, and walking from there.
public sealed partial class GlobalMapMovement
{
    const float RideDirtFactor = 12;

    /// <summary>Checks whether the vehicle can set out, and reach an event before that ends.</summary>
    public CheckRideResult CheckRideToPoint(GlobalMapLocationDescription destination, TransportModel? transport)
    {
        if (transport is null)
            return CheckRideResult.NoTransport;
        if (!transport.HasFuel())
            return CheckRideResult.NotEnoughFuel;
        var eventId = player.Context.References.GlobalMapsView[GlobalMapDescription.Id].Locations[destination.Id].Event;
        if (eventId == "")
            return CheckRideResult.Avalable;

        var length = GetStartDistance(destination);
        var ride = PlanRide(transport, length);
        var isWholeWay = ride.Distance >= length;
        if (!isWholeWay && !destination.WalkRequirement.Check(player))
            return CheckRideResult.NotEnoughFuel;
        var seconds = isWholeWay
            ? Math.Ceiling(length / transport.Description.RideSpeed)
            : ride.Seconds + Math.Ceiling((length - ride.Distance) / WalkSpeed);
        var mapEvent = Events[eventId];
        return mapEvent.IsPaused || seconds < mapEvent.SecondsLeft
            ? CheckRideResult.Avalable
            : CheckRideResult.NotEnoughTime;
    }

    /// <summary>Restarts the trip begun by <see cref="MoveToPoint"/> on the vehicle, and spends its fuel.</summary>
    public void Ride(TransportModel transport)
    {
        var ride = PlanRide(transport, distance);
        var isWholeWay = ride.Distance >= distance;
        road.Clear();
        (startTs.Value, currentLeg, Position) = (Now, 0, 0);
        road.Add(new RoadPart(ride.Distance, (float)transport.Description.RideSpeed, IsRide: true, startTs.Value));
        if (!isWholeWay)
            road.Add(new RoadPart(distance - ride.Distance, WalkSpeed, IsRide: false, TsEnd));

        // The cache goes along, or storing it later would refund the fuel.
        transport.Fuel.Add(-ride.Fuel);
        transport.FuelCached = transport.Fuel.GetAmount();
        transport.SetDirt(
            transport.GetDirt() + (float)ride.Seconds * transport.Description.DirtPerSecond * RideDirtFactor
        );
        World.Current.Preferences.SetInt(DriveTransportKey, isWholeWay ? 1 : 0);
        CallChangeSpeed();
    }

    /// <summary>Returns how much of a distance is ridden, the fuel that takes and the seconds that this fuel lasts.</summary>
    (float Distance, double Fuel, double Seconds) PlanRide(TransportModel transport, float length)
    {
        var (speed, fuel) = (transport.Description.RideSpeed, transport.Fuel.GetAmount());
        var secondsPerFuel = transport.Description.SecondsPerFuel.Generate(player);
        // A vehicle without a rate needs no fuel on the map.
        var needed = secondsPerFuel > 0 ? Math.Ceiling(length / (float)speed / secondsPerFuel) : 0;
        return fuel >= needed
            ? (length, needed, secondsPerFuel * needed)
            : (Math.Min(length, (float)(secondsPerFuel * fuel * speed)), fuel, secondsPerFuel * fuel);
    }
}
