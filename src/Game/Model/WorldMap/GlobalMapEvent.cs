using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>
/// The state of one timed map event. Its times are those of the play clock, and its countdown also stands still while the player
/// is at its location.
/// </summary>
public sealed class GlobalMapEvent : Identified, IModel
{
    readonly IEntity player;
    readonly GlobalMapPointsModel points;
    readonly SavedFields fields;

    /// <summary>A saved event whose location or point no longer exists counts as never placed.</summary>
    public GlobalMapEvent(
        IEntity player,
        GlobalMapDescription map,
        GlobalMapPointsModel points,
        GlobalMapEventDescription description,
        DataNode saved
    )
        : base(description.Id)
    {
        (this.player, this.points, Description) = (player, points, description);
        var locationId = saved.GetString("map_location_id");
        if (map.Locations.TryGetValue(locationId, out var location) && points.HasPoint(location))
            MapLocation = location;
        var isLost = locationId != "" && MapLocation is null;
        fields = saved;
        Ts = fields.Double("ts").Corrected(ts => isLost ? 0 : ts).Of(() => Ts);
        PauseDeltaTime = fields.Double("pause_delta_time").Corrected(ts => isLost ? 0 : ts).Of(() => PauseDeltaTime);
        fields.String("map_location_id").Optional().Of(() => IsPaused || Now < Ts ? MapLocation?.Id ?? "" : "");
        Level = fields.Int("level").Of(() => Level);
        Name = fields.String("name").Of(() => Name);
    }

    public event Action<GlobalMapEvent>? Changed;

    public event Action<GlobalMapEvent>? Started;

    public event Action<GlobalMapEvent>? Ended;

    public event Action<GlobalMapEvent>? Paused;

    public event Action<GlobalMapEvent>? Resumed;

    public GlobalMapEventDescription Description { get; }

    /// <summary>The location of the current or last run; null if never placed.</summary>
    public GlobalMapLocationDescription? MapLocation { get; private set; }

    public int Level { get; private set; }

    /// <summary>Display name of an event that stands for an opponent's base.</summary>
    public string Name { get; private set; }

    /// <summary>End time; 0 if never placed, -1 once ended.</summary>
    public double Ts { get; private set; }

    /// <summary>Time of placement; 0 unless it was placed in this session and is still running.</summary>
    public double StartTs { get; private set; }

    /// <summary>Seconds left while paused.</summary>
    public double PauseDeltaTime { get; private set; }

    public bool IsPaused => PauseDeltaTime > 0;

    public bool IsVisible => IsPaused || Now <= Ts;

    /// <summary>Seconds until it ends, the same while it is paused; negative once it has ended.</summary>
    public double SecondsLeft => IsPaused ? PauseDeltaTime : Ts - Now;

    double Now => player.Context.TsNow.PlayClock.Now;

    /// <summary>Returns whether it can be placed now. May draw a random number.</summary>
    public bool Check() => !IsVisible && Description.Check(player);

    public void Update()
    {
        if (!IsPaused && Ts > 0)
            Description.Update(this, player);
    }

    /// <summary>Ends the run and frees its point.</summary>
    public void End()
    {
        var arguments = new Arguments { ["event_end_ts"] = player.Context.TsNow.ToGameTime(Ts) };
        (Ts, StartTs) = (-1, 0);
        Description.CompletePlayerReward.AwardIsolated(player, arguments);
        if (MapLocation is not null)
        {
            points.FreeLocation(MapLocation);
            Log.Debug("Event Ended");
            Ended?.Invoke(this);
        }
        Changed?.Invoke(this);
    }

    /// <summary>Starts a new run, from any state.</summary>
    public void Set(GlobalMapLocationDescription location, double seconds, int level)
    {
        (MapLocation, Level, PauseDeltaTime, StartTs, Ts) = (location, level, 0, Now, Now + seconds);
        Description.PlayerReward.Award(player);
        Raise(Started);
    }

    /// <summary>Keeps the seconds that are left. Without any, the event is not paused.</summary>
    public void Pause()
    {
        PauseDeltaTime = Math.Max(0, SecondsLeft);
        Raise(Paused);
    }

    /// <summary>An event that was not paused ends now.</summary>
    public void Resume()
    {
        (Ts, PauseDeltaTime) = (Now + PauseDeltaTime, 0);
        Raise(Resumed);
    }

    /// <summary>Sets the seconds left.</summary>
    public void SetTs(double seconds)
    {
        Ts = Now + seconds;
        if (IsPaused)
            PauseDeltaTime = seconds;
        Changed?.Invoke(this);
    }

    public void SetName(string name)
    {
        Name = name;
        Changed?.Invoke(this);
    }

    public void Serialize(ISerializeWriter writer) => fields.Write(writer);

    void Raise(Action<GlobalMapEvent>? handlers)
    {
        handlers?.Invoke(this);
        Changed?.Invoke(this);
    }
}
