using System.Numerics;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Navigation;

/// <summary>
/// Carves a box or an upright capsule out of the walkable surface while enabled. It affects pathfinding only; colliders
/// block movement.
/// </summary>
public sealed class NavigationObstacle : Component, ITransformListener
{
    Vector3 center;
    Vector3 size = Vector3.One;
    bool isRound;

    public Vector3 Center
    {
        get => center;
        set => Set(ref center, value);
    }

    /// <summary>For a capsule, x is the diameter and y the height.</summary>
    public Vector3 Size
    {
        get => size;
        set => Set(ref size, value);
    }

    public bool IsRound
    {
        get => isRound;
        set => Set(ref isRound, value);
    }

    void ITransformListener.OnTransformChanged() => Changed();

    protected override void OnAwake() => Transform.AddListener(this);

    protected override void OnEnabled() => World.Navigation.Changed(this);

    protected override void OnDisabled() => World.Navigation.Remove(this);

    protected override void OnDestroyed() => Transform.RemoveListener(this);

    /// <summary>Returns its ground outline, or null when it is above or below the walkable height.</summary>
    internal Footprint? FootprintOn(Bounds ground, float walkerRadius, float walkerHeight)
    {
        var rotation = Transform.Rotation;
        var half = Vector3.Abs(size * Transform.WorldScale) / 2;
        var radius = isRound ? half.X : 0;
        var core = isRound ? new Vector3(0, MathF.Max(half.Y - radius, 0), 0) : half;
        var shape = new Convex(Transform.PointToWorld(center), rotation, core, radius);
        var box = shape.Bounds;
        var isOver = box.Min.Y < ground.Max.Y + walkerHeight && box.Max.Y > ground.Min.Y;
        if (
            !isOver
            || !box.Expanded(walkerRadius).Intersects(ground with { Center = ground.Center with { Y = box.Center.Y } })
        )
            return null;
        // Project along a local axis, so that boxes rotated only in yaw keep their exact outline.
        var localAxis = Vector3.Transform(isRound ? Vector3.UnitY : Vector3.UnitX, rotation);
        var axis = new Vector2(localAxis.X, localAxis.Z);
        axis = axis.LengthSquared() > 1e-6f ? Vector2.Normalize(axis) : Vector2.UnitX;
        var along = ExtentAlong(axis);
        var middle = new Vector2(shape.Center.X, shape.Center.Z);
        return isRound
            ? Footprint.Round(middle, axis, along - radius, radius, walkerRadius)
            : Footprint.Box(middle, axis, new Vector2(along, ExtentAlong(new Vector2(-axis.Y, axis.X))), walkerRadius);

        float ExtentAlong(Vector2 axis2D)
        {
            var direction = new Vector3(axis2D.X, 0, axis2D.Y);
            return Vector3.Dot(shape.Support(direction) - shape.Center, direction);
        }
    }

    void Changed()
    {
        if (IsOn)
            World.Navigation.Changed(this);
    }

    void Set<T>(ref T field, T value)
        where T : IEquatable<T>
    {
        if (field.Equals(value))
            return;
        field = value;
        Changed();
    }
}
