using Emberhold.Framework.Numbers;

namespace Emberhold.Platform.Animation;

/// <summary>
/// At a share of the clip, a public method of this name is called on a component beside the player of the clip. It takes
/// nothing, or one float, int or string.
/// </summary>
public readonly record struct ClipEvent(float At, string Method, object? Argument = null);

/// <summary>A number that a clip gives while it plays, read by its name; over shares of the clip.</summary>
public readonly record struct ClipCurve(string Name, Curve Curve);

/// <summary>
/// A movement of named parts, written by code with a <see cref="ClipMaker"/>. It is sampled once when it is made: playing
/// it reads two neighbouring samples.
/// </summary>
public sealed class AnimationClip
{
    const int SamplesPerSecond = 30;

    readonly PartPose[] samples;
    readonly ClipEvent[] events;
    readonly int steps;

    /// <param name="pose">The pose of the part with this index at a share of the clip.</param>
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

    /// <summary>In seconds.</summary>
    public float Length { get; }

    public bool Loops { get; }

    public IReadOnlyList<string> Parts { get; }

    public IReadOnlyList<ClipCurve> Curves { get; }

    public IReadOnlyList<ClipEvent> Events => events;

    internal int[] CurveHashes { get; }

    /// <summary>Where a time counted in lengths of the clip falls within it.</summary>
    internal float ShareAt(float time) =>
        Loops ? time - MathF.Floor(time)
        : time < 1 ? Math.Max(time, 0)
        : 1;

    /// <summary>Writes the pose of each part to its place in the whole.</summary>
    internal void Sample(float share, ReadOnlySpan<int> places, Span<PartPose> pose)
    {
        var at = share * steps;
        var step = Math.Min((int)at, steps - 1);
        var weight = at - step;
        var from = samples.AsSpan(step * places.Length, places.Length);
        var to = samples.AsSpan((step + 1) * places.Length, places.Length);
        for (var i = 0; i < places.Length; i++)
            pose[places[i]] = PartPose.Blend(from[i], to[i], weight);
    }

    /// <summary>The events from one time to another, the later one not included; both counted in lengths of the clip.</summary>
    internal void CollectEvents(float from, float to, List<ClipEvent> due)
    {
        foreach (var occurrence in events)
            if (Loops)
            {
                var first = occurrence.At + Math.Max(0, MathF.Ceiling(from - occurrence.At));
                for (var time = first; time < to; time++)
                    due.Add(occurrence);
            }
            // The end counts as soon as it is met, or a frame that meets it exactly would lose it.
            else if (occurrence.At >= from && from < 1 && (occurrence.At < to || to >= 1))
            {
                due.Add(occurrence);
            }
    }
}
