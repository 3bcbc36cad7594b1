using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>One leg of a trip, at constant speed.</summary>
/// <param name="Speed">Map units per second.</param>
public readonly record struct RoadPart(float Distance, float Speed, bool IsRide, double TsStart)
{
    public double TsEnd => TsStart + Distance / Speed;
}

// Walking and running. Progress is derived from the clock, so a trip goes on while the game is closed.
public sealed partial class GlobalMapMovement
{
    const string DriveTransportKey = "drive_transport";

    readonly List<RoadPart> road = [];
    readonly SavedField<double> startTs;
    readonly SavedField<float> signA;
    readonly SavedField<float> signB;
    float distance;
    int currentLeg;

    public event Action<GlobalMapMovement>? MoveStarted;

    public event Action<GlobalMapMovement>? Arrived;

    /// <summary>Raised when the player starts running or passes to the next leg.</summary>
    public event Action<GlobalMapMovement>? ChangeSpeed;

    public bool IsMoving => road.Count > 0;

    /// <summary>Distance covered on the current trip, as of the last update.</summary>
    public float Position { get; private set; }

    /// <summary>+1 or -1: the side to which the first half of the drawn road bends.</summary>
    public float SignA => signA.Value;

    /// <summary>+1 or -1: the side to which the second half bends.</summary>
    public float SignB => signB.Value;

    public RecoveryResource Energy => player.Resource<RecoveryResource>("energy");

    public float WalkSpeed => (float)GlobalMapDescription.MinSpeed.Generate(player);

    /// <summary>Running distance that one unit of energy buys.</summary>
    public double DistancePerEnergy => SecondsPerEnergy * GlobalMapDescription.MaxSpeed;

    public bool IsBoosted => IsMoving && road[currentLeg].Speed - WalkSpeed > 0.001f;

    /// <summary>Arrival time. Throws unless travelling.</summary>
    public double TsEnd => road[^1].TsEnd;

    /// <summary>Seconds until arrival.</summary>
    public double TsLast => IsMoving ? Math.Max(0, TsEnd - Now) : 0;

    /// <summary>Seconds until the current leg ends.</summary>
    public double TimeLast => IsMoving ? Math.Max(0, road[currentLeg].TsEnd - Now) : 0;

    /// <summary>Energy for running the rest of the current trip.</summary>
    public int BoostEnergyPrice => GetEnergyPrice(CalcWaitTime(GlobalMapDescription.MaxSpeed, distance));

    double SecondsPerEnergy => GlobalMapDescription.SecondsPerEnergy.Generate(player);

    /// <summary>Returns the whole seconds needed for the part of a distance that has not been covered yet.</summary>
    public double CalcWaitTime(float speed, float length) => MathF.Ceiling((length - Position) / speed);

    public double GetArriveTime(float speed) => Now + CalcWaitTime(speed, distance);

    public double TimeBetweenLocations(
        GlobalMapLocationDescription from,
        GlobalMapLocationDescription to,
        float speed
    ) =>
        CalcWaitTime(
            speed,
            Vector2.Distance(MapPoints.GetPosition(GetPointId(from)), MapPoints.GetPosition(GetPointId(to)))
        );

    /// <summary>Returns the straight distance between the last and the current point.</summary>
    public float GetDistance() => GetDistanceTo(LastGlobalMapPointId);

    public float GetDistanceTo(int pointId) =>
        Vector2.Distance(MapPoints.GetPosition(GlobalMapPointId), MapPoints.GetPosition(pointId));

    public float GetStartDistance(GlobalMapLocationDescription destination) => GetDistanceTo(GetPointId(destination));

    /// <summary>Returns the energy for running the whole way.</summary>
    public int GetBoostPrice(GlobalMapLocationDescription destination) =>
        GetEnergyPrice(MathF.Ceiling(GetStartDistance(destination) / GlobalMapDescription.MaxSpeed));

    public bool CheckStartBoostPrice(GlobalMapLocationDescription destination) =>
        Energy.GetAmount() >= GetBoostPrice(destination);

    /// <summary>Also false for an event that has ended since the player chose it.</summary>
    public bool CheckMoveToPoint(GlobalMapLocationDescription destination) =>
        !IsInsideLocation
        && !IsMoving
        && destination != GlobalMapLocationDescription
        && MapPoints.HasPoint(destination)
        && (!destination.IsRaid || FindEventAt(destination) is not null)
        && WalkSpeed > 0;

    /// <summary>Starts a walk. Call <see cref="CheckMoveToPoint"/> first.</summary>
    public void MoveToPoint(GlobalMapLocationDescription destination)
    {
        LeaveEvent(GlobalMapLocationDescription);
        MoveTo(destination);
        (level.Value, previousLevel.Value, entrance.Value, isFirstEnter.Value) = (0, 0, "", true);
        (Position, distance) = (0, GetRoundedDistance());
        SetSingleLeg(WalkSpeed, Now);
        (signA.Value, signB.Value) = (DrawSign(), DrawSign());
        destination.StartWalkPlayerReward.Award(player);
        RaiseLocationChanged();
        MoveStarted?.Invoke(this);

        static float DrawSign() => RandomSource.Cosmetic.Range(0, 100) < 51 ? 1 : -1;
    }

    public bool CheckBoostMovement() =>
        IsMoving && !IsBoosted && GlobalMapDescription.MaxSpeed > 0 && Energy.GetAmount() >= BoostEnergyPrice;

    /// <summary>Pays the energy and runs the rest of the way. Call <see cref="CheckBoostMovement"/> first.</summary>
    public void BoostMovement()
    {
        var speed = GlobalMapDescription.MaxSpeed;
        Energy.SetAmount(Energy.GetAmount() - BoostEnergyPrice);
        // Backdated, as if the whole way had been run.
        SetSingleLeg(speed, Now - GetCurrentPos() / speed);
        CallChangeSpeed();
    }

    /// <summary>Returns the distance covered. Raises <see cref="ChangeSpeed"/> on passing to another leg.</summary>
    public float GetCurrentPos()
    {
        var covered = 0f;
        for (var i = 0; i < road.Count; i++)
        {
            var leg = road[i];
            if (leg.TsEnd < Now)
            {
                covered += leg.Distance;
                continue;
            }
            if (i != currentLeg)
            {
                currentLeg = i;
                CallChangeSpeed();
            }
            return covered + (float)(Math.Max(0, Now - leg.TsStart) * leg.Speed);
        }
        return covered;
    }

    void UpdateTrip()
    {
        Position = GetCurrentPos();
        // The legs can add up to less than the distance: by rounding, or because a point has moved since the save.
        if (Position < distance && Now < TsEnd)
            return;
        PauseCurrentEvent();
        EndTrip();
        MarkChanged();
        Arrived?.Invoke(this);
    }

    void EndTrip()
    {
        road.Clear();
        (currentLeg, Position) = (0, 0);
    }

    void SetSingleLeg(float speed, double start)
    {
        road.Clear();
        road.Add(new RoadPart(distance, speed, IsRide: false, start));
        (startTs.Value, currentLeg) = (start, 0);
        World.Current.Preferences.SetInt(DriveTransportKey, 0);
    }

    void CallChangeSpeed()
    {
        MarkChanged();
        ChangeSpeed?.Invoke(this);
    }

    int GetEnergyPrice(double seconds) => Math.Min(Math.Ceiling(seconds / SecondsPerEnergy), Energy.MaxAmount).ToInt();

    float GetRoundedDistance() => (float)Math.Round(GetDistance(), 2, MidpointRounding.ToEven);

    void LoadTrip(IEnumerable<DataNode> legs)
    {
        distance = GetRoundedDistance();
        foreach (var leg in legs.Where(leg => leg.GetFloat("speed") > 0))
            road.Add(
                new RoadPart(
                    leg.GetFloat("distance"),
                    leg.GetFloat("speed"),
                    leg.GetBool("is_ride"),
                    IsMoving ? TsEnd : startTs.Value
                )
            );
        if (TsLast <= 0)
            road.Clear();
    }

    void WriteRoad(ISerializeWriter writer)
    {
        writer.WriteArrayStart();
        foreach (var leg in road)
        {
            writer.WriteDictionaryStart();
            writer.WriteKeyValue("distance", leg.Distance);
            writer.WriteKeyValue("speed", leg.Speed);
            writer.WriteKeyValue("is_ride", leg.IsRide);
            writer.WriteDictionaryEnd();
        }
        writer.WriteArrayEnd();
    }
}
