using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Platform.Animation;

namespace Emberhold.Client.App;

/// <summary>
/// Time of day in hours, 0 to 24. Follows the game clock (one real hour per day), or runs freely until a location or
/// the device time sets it.
/// </summary>
public sealed class DayNightTimeManager : ComponentManagerBase
{
    const float HoursPerDay = 24;
    const double SecondsPerDay = 3600;

    IGameRoot? game;
    float customTime;
    bool isInited;

    /// <summary>Raised when the day phase changes.</summary>
    public event Action? OnChangeState;

    /// <summary>Raised with false at nightfall and true at dawn.</summary>
    public event Action<bool>? OnChangeDay;

    public DayNightState CurrentState { get; private set; } = DayNightState.Day;

    public float CurrentTime { get; private set; }

    public float CurrentTimeSeconds => CurrentTime * 3600;

    public bool TimerEnabled { get; private set; } = true;

    /// <summary>True while the lighting is set up for a UI screen.</summary>
    public bool UiMode { get; private set; }

    public bool UseDeviceTime { get; set; }

    /// <summary>Hours per second when running freely, multiplied by <see cref="DayNightUpdateSpeed"/>.</summary>
    public float DayNightCycleSpeed { get; set; } = 0.001f;

    public float DayNightUpdateSpeed { get; set; } = 0.5f;

    /// <summary>Remaps the normalized time of day, so some hours pass faster than others.</summary>
    public Curve? TimeCurve { get; set; }

    /// <summary>
    /// Interpolation factor between minimum and maximum temperature, over the normalized time of day.
    /// </summary>
    public Curve TemperatureCurve { get; set; } =
        Curve.Smooth([(0, 0.2f), (0.2f, 0), (0.6f, 1), (1, 0.2f)], CurveEnds.Repeat);

    public override void Init(IGameRoot game)
    {
        this.game = game;
        isInited = true;
    }

    public override void Dispose() => isInited = false;

    /// <summary>Sets a location's initial hour; afterwards the time follows the game clock.</summary>
    public void SetCurrentTime(float hours)
    {
        UseDeviceTime = true;
        ApplyTime(hours);
    }

    public void SetDeviceTime(bool useDeviceTime, float hours)
    {
        UseDeviceTime = useDeviceTime;
        customTime = hours;
        TimerEnabled = true;
        ApplyTime(hours);
    }

    public void EnableTimer(bool enabled) => TimerEnabled = enabled;

    public void SetUiMode(bool uiMode) => UiMode = uiMode;

    public int GetTemperature(int minimum, int maximum)
    {
        var factor = Math.Clamp(TemperatureCurve.Evaluate(CurrentTime / HoursPerDay), 0, 1);
        return Numbers.ToInt(minimum + (maximum - minimum) * factor);
    }

    public override void OnUpdate()
    {
        if (!isInited || !TimerEnabled || World.Time.IsPaused)
            return;
        var hours = UseDeviceTime
            ? (float)(game!.TsNow.Now % SecondsPerDay / SecondsPerDay * HoursPerDay)
            : AdvanceCustomTime();
        if (TimeCurve is not null)
            hours = Math.Clamp(TimeCurve.Evaluate(hours / HoursPerDay) * HoursPerDay, 0, HoursPerDay);
        ApplyTime(hours);
    }

    float AdvanceCustomTime()
    {
        customTime += DayNightCycleSpeed * DayNightUpdateSpeed * World.Time.Delta;
        if (customTime > HoursPerDay)
            customTime -= HoursPerDay;
        else if (customTime < 0)
            customTime += HoursPerDay;
        return customTime;
    }

    void ApplyTime(float hours)
    {
        CurrentTime = hours;
        var previous = CurrentState;
        var now = hours switch
        {
            >= 5 and < 11 => DayNightState.Morning,
            >= 11 and < 18 => DayNightState.Day,
            >= 18 and < 21 => DayNightState.Evening,
            _ => DayNightState.Night,
        };
        if (now == previous)
            return;
        CurrentState = now;
        OnChangeState?.Invoke();
        if (previous == DayNightState.Night || now == DayNightState.Night)
            OnChangeDay?.Invoke(now != DayNightState.Night);
    }
}
