using System.Numerics;

namespace Emberhold.Platform.Animation;

/// <summary>
/// Builds a clip from key poses at normalized times. Each part is interpolated on its own spline; a looping clip wraps
/// from the last key to the first.
/// </summary>
public sealed class ClipBuilder(string name, float length, bool loops = false)
{
    readonly Dictionary<string, SortedList<float, PartPose>> parts = [];
    readonly Dictionary<string, float> lags = [];
    readonly List<ClipCurve> curves = [];
    readonly List<ClipEvent> events = [];

    public ClipBuilder Pose(float at, KeyPose pose)
    {
        foreach (var (part, partPose) in pose)
        {
            if (!parts.TryGetValue(part, out var keys))
                parts[part] = keys = [];
            keys[at] = partPose;
        }
        return this;
    }

    /// <summary>Delays parts by a fraction of the clip, for follow-through.</summary>
    public ClipBuilder Lag(float fraction, params ReadOnlySpan<string> trailing)
    {
        foreach (var part in trailing)
            lags[part] = fraction;
        return this;
    }

    public ClipBuilder Curve(string curve, params ReadOnlySpan<(float At, float Value)> points)
    {
        curves.Add(new ClipCurve(curve, Animation.Curve.Smooth(points, loops ? CurveEnds.Repeat : CurveEnds.Hold)));
        return this;
    }

    /// <summary>See <see cref="ClipEvent"/>.</summary>
    public ClipBuilder Event(float at, string method, object? argument = null)
    {
        events.Add(new ClipEvent(at, method, argument));
        return this;
    }

    public AnimationClip Build()
    {
        var names = parts.Keys.ToArray();
        var tracks = Array.ConvertAll(names, part => new Track(parts[part], loops, lags.GetValueOrDefault(part)));
        return new AnimationClip(
            name,
            length,
            loops,
            names,
            (part, at) => tracks[part].At(at),
            [.. curves],
            [.. events.OrderBy(static clipEvent => clipEvent.At)]
        );
    }

    /// <summary>One part's animation: ten channels for rotation, position and scale.</summary>
    sealed class Track
    {
        readonly Curve[] channels = new Curve[10];
        readonly float lag;
        readonly float first;
        readonly bool loops;

        public Track(SortedList<float, PartPose> keys, bool loops, float lag)
        {
            this.lag = lag;
            this.loops = loops;
            first = keys.Keys[0];
            var times = keys.Keys.ToList();
            var poses = keys.Values.ToList();
            if (loops)
            {
                // Pad with wrapped keys so that the tangents are continuous across the loop.
                times = [times[^1] - 1, .. times, times[0] + 1, times[Math.Min(1, times.Count - 1)] + 1];
                poses = [poses[^1], .. poses, poses[0], poses[Math.Min(1, poses.Count - 1)]];
            }
            // Keep neighbouring quaternions in one hemisphere to interpolate along the shortest arc.
            for (var i = 1; i < poses.Count; i++)
                if (Quaternion.Dot(poses[i - 1].Rotation, poses[i].Rotation) < 0)
                    poses[i] = poses[i] with { Rotation = -poses[i].Rotation };
            for (var i = 0; i < channels.Length; i++)
                channels[i] = Animation.Curve.Smooth(times.Zip(poses, (at, pose) => (at, Channel(pose, i))).ToArray());
        }

        public PartPose At(float time)
        {
            time -= lag;
            if (loops)
                time -= MathF.Floor(time - first);
            return new PartPose(
                Quaternion.Normalize(new Quaternion(EvaluateVector(0, time), channels[3].Evaluate(time))),
                EvaluateVector(4, time),
                EvaluateVector(7, time)
            );
        }

        Vector3 EvaluateVector(int first, float time) =>
            new(channels[first].Evaluate(time), channels[first + 1].Evaluate(time), channels[first + 2].Evaluate(time));

        static float Channel(in PartPose pose, int i) =>
            i < 4 ? pose.Rotation[i]
            : i < 7 ? pose.Position[i - 4]
            : pose.Scale[i - 7];
    }
}
