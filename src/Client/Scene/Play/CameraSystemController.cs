/*
 * Moves the play scene's camera after its focus and handles zoom, shake and the lighting that
 * depends on zoom. Init loads the camera modes, subscribes to the model views and places the rig.
 * From then on other code changes only goals, such as the target distance, the pitch or the shake
 * values, and LateUpdate brings the pose toward them frame by frame. Its order matters: the
 * lighting comes last because it uses the distance just computed.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Noise;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Play;

/// <summary>
/// The follow camera of the play scene. Its object is a rig that hovers over the player at a fixed pitch and yaw; the camera sits
/// behind it on the rig's z axis.
/// </summary>
public sealed class CameraSystemController : ControllerBase, ILateUpdate
{
    public const float Yaw = 45;
    public const float DefaultDistance = 25;
    public const float DefaultPitch = 55;

    const float RotationSpeed = 15;
    const float ShadowDistanceAtDefault = 29;
    const float PointLightHeight = 2;

    /// <summary>
    /// Filled in Init from the content's driving modes. The node names are the ones
    /// DrivingModeChagned accepts.
    /// </summary>
    readonly Dictionary<string, CameraModeParamsDescription> modes = [];
    GameManager manager = null!;
    CameraModelView modelView = null!;
    CameraModeParamsDescription mode = null!;
    Transform character = null!;
    float shakePower;
    float shakeAmplitude;
    float shakeFrequency;
    float fogScale;

    public required SunLightSystem SunLightSystem { get; init; }

    public required Camera LocationCamera { get; init; }

    public Transform CameraTransform => LocationCamera.Transform;

    public float CameraHeight { get; set; } = 0.75f;

    /// <summary>The focus while <see cref="CameraModelView.FollowTransform"/> is off.</summary>
    public Vector3 FollowPosition { get; set; }

    public float PitchAngle { get; set; } = DefaultPitch;

    public float TargetCameraDistance { get; private set; } = DefaultDistance;

    public float MinimumCameraDistance { get; set; } = 20;

    public float MaximumCameraDistance { get; set; } = 80;

    /// <summary>Follow and zoom speed, unless the model view overrides it.</summary>
    public float OriginSpeedModifier { get; set; } = 20;

    public void Init(GameManager gameManager, Transform avatar)
    {
        manager = gameManager;
        character = avatar;
        modelView = manager.ModelView.CameraModelView;
        var modesNode = manager.References.ContentViews["camera_parameters"].ParamsNode.GetNode("driving_modes");
        foreach (var (name, _) in modesNode)
            modes[name] = new CameraModeParamsDescription(modesNode.GetNode(name));
        // The content must define the regular mode, or this lookup throws.
        mode = modes[CameraModelView.RegularMode];
        modelView.SetSmoothFollow(false);

        manager.ModelView.UiFrameModelView.OnDrawAll += EnableCamera;
        manager.ModelView.UiFrameModelView.OnDrawOnlyUpperUi += DisableCamera;
        modelView.OnSetCameraDistance += SetCameraDistance;
        modelView.OnAddCameraDistance += AddCameraDistance;
        modelView.OnCameraModeChagned += DrivingModeChagned;
        // The model views are reached through the game manager and do not belong to this rig, so
        // each handler added above needs its removal here. One left behind would go on calling a
        // disposed controller.
        UntilDisposed.Add(() =>
        {
            manager.ModelView.UiFrameModelView.OnDrawAll -= EnableCamera;
            manager.ModelView.UiFrameModelView.OnDrawOnlyUpperUi -= DisableCamera;
            modelView.OnSetCameraDistance -= SetCameraDistance;
            modelView.OnAddCameraDistance -= AddCameraDistance;
            modelView.OnCameraModeChagned -= DrivingModeChagned;
        });
        EnableCamera();
        // Sets the pose outright, so that the camera does not glide in from wherever the rig was
        // placed.
        Transform.SetWorldPose(avatar.Position with { Y = CameraHeight }, Angles.ToRotation(PitchAngle, Yaw, 0));
        CameraTransform.LocalPosition = new Vector3(0, 0, -TargetCameraDistance);
        CallInited();
    }

    /// <summary>
    /// Only moves the goal, which LateUpdate then approaches. With the default limits 100 becomes
    /// 80. The minimum must not exceed the maximum, or Math.Clamp throws. A mode without
    /// RegularInterpolate ignores this goal and takes its distance from GetDrivingDistance.
    /// </summary>
    public void SetCameraDistance(float distance) =>
        TargetCameraDistance = Math.Clamp(distance, MinimumCameraDistance, MaximumCameraDistance);

    /// <summary>
    /// Counts from the goal and not from the current distance, so quick zoom steps add up while the
    /// camera is still moving.
    /// </summary>
    public void AddCameraDistance(float delta) => SetCameraDistance(TargetCameraDistance + delta);

    /// <summary>Replaces the current shake.</summary>
    /// <param name="power">Initial strength, and also the duration in seconds.</param>
    public void Shake(float power, float amplitude, float frequency) =>
        (shakePower, shakeAmplitude, shakeFrequency) = (power, amplitude, frequency);

    /// <summary>An unknown mode is reported and leaves the current one in place.</summary>
    public void DrivingModeChagned(string name)
    {
        if (modes.TryGetValue(name, out var next))
            mode = next;
        else
            AnalyticsService.TrackClientError($"Unknown camera mode '{name}'");
    }

    /// <summary>Runs after all movement. The rig is created before the HUD, so widgets that follow objects see its final pose.</summary>
    public void LateUpdate()
    {
        if (!InitedController || !character.Object.Exists())
            return;
        var deltaTime = World.Time.Delta;
        var speed =
            Math.Abs(modelView.CurrentSpeedModifier) > 0.001f ? modelView.CurrentSpeedModifier : OriginSpeedModifier;
        // The share of the remaining way covered in this frame: speed 20 at 60 frames per second
        // gives a third. The upper limit makes a long frame land on the goal instead of
        // overshooting it.
        var step = Math.Clamp(speed * deltaTime, 0, 1);

        var focus =
            !modelView.FollowTransform ? FollowPosition
            : modelView.FollowCharacterTransform ? character.Position
            : modelView.TargetTransformPosition;
        // Applied to whichever focus was chosen, so its own height never lifts the rig.
        focus.Y = CameraHeight;
        Transform.Position = modelView.SmoothFollow ? Vector3.Lerp(Transform.Position, focus, step) : focus;
        Transform.Rotation = Quaternion.Slerp(
            Transform.Rotation,
            Angles.ToRotation(PitchAngle, Yaw, 0),
            Math.Min(RotationSpeed * deltaTime, 1)
        );

        // Both cases start from the actual distance, so a change of mode does not make the camera
        // jump. The driving zoom ignores the follow speed and closes about a sixtieth of the gap
        // per frame at 60 frames per second.
        var distance = mode.RegularInterpolate
            ? float.Lerp(-CameraTransform.LocalPosition.Z, TargetCameraDistance, step)
            : float.Lerp(-CameraTransform.LocalPosition.Z, GetDrivingDistance(), Math.Min(deltaTime, 1));
        // The position is rebuilt from scratch, so shake offsets do not add up over time.
        CameraTransform.LocalPosition = new Vector3(UpdateShake(deltaTime), -distance);
        UpdateLighting(distance / DefaultDistance);
    }

    /// <summary>
    /// The faster the drive, the farther the camera: limits of 20 and 40 with a speed of 0.5 and a
    /// modifier of 1 give 30. The mode's own limits apply here, not those of SetCameraDistance.
    /// </summary>
    float GetDrivingDistance() =>
        float.Lerp(
            mode.MinCameraDistance,
            mode.MaxCameraDistance,
            Math.Clamp(modelView.TransportModelGetDriveSpeedNormalized * mode.ZoomSpeedModifier, 0, 1)
        );

    Vector2 UpdateShake(float deltaTime)
    {
        if (shakePower <= 0)
            return Vector2.Zero;
        // Taken down before use, and the offset below is scaled by what is left, so the shake dies
        // away smoothly: a power of 0.5 is 0.4 after a tenth of a second.
        shakePower = shakePower.MoveTowards(0, deltaTime);
        var t = (float)World.Time.Now * shakeFrequency * shakePower;
        var noise = new Vector2(CoherentNoise.Sway(t, 0.5f), CoherentNoise.Sway(0.5f, t)) - new Vector2(0.5f);
        return noise * shakeAmplitude * shakePower;
    }

    /// <summary>Scales fog and shadow range with the zoom, and keeps the night light just ahead of the player.</summary>
    void UpdateLighting(float scale)
    {
        SunLightSystem.SetFogDistanceScale(scale);
        // Skips negligible changes of zoom. At distance 50 the scale is 2 and the shadow range 58.
        if (Math.Abs(scale - fogScale) > 0.001f)
        {
            fogScale = scale;
            SunLightSystem.MobileShadow.ShadowDistance = scale * ShadowDistanceAtDefault;
        }
        SunLightSystem.PointLight.Transform.Position = (character.Position + character.Forward / 2) with
        {
            Y = PointLightHeight,
        };
    }

    void EnableCamera() => LocationCamera.Enabled = true;

    /// <summary>
    /// Stops only the drawing. LateUpdate goes on moving the rig, so the view is current when the
    /// camera is enabled again.
    /// </summary>
    void DisableCamera() => LocationCamera.Enabled = false;
}
