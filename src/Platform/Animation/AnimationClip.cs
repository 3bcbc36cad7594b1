using Emberhold.Framework.Numbers;

namespace Emberhold.Platform.Animation;

/// <summary>
/// An animation event: at normalized time <c>At</c>, calls the named public method on a component of the animated
/// object. The method takes no argument, or one float, int or string.
/// </summary>
public readonly record struct ClipEvent(float At, string Method, object? Argument = null);

/// <summary>A named float curve over the clip's normalized time.</summary>
public readonly record struct ClipCurve(string Name, Curve Curve);

/// <summary>
/// Animation of named parts, authored with a <see cref="ClipBuilder"/>. It is baked into samples on creation; playback
/// interpolates between two of them.
/// </summary>
public sealed class AnimationClip
{
    const int SamplesPerSecond = 30;

    readonly PartPose[] samples;
    readonly ClipEvent[] events;
    readonly int steps;

    /// <summary>Bakes the clip.</summary>
    /// <param name="pose">Returns the pose of a part index at a normalized time.</param>
    internal AnimationClip(
        string name,
        float length,
        bool loops,
        string[] parts,
        Func<int, float, PartPose> pose,
        ClipCurve[] curves,
        ClipEvent[] events
    )
    {
        Name = name;
        Length = length;
        Loops = loops;
        Parts = parts;
        Curves = curves;
        this.events = events;
        CurveHashes = Array.ConvertAll(curves, static curve => TextHash.Of(curve.Name));
        steps = Math.Max(1, (int)MathF.Ceiling(length * SamplesPerSecond));
        samples = new PartPose[(steps + 1) * parts.Length];
        for (var step = 0; step <= steps; step++)
        for (var part = 0; part < parts.Length; part++)
            samples[step * parts.Length + part] = pose(part, (float)step / steps);
    }

    public string Name { get; }

    /// <summary>Duration in seconds.</summary>
    public float Length { get; }

    public bool Loops { get; }

    public IReadOnlyList<string> Parts { get; }

    public IReadOnlyList<ClipCurve> Curves { get; }

    public IReadOnlyList<ClipEvent> Events => events;

    internal int[] CurveHashes { get; }

    /// <summary>Wraps or clamps a normalized time to 0..1.</summary>
    internal float WrapTime(float time) =>
        Loops ? time - MathF.Floor(time)
        : time < 1 ? Math.Max(time, 0)
        : 1;

    /// <summary>Writes each part's pose to its index in the output.</summary>
    internal void Sample(float normalizedTime, ReadOnlySpan<int> indices, Span<PartPose> pose)
    {
        var at = normalizedTime * steps;
        var step = Math.Min((int)at, steps - 1);
        var weight = at - step;
        var from = samples.AsSpan(step * indices.Length, indices.Length);
        var to = samples.AsSpan((step + 1) * indices.Length, indices.Length);
        for (var i = 0; i < indices.Length; i++)
            pose[indices[i]] = PartPose.Blend(from[i], to[i], weight);
    }

    /// <summary>Collects the events in the normalized time range [from, to).</summary>
    internal void CollectEvents(float from, float to, List<ClipEvent> due)
    {
        foreach (var clipEvent in events)
            if (Loops)
            {
                var first = clipEvent.At + Math.Max(0, MathF.Ceiling(from - clipEvent.At));
                for (var time = first; time < to; time++)
                    due.Add(clipEvent);
            }
            // The clip's end is inclusive, so a frame that lands exactly on it still raises the event.
            else if (clipEvent.At >= from && from < 1 && (clipEvent.At < to || to >= 1))
            {
                due.Add(clipEvent);
            }
    }
}
