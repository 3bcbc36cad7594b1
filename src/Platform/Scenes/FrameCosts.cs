using System.Diagnostics;

namespace Emberhold.Platform.Scenes;

public enum FramePhase
{
    Input,
    Bodies,
    Updates,
    Routines,
    Animation,
    LateUpdates,
    Sound,
    Layout,
    Drawing,
    Showing,
    EndOfFrame,
}

/// <summary>Time of each frame phase in milliseconds, as an exponential moving average over about a second.</summary>
public sealed class FrameCosts
{
    const double SmoothingFactor = 1.0 / 60;

    readonly double[] costs = new double[Enum.GetValues<FramePhase>().Length];
    long phaseStart;
    double sum;

    public double this[FramePhase phase] => costs[(int)phase];

    /// <summary>Total time of the previous frame, not averaged.</summary>
    public double LastFrame { get; private set; }

    internal void Begin()
    {
        (LastFrame, sum) = (sum, 0);
        phaseStart = Stopwatch.GetTimestamp();
    }

    internal void End(FramePhase phase)
    {
        var now = Stopwatch.GetTimestamp();
        var cost = (now - phaseStart) * 1000.0 / Stopwatch.Frequency;
        costs[(int)phase] += (cost - costs[(int)phase]) * SmoothingFactor;
        sum += cost;
        phaseStart = now;
    }
}
