using System.Numerics;

namespace Emberhold.Platform.Scenes;

/// <summary>A listener for changes of a transform's world pose.</summary>
public interface ITransformListener
{
    /// <summary>
    /// Called when the world pose changes after having been read. The change is still in progress: set a dirty flag and
    /// read the pose later.
    /// </summary>
    void OnTransformChanged();
}

/// <summary>
/// Position, rotation and scale relative to the parent. Left-handed: x right, y up, z forward. Euler angles are in
/// degrees, applied in the order z, x, y.
/// </summary>
public class Transform
{
    Vector3 localPosition;
    Quaternion localRotation = Quaternion.Identity;
    Vector3 localScale = Vector3.One;
    Matrix4x4 localToWorld = Matrix4x4.Identity;
    List<ITransformListener>? listeners;
    bool isDirty = true;

    public SceneObject Object { get; internal set; } = null!;

    public Transform? Parent => Object.Parent?.Transform;

    public virtual Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (localPosition == value)
                return;
            localPosition = value;
            MarkMoved();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            // Renormalise, or incremental rotations drift from unit length.
            if (value.LengthSquared() is > 0 and (< 0.9999f or > 1.0001f))
                value = Quaternion.Normalize(value);
            if (localRotation == value)
                return;
            localRotation = value;
            MarkMoved();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value)
                return;
            localScale = value;
            MarkMoved();
        }
    }

    public Vector3 LocalAngles
    {
        get => Angles.FromRotation(localRotation);
        set => LocalRotation = Angles.ToRotation(value);
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent is { } parent ? parent.PointToLocal(value) : value;
    }

    public Quaternion Rotation
    {
        get
        {
            var rotation = localRotation;
            for (var ancestor = Parent; ancestor is not null; ancestor = ancestor.Parent)
                rotation = ancestor.localRotation * rotation;
            return rotation;
        }
        set => LocalRotation = Parent is { } parent ? Quaternion.Inverse(parent.Rotation) * value : value;
    }

    /// <summary>
    /// Product of all ancestors' scales; approximate if one is both rotated and non-uniformly scaled.
    /// </summary>
    public Vector3 WorldScale
    {
        get
        {
            var scale = localScale;
            for (var ancestor = Parent; ancestor is not null; ancestor = ancestor.Parent)
                scale *= ancestor.localScale;
            return scale;
        }
    }

    public float Yaw
    {
        get => Angles.FromRotation(Rotation).Y;
        set => Rotation = Angles.FromYaw(value);
    }

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>For row vectors: point * matrix.</summary>
    public Matrix4x4 LocalToWorld
    {
        get
        {
            if (!isDirty)
                return localToWorld;
            localToWorld =
                Matrix4x4.CreateScale(localScale)
                * Matrix4x4.CreateFromQuaternion(localRotation)
                * Matrix4x4.CreateTranslation(LocalPosition);
            if (Parent is { } parent)
                localToWorld *= parent.LocalToWorld;
            isDirty = false;
            return localToWorld;
        }
    }

    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out var inverse) ? inverse : Matrix4x4.Identity;

    public Vector3 PointToWorld(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 PointToLocal(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    /// <summary>Applies rotation only.</summary>
    public Vector3 DirectionToWorld(Vector3 local) => Vector3.Transform(local, Rotation);

    public Vector3 DirectionToLocal(Vector3 world) => Vector3.Transform(world, Quaternion.Inverse(Rotation));

    public void SetWorldPose(Vector3 position, Quaternion rotation, Vector3? scale = null)
    {
        Rotation = rotation;
        if (scale is { } worldScale)
        {
            var parentScale = Parent?.WorldScale ?? Vector3.One;
            LocalScale = new Vector3(
                Divide(worldScale.X, parentScale.X),
                Divide(worldScale.Y, parentScale.Y),
                Divide(worldScale.Z, parentScale.Z)
            );
        }
        Position = position;
    }

    public void SetLocalPose(Vector3 position, Quaternion rotation)
    {
        LocalPosition = position;
        LocalRotation = rotation;
    }

    /// <summary>Points +z at the target; does nothing if the target is at its own position.</summary>
    public void LookAt(Vector3 point)
    {
        var direction = point - Position;
        if (direction.LengthSquared() > 1e-10f)
            Rotation = Angles.LookRotation(direction);
    }

    public void AddListener(ITransformListener listener) => (listeners ??= []).Add(listener);

    public void RemoveListener(ITransformListener listener) => listeners?.Remove(listener);

    internal virtual void ParentChanged()
    {
        // Force the notification: reparenting moves the subtree even if it is already dirty.
        isDirty = false;
        MarkMoved();
    }

    /// <summary>Called when children are added, removed, reordered, activated or deactivated.</summary>
    internal virtual void ChildrenChanged() { }

    private protected void MarkMoved()
    {
        // A dirty transform's descendants are already dirty and their listeners notified.
        if (isDirty)
            return;
        isDirty = true;
        if (listeners is not null)
            foreach (var listener in listeners)
                listener.OnTransformChanged();
        if (Object is null)
            return;
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
            children[i].Transform.MarkMoved();
    }

    static float Divide(float value, float by) => by == 0 ? 0 : value / by;
}
