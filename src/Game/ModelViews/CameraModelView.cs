using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.ModelViews;

/// <summary>Settings of one named camera mode.</summary>
public sealed class CameraModeParamsDescription(DataNode node)
{
    public float MaxCameraDistance { get; } = node.GetFloat("max_camera_distance");

    public float MinCameraDistance { get; } = node.GetFloat("min_camera_distance");

    public float ZoomSpeedModifier { get; } = node.GetFloat("zoom_speed_modifier");

    /// <summary>True to ease towards the requested distance, false to derive the distance from the driving speed.</summary>
    [DslField("regular_interpolation")]
    public bool RegularInterpolate { get; } = node.GetBool("regular_interpolation");
}

/// <summary>Requests from gameplay code to the follow camera of the current scene.</summary>
public sealed class CameraModelView
{
    public const string RegularMode = "regular_mode";

    Transform? target;

    public event Action<string>? OnCameraModeChagned;

    public event Action<float>? OnSetCameraDistance;

    public event Action<float>? OnAddCameraDistance;

    public float TransportModelGetDriveSpeedNormalized { get; private set; }

    public bool SmoothFollow { get; private set; }

    /// <summary>Follow speed; 0 uses the camera's own.</summary>
    public float CurrentSpeedModifier { get; private set; }

    /// <summary>False in build mode, where the camera looks at its own follow position.</summary>
    public bool FollowTransform { get; set; } = true;

    /// <summary>True unless an explicit target is set and still exists.</summary>
    public bool FollowCharacterTransform => target is null || !target.Object.Exists();

    public Vector3 TargetTransformPosition => target!.Position;

    public void SetCameraMode(string mode) => OnCameraModeChagned?.Invoke(mode);

    public void SetDrivingMode() => SetCameraMode("driving_mode");

    public void ResetCameraMode() => SetCameraMode(RegularMode);

    public void SetCameraDistance(float distance) => OnSetCameraDistance?.Invoke(distance);

    public void AddCameraDistance(float distance) => OnAddCameraDistance?.Invoke(distance);

    public void SetDrivingModeSpeed(float normalizedSpeed) => TransportModelGetDriveSpeedNormalized = normalizedSpeed;

    public void SetSmoothFollow(bool value) => SmoothFollow = value;

    public void SetFollowSpeedModifier(float modifier) => CurrentSpeedModifier = modifier;

    public void ResetFollowSpeedModifier() => CurrentSpeedModifier = 0;

    public void SetTargetTransformFollow(Transform transform) => target = transform;

    public void ResetToCharacterTransformFollow() => target = null;
}
