using Emberhold.Framework.Values;
using Emberhold.Replication.Geometry;

namespace Emberhold.Replication.Sync;

/// <summary>One movement sample.</summary>
public readonly record struct TimelineData(long Ts, Vector2D Position, float Rotate, float Velocity, Vector2D Diff);

public readonly record struct TimelineDataDiff(long Ts, IValue Diff);

public readonly record struct SyncPlayerScreenValue(int Health, int MaxHealth);

/// <summary>Deltas that wait for their time. They must be added in time order.</summary>
public sealed class TimelineDiff
{
    public Queue<TimelineDataDiff> Timeline { get; } = [];

    public int Count => Timeline.Count;

    public void Add(long ts, IValue diff) => Timeline.Enqueue(new(ts, diff));

    public void Clear() => Timeline.Clear();

    /// <summary>Removes and returns the deltas that are due at or before the time.</summary>
    public Queue<TimelineDataDiff> ExtractDiffsBefore(long ts)
    {
        var due = new Queue<TimelineDataDiff>();
        while (Timeline.TryPeek(out var next) && next.Ts <= ts)
            due.Enqueue(Timeline.Dequeue());
        return due;
    }
}
