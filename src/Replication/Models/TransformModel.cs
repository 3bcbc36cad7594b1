/*
 * Replicates an entity's position and rotation and reports their changes. Vector2Model stores two
 * floats and caches them as one vector; local writes and remote updates both end in Refresh, which
 * renews the cache and raises the event. TransformModel passes that event on as its own, and its
 * movement methods all lead to position.SetValue. The vector descriptions at the end supply a
 * point for an entity, either fixed or taken from its transform.
 */
using Emberhold.Framework.Properties;
using Emberhold.Replication.Ecs;
using Emberhold.Replication.Geometry;

namespace Emberhold.Replication.Models;

public delegate void PositionHandler(float oldX, float oldY, float newX, float newY);

public sealed class Vector2Model : Model<ArrayProperty>
{
    readonly FloatProperty x;
    readonly FloatProperty y;

    public Vector2Model(string id, IEntity entity)
        : base(entity, new(id))
    {
        x = Data.AddProperty(new FloatProperty("x", 0));
        y = Data.AddProperty(new FloatProperty("y", 0));
        // Covers updates that arrive through the composite property; SetValue calls Refresh
        // itself.
        Data.Updated += Refresh;
    }

    public event PositionHandler? ValueChanged;

    public Vector2D Value { get; private set; }

    /// <summary>
    /// Writes both components before the single Refresh, so a local move raises one event with a
    /// complete point. Going from (1, 2) to (3, 4) reports 1, 2, 3, 4.
    /// </summary>
    public void SetValue(float x, float y)
    {
        (this.x.Value, this.y.Value) = (x, y);
        Refresh();
    }

    public void SetValue(Vector2D value) => SetValue(value.x, value.y);

    public void CallValueChanged(float oldX, float oldY, float newX, float newY) =>
        ValueChanged?.Invoke(oldX, oldY, newX, newY);

    void Refresh()
    {
        // Value still holds the previous point here, because only Refresh assigns it. The cache is
        // replaced before the event, so handlers that read Value get the new point. The event is
        // raised even if both points are equal.
        var old = Value;
        Value = new(x.Value, y.Value);
        CallValueChanged(old.x, old.y, Value.x, Value.y);
    }
}

public sealed class TransformModel : Model<ArrayProperty>
{
    readonly Vector2Model position;
    readonly FloatProperty rotation;

    public TransformModel(string id, IEntity entity)
        : base(entity, new(id))
    {
        // Built through the context's factories, so a Vector2Model factory must be registered
        // before a transform is created.
        position = Data.AddProperty(
            entity.Context.Factories.Build<Vector2Model, ModelArgument>(new("position", entity))
        );
        rotation = Data.AddProperty(new FloatProperty("rotation", 0));
        // ValueChanged fires for local and remote moves alike, so Warp needs no event call of its
        // own.
        position.ValueChanged += CallPositionChanged;
        rotation.Updated += CallRotationChanged;
    }

    /// <summary>Raised with the old x and y, then the new ones.</summary>
    public event Action<TransformModel, float, float, float, float>? PositionChanged;
    public event Action<TransformModel, float, float>? RotationChanged;

    public Vector2D Position => position.Value;

    /// <summary>The heading in degrees.</summary>
    public float Rotation => rotation.Value;

    public void Warp(float x, float y) => position.SetValue(x, y);

    public void Warp(Vector2D point) => position.SetValue(point);

    public void Translate(float x, float y) => Translate(new(x, y));

    /// <summary>
    /// Moves relative to the cached position: from (1, 2), an offset of (3, 4) warps to (4, 6).
    /// </summary>
    public void Translate(Vector2D offset) => Warp(Position + offset);

    public void SetDirection(Vector2D direction) => SetRotation(Vector2D.DirectionAngle(direction));

    public void SetRotation(float value)
    {
        // Taken before the write, since Rotation reads the property directly and would return the
        // new value afterwards.
        var old = Rotation;
        rotation.Value = value;
        CallRotationChanged(old, value);
    }

    public void CallPositionChanged(float oldX, float oldY, float newX, float newY) =>
        PositionChanged?.Invoke(this, oldX, oldY, newX, newY);

    public void CallRotationChanged(float oldRotation, float newRotation) =>
        RotationChanged?.Invoke(this, oldRotation, newRotation);
}

public sealed record TransformDescription(IVector2Description Position, float Rotation);

public interface IVector2Description
{
    Vector2D Generate(IEntity entity);
}

public sealed class SimpleVector2Description(List<float> numbers) : IVector2Description
{
    /// <summary>
    /// Needs at least two numbers, otherwise construction throws; further numbers are ignored.
    /// </summary>
    readonly Vector2D value = new(numbers[0], numbers[1]);

    public Vector2D Generate(IEntity entity) => value;
}

/// <summary>The entity's current position.</summary>
public sealed class PositionVector2Description : IVector2Description
{
    /// <summary>
    /// Reads the transform stored under "t" at each call, so the result follows the entity as it
    /// moves.
    /// </summary>
    public Vector2D Generate(IEntity entity) => entity.Get<TransformModel>("t").Position;
}
