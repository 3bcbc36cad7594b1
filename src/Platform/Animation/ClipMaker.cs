using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Animation;

/// <summary>
/// Writes a clip by poses at moments, counted in shares of the clip. Between them every part moves in a soft line of its
/// own; in a clip that loops, the first pose follows the last.
/// </summary>
public sealed class ClipMaker(string name, float length, bool loops = false)
{
    readonly Dictionary<string, SortedList<float, KeyPose.Placement>> parts = [];
    readonly Dictionary<string, float> lags = [];
    readonly List<ClipCurve> curves = [];
    readonly List<ClipEvent> events = [];

    public ClipMaker Pose(float at, KeyPose pose)
    {
        foreach (var (part, placement) in pose)
        {
            if (!parts.TryGetValue(part, out var keys))
                parts[part] = keys = [];
            keys[at] = placement;
        }
        return this;
    }

    /// <summary>Parts that trail behind the others by a share of the clip, as loose and heavy things do.</summary>
    public ClipMaker Lag(float share, params ReadOnlySpan<string> trailing)
    {
        foreach (var part in trailing)
            lags[part] = share;
        return this;
    }

    public ClipMaker Curve(string curve, params ReadOnlySpan<(float At, float Value)> points)
    {
        curves.Add(new ClipCurve(curve, Animation.Curve.Smooth(points, loops ? CurveEnds.Repeat : CurveEnds.Hold)));
        return this;
    }

    /// <summary>See <see cref="ClipEvent"/>.</summary>
    public ClipMaker Event(float at, string method, object? argument = null)
    {
        events.Add(new ClipEvent(at, method, argument));
        return this;
    }

    public AnimationClip Make()
    {
        var names = parts.Keys.ToArray();
        var paths = Array.ConvertAll(names, part => new Path(parts[part], loops, lags.GetValueOrDefault(part)));
        return new AnimationClip(
            name,
            length,
            loops,
            names,
            (part, at) => paths[part].At(at),
            [.. curves],
            [.. events.OrderBy(static occurrence => occurrence.At)]
        );
    }

    /// <summary>The way of one part: nine numbers over time.</summary>
    sealed class Path
    {
        readonly Curve[] channels = new Curve[9];
        readonly float lag;

        public Path(SortedList<float, KeyPose.Placement> keys, bool loops, float lag)
        {
            this.lag = lag;
            var ends = loops ? CurveEnds.Repeat : CurveEnds.Hold;
            for (var i = 0; i < channels.Length; i++)
            {
                var points = new List<(float, float)>();
                foreach (var (at, placement) in keys)
                    points.Add((at, Channel(placement, i)));
                if (loops)
                    points.Add((keys.Keys[0] + 1, points[0].Item2));
                channels[i] = Animation.Curve.Smooth(points.ToArray(), ends);
            }
        }

        public PartPose At(float time)
        {
            time -= lag;
            return new PartPose(Angles.ToRotation(Three(0, time)), Three(3, time), Three(6, time));
        }

        Vector3 Three(int first, float time) =>
            new(channels[first].Evaluate(time), channels[first + 1].Evaluate(time), channels[first + 2].Evaluate(time));

        static float Channel(in KeyPose.Placement placement, int i) =>
            i < 3 ? placement.Angles[i]
            : i < 6 ? placement.Offset[i - 3]
            : placement.Scale[i - 6];
    }
}
