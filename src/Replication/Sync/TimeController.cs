/*
 * Keeps the server's time as the wall clock plus a shift. OnReceived takes the shift from server
 * messages, and FrameUpdate, meant to run once a frame, writes the shifted time to SetNow.
 * FrameUpdate also averages latency samples, and RecalcValue lets the latency in use drift to that
 * average instead of jumping. Half of it plus a fixed delay is how far SimulationTime lags behind
 * the clock.
 */
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;
using Emberhold.Game.Net.Session;

namespace Emberhold.Replication.Sync;

/// <summary>Follows the server's clock and derives the interpolation delay from the latency. Times are in milliseconds.</summary>
public sealed class TimeController(SetNow setNow, IUdpWrapper userWrapper, IUdpWrapper battleWrapper, INow wallClock)
    : IListener
{
    const int SmoothingStep = 8;
    const int SampleCount = 10;
    const int InterpolationDelay = 200;
    const int SamplingPeriod = 500;

    readonly RecalcValue latency = new(0, SmoothingStep);
    readonly Queue<long> samples = [];
    long shift;
    long nextSampleTs;
    bool isShiftTaken;
    bool isBattleConnected;

    public INow Now => setNow;

    public long CurrentLatency => latency.Value;

    public long LastLatency { get; private set; }

    /// <summary>
    /// A latency of 100 gives 100 / 2 + 200 = 250, so at clock time 10000 the SimulationTime is
    /// 9750.
    /// </summary>
    public long InterpolationTime => CurrentLatency / 2 + InterpolationDelay;

    public long SimulationTime => (long)setNow.Get - InterpolationTime;

    public void AddListener()
    {
        userWrapper.LatencyUpdated += OnLatencyUpdated;
        battleWrapper.Disconnected += OnDisconnected;
        battleWrapper.Closed += OnClosed;
    }

    public void RemoveListener()
    {
        userWrapper.LatencyUpdated -= OnLatencyUpdated;
        battleWrapper.Disconnected -= OnDisconnected;
        battleWrapper.Closed -= OnClosed;
    }

    /// <summary>Lets the next "update" request shift the clock again.</summary>
    public void Clear() => isShiftTaken = false;

    public void InitSetNow() => setNow.Set((long)wallClock.Get + shift);

    /// <summary>
    /// Server time 5000 at wall time 3000 gives a shift of 2000. The clock itself moves only with
    /// InitSetNow.
    /// </summary>
    public void SetShiftTime(long serverTime) => shift = serverTime - (long)wallClock.Get;

    public void Whole(long serverTime)
    {
        SetShiftTime(serverTime);
        InitSetNow();
    }

    public void FrameUpdate()
    {
        if (isBattleConnected)
        {
            if (setNow.Get > nextSampleTs)
                TakeSample();
            latency.FrameUpdate();
        }
        // Runs without a connection too, so the clock goes on with the last shift.
        InitSetNow();
    }

    /// <summary>Handles a request of the battle connection.</summary>
    public void OnReceived(IValue value, ICallbacks callbacks)
    {
        var kind = value[0].AsString();
        var channel = kind switch
        {
            "update" => LogChannel.SyncUpdate,
            "whole" or "init" or "ping" => LogChannel.SyncWhole,
            _ => LogChannel.SyncReceive,
        };
        // Only the kind is logged, as the payload may hold tokens.
        ClientLogger.LogWarningFormat(channel, "Receive (IT: {0}) => {1}", InterpolationTime, kind);
        switch (kind)
        {
            // Once the shift is taken, further updates match no case and are ignored until Clear.
            // The clock follows at the next FrameUpdate, while Whole moves it at once.
            case "update" when !isShiftTaken:
                isShiftTaken = true;
                SetShiftTime(value[1][0].AsLong());
                break;
            case "whole" or "init":
                Whole(value[1][0].AsLong());
                break;
            case "ping":
                Whole(value[1].AsLong());
                break;
        }
    }

    void TakeSample()
    {
        nextSampleTs = (long)setNow.Get + SamplingPeriod;
        if (samples.Count == SampleCount)
            samples.Dequeue();
        samples.Enqueue(LastLatency);
        // The sample just added keeps the count above zero. This sets the target, not the value
        // that CurrentLatency reads.
        latency.Value = samples.Sum() / samples.Count;
    }

    void OnLatencyUpdated(int roundTripTime) => (LastLatency, isBattleConnected) = (roundTripTime, true);

    /// <summary>
    /// Keeps the samples, unlike OnClosed, so a later average still builds on them.
    /// </summary>
    void OnDisconnected() => isBattleConnected = false;

    void OnClosed(string reason)
    {
        isBattleConnected = false;
        samples.Clear();
    }
}

/// <summary>Approaches a target by at most a fixed step per frame.</summary>
public sealed class RecalcValue(long value, long amplitude)
{
    long current = value;
    long target = value;

    /// <summary>Gets the current value or sets the target.</summary>
    public long Value
    {
        get => current;
        set => target = value;
    }

    /// <summary>
    /// With a step of 8, a target of 20 is reached from 0 as 8, 16, 20; the clamp prevents
    /// overshooting.
    /// </summary>
    public void FrameUpdate() => current += Math.Clamp(target - current, -amplitude, amplitude);
}
