/*
 * Records position, rotation and scale each late frame while they are free, and writes the last
 * record back while they are frozen; position and rotation are in world space, scale is local.
 */
using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Pins the chosen parts of its transform, whatever its parent does.</summary>
public sealed class FreezeTransform : Component, ILateUpdate
{
    Vector3 position;
    Quaternion rotation;
    Vector3 scale;

    public bool FreezePosition { get; set; }

    public bool FreezeRotation { get; set; }

    public bool FreezeScale { get; set; }

    public void LateUpdate()
    {
        if (FreezePosition)
            Transform.Position = position;
        else
            position = Transform.Position;
        if (FreezeRotation)
            Transform.Rotation = rotation;
        else
            rotation = Transform.Rotation;
        if (FreezeScale)
            Transform.LocalScale = scale;
        else
            scale = Transform.LocalScale;
    }

    /// <summary>
    /// Seeds the records, so a flag set before the first LateUpdate pins the pose from awakening,
    /// not zeros.
    /// </summary>
    protected override void OnAwake() =>
        (position, rotation, scale) = (Transform.Position, Transform.Rotation, Transform.LocalScale);
}
