using Emberhold.Replication.Geometry;
using Emberhold.Replication.Models;

namespace Emberhold.Replication.Sync;

/// <summary>Coalesces a transform's changes into at most one event of each kind per <see cref="Complete"/>.</summary>
public sealed class TransformViewModel(TransformModel transform)
{
    Vector2D position = transform.Position;
    float rotation = transform.Rotation;
    Vector2D? newPosition;
    float? newRotation;

    public event PositionHandler? PositionChanged;

    /// <summary>Raised with the old and the new heading.</summary>
    public event Action<float, float>? RotationChanged;

    public void Activate()
    {
        transform.PositionChanged += OnPositionChanged;
        transform.RotationChanged += OnRotationChanged;
    }

    public void Deactivate()
    {
        transform.PositionChanged -= OnPositionChanged;
        transform.RotationChanged -= OnRotationChanged;
    }

    public void Complete()
    {
        if (newPosition is { } moved)
        {
            (var old, position, newPosition) = (position, moved, null);
            CallPositionChanged(old.x, old.y, moved.x, moved.y);
        }
        if (newRotation is { } turned)
        {
            (var old, rotation, newRotation) = (rotation, turned, null);
            CallRotationChanged(old, turned);
        }
    }

    public void CallPositionChanged(float oldX, float oldY, float newX, float newY) =>
        PositionChanged?.Invoke(oldX, oldY, newX, newY);

    public void CallRotationChanged(float oldRotation, float value) => RotationChanged?.Invoke(oldRotation, value);

    void OnPositionChanged(TransformModel sender, float oldX, float oldY, float x, float y) => newPosition = new(x, y);

    void OnRotationChanged(TransformModel sender, float old, float value) => newRotation = value;
}
