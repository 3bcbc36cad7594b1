/*
 * Splits the CPU time of a frame into phases with a single running timestamp. Begin resets
 * everything and starts the clock, and each End method then books the time since the previous call
 * to its own phase, so they must be called right after the work they measure. Phases add up,
 * because a frame with several cameras passes through some of them repeatedly.
 */
using System.Diagnostics;

namespace Emberhold.Platform.Drawing;

/// <summary>Rendering cost of the last frame. Times are CPU milliseconds and exclude GPU work.</summary>
public sealed class FrameStatistics
{
    long since;

    public int DrawCalls { get; internal set; }

    public int Triangles { get; internal set; }

    public int Instances { get; internal set; }

    /// <summary>Updating the draw lists.</summary>
    public double Prepare { get; private set; }

    /// <summary>Culling.</summary>
    public double Culling { get; private set; }

    public double Shadows { get; private set; }

    public double World { get; private set; }

    /// <summary>MSAA resolve and blit to the window.</summary>
    public double Finish { get; private set; }

    public double Interface { get; private set; }

    public double Total => Prepare + Culling + Shadows + World + Finish + Interface;

    internal void Begin()
    {
        DrawCalls = Triangles = Instances = 0;
        Prepare = Culling = Shadows = World = Finish = Interface = 0;
        since = Stopwatch.GetTimestamp();
    }

    internal void EndPrepare() => Prepare += Lap();

    internal void EndCulling() => Culling += Lap();

    internal void EndShadows() => Shadows += Lap();

    internal void EndWorld() => World += Lap();

    internal void EndFinish() => Finish += Lap();

    internal void EndInterface() => Interface += Lap();

    double Lap()
    {
        // The same reading ends one lap and starts the next, so no time is lost between phases.
        // Multiplying by 1000.0 first keeps the division in floating point.
        var now = Stopwatch.GetTimestamp();
        var time = (now - since) * 1000.0 / Stopwatch.Frequency;
        since = now;
        return time;
    }
}
