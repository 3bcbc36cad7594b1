/*
 * Applies interpolated vectors to position, rotation or scale. Show forwards a value to Move only
 * once the tween has played, and each subclass decides in Move which property to write. InLocal
 * selects local or world space for positions and angles. SplineAnimation changes the path instead,
 * by replacing the linear Interpolate with a curve.
 */
using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Tweens;

/// <summary>Tweens its own transform. Resetting a tween that never played leaves the transform unchanged.</summary>
public abstract class TweenVector3Animation : TweenAnimation<Vector3>
{
    protected abstract void Move(Vector3 value);

    protected sealed override void Show(Vector3 value)
    {
        if (HasPlayed)
            Move(value);
    }

    protected override Vector3 Interpolate(Vector3 from, Vector3 to, float t) => from + (to - from) * t;

    protected void MoveTo(Vector3 position)
    {
        if (InLocal)
            Transform.LocalPosition = position;
        else
            Transform.Position = position;
    }
}

public sealed class LineAnimation : TweenVector3Animation
{
    protected override void Move(Vector3 value) => MoveTo(value);
}

/// <summary>Tweens Euler angles in degrees.</summary>
public sealed class RotateAnimation : TweenVector3Animation
{
    /// <summary>
    /// Angles are interpolated per component, not along the shortest turn: from 350 to 10 degrees
    /// the halfway value is 180.
    /// </summary>
    protected override void Move(Vector3 value)
    {
        if (InLocal)
            Transform.LocalAngles = value;
        else
            Transform.Rotation = Angles.ToRotation(value);
    }
}

/// <summary>Always tweens the local scale.</summary>
public sealed class ScaleAnimation : TweenVector3Animation
{
    protected override void Move(Vector3 value) => Transform.LocalScale = value;
}

/// <summary>Moves along a quadratic Bézier curve.</summary>
public class SplineAnimation : TweenVector3Animation
{
    /// <summary>
    /// Must be in the same space as the endpoints, because the three are blended directly.
    /// </summary>
    public Vector3 Point { get; set; }

    /// <summary>The control point of the current pass.</summary>
    protected Vector3 WorkingPoint { get; set; }

    public static Vector3 SquareSplineDraw3D(Vector3 start, Vector3 first, Vector3 finish, float time)
    {
        var rest = 1 - time;
        // The weights add up to 1. At time 0.5 they are 0.25, 0.5 and 0.25, so the curve is pulled
        // towards the control point without reaching it.
        return start * (rest * rest) + first * (2 * time * rest) + finish * (time * time);
    }

    public static Vector3 CubicSplineDraw3D(Vector3 start, Vector3 first, Vector3 second, Vector3 finish, float time)
    {
        var rest = 1 - time;
        return start * (rest * rest * rest)
            + first * (3 * time * rest * rest)
            + second * (3 * time * time * rest)
            + finish * (time * time * time);
    }

    public static Vector3 LineMiddle(Vector3 start, Vector3 finish) => (start + finish) * 0.5f;

    protected override void CaptureEndpoints()
    {
        base.CaptureEndpoints();
        // Works on a copy, so a subclass can adjust the control point for one pass without
        // changing the configured Point.
        WorkingPoint = Point;
    }

    protected sealed override void Move(Vector3 value) => MoveTo(value);

    protected override Vector3 Interpolate(Vector3 from, Vector3 to, float t) =>
        SquareSplineDraw3D(from, WorkingPoint, to, t);
}
