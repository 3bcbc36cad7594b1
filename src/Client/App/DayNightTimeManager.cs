using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Platform.Animation;

namespace Emberhold.Client.App;

/// <summary>
/// The time of day, in hours from 0 to 24. It follows the game clock, on which an hour is a whole day, or runs by itself
/// until a place or the device has set it.
/// </summary>
public sealed class DayNightTimeManager : ComponentManagerBase
{
    const float HoursADay = 24;
    const double SecondsADay = 3600;

    IGameRoot? game;
    float customTime;
    bool isInited;

    /// <summary>The phase of the day changed.</summary>
    public event Action? OnChangeState;

    /// <summary>False when the night begins, true when it ends.</summary>
    public event Action<bool>? OnChangeDay;

    public DayNightState CurrentState { get; private set; } = DayNightState.Day;

    public float CurrentTime { get; private set; }

    public float CurrentTimeSeconds => CurrentTime * 3600;

    public bool TimerEnabled { get; private set; } = true;

    /// <summary>Whether the light is set for looking at the interface.</summary>
    public bool UiMode { get; private set; }

    public bool UseDeviceTime { get; set; }

    /// <summary>Hours a second while it runs by itself, times <see cref="DayNightUpdateSpeed"/>.</summary>
    public float DayNightCycleSpeed { get; set; } = 0.001f;

    public float DayNightUpdateSpeed { get; set; } = 0.5f;

    /// <summary>Lets some hours pass faster than others: from shares of the day to shares of the day.</summary>
    public Curve? TimeCurve { get; set; }

    /// <summary>How warm it is between the coldest and the warmest, over shares of the day.</summary>
    public Curve TemperatureCurve { get; set; } =
        Curve.Smooth([(0, 0.2f), (0.2f, 0), (0.6f, 1), (1, 0.2f)], CurveEnds.Repeat);

    public override void Init(IGameRoot game)
    {
        this.game = game;
        isInited = true;
    }

    public override void Dispose() => isInited = false;

    /// <summary>A place has an hour of its own; from now on the clock follows the game's.</summary>
    public void SetCurrentTime(float hours)
    {
        UseDeviceTime = true;
        Show(hours);
    }

    public void SetDeviceTime(bool useDeviceTime, float hours)
    {
        UseDeviceTime = useDeviceTime;
        customTime = hours;
        TimerEnabled = true;
        Show(hours);
    }

    public void EnableTimer(bool enabled) => TimerEnabled = enabled;

    public void SetUiMode(bool uiMode) => UiMode = uiMode;

    public int GetTemperature(int minimum, int maximum)
    {
        var share = Math.Clamp(TemperatureCurve.Evaluate(CurrentTime / HoursADay), 0, 1);
        return Numbers.ToInt(minimum + (maximum - minimum) * share);
    }

    public override void OnUpdate()
    {
        if (!isInited || !TimerEnabled)
            return;
        var hours = UseDeviceTime ? (float)(game!.TsNow.Now % SecondsADay / SecondsADay * HoursADay) : RunOn();
        if (TimeCurve is not null)
            hours = Math.Clamp(TimeCurve.Evaluate(hours / HoursADay) * HoursADay, 0, HoursADay);
        Show(hours);
    }

    float RunOn()
    {
        customTime += DayNightCycleSpeed * DayNightUpdateSpeed * World.Time.Delta;
        if (customTime > HoursADay)
            customTime -= HoursADay;
        else if (customTime < 0)
            customTime += HoursADay;
        return customTime;
    }

    void Show(float hours)
    {
        CurrentTime = hours;
        var before = CurrentState;
        var now = hours switch
        {
            >= 5 and < 11 => DayNightState.Morning,
            >= 11 and < 18 => DayNightState.Day,
            >= 18 and < 21 => DayNightState.Evening,
            _ => DayNightState.Night,
        };
        if (now == before)
            return;
        CurrentState = now;
        OnChangeState?.Invoke();
        if (before == DayNightState.Night || now == DayNightState.Night)
            OnChangeDay?.Invoke(now != DayNightState.Night);
    }
}
