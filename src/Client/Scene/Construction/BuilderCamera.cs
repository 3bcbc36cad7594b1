using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Scene.Play;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction;

/// <summary>The camera of build mode: higher and steeper, panned by dragging or the d-pad, zoomed by pinch or wheel.</summary>
/// <param name="area">Size of the buildable ground, to which the focus is confined.</param>
sealed class BuilderCamera(BattleController battle, Vector2 area)
{
    const float Distance = 35;
    const float Pitch = 65;
    const float MetresPerPinchPixel = 0.05f;

    /// <summary>In metres per second.</summary>
    const float DpadSpeed = 16;

    Vector3 focus;
    float pinchStartDistance;

    CameraSystemController Rig => battle.CameraSystemController;

    public void SetActive(bool active)
    {
        var modelView = battle.Manager.ModelView.CameraModelView;
        modelView.FollowTransform = !active;
        Rig.SetCameraDistance(active ? Distance : CameraSystemController.DefaultDistance);
        Rig.PitchAngle = active ? Pitch : CameraSystemController.DefaultPitch;
        Rig.FollowPosition = focus = Rig.Transform.Position with { Y = 0 };
        if (active)
        {
            TouchController.OnSwipe += OnSwipe;
            TouchController.OnPinchStart += OnPinchStart;
            TouchController.OnPinchProceed += OnPinchProceed;
        }
        else
        {
            TouchController.OnSwipe -= OnSwipe;
            TouchController.OnPinchStart -= OnPinchStart;
            TouchController.OnPinchProceed -= OnPinchProceed;
        }
    }

    /// <summary>Brings a point slightly above the centre of the screen, clear of the palette.</summary>
    public void Focus(Vector3 position) => focus = position - new Vector3(0.75f, 0, 0.75f);

    public void Update(float deltaTime)
    {
        var input = battle.Manager.InputController.InputContext;
        if (!input.VirtualCursorMode)
        {
            var step = input.MainDpadAxesEventSource.AxesState * DpadSpeed * deltaTime;
            focus += Vector3.Transform(new Vector3(step.X, 0, step.Y), Angles.FromYaw(CameraSystemController.Yaw));
        }
        var limit = new Vector3(area.X, 0, area.Y) / 2;
        Rig.FollowPosition = focus = Vector3.Clamp(focus, -limit, limit);
        battle.BattleUiController.Container.MiniMapRenderer.FollowPosition = Rig.Transform.Position;
    }

    /// <summary>The ground follows the pointer at every zoom.</summary>
    void OnSwipe(TouchControllerGesture gesture)
    {
        if (!TouchController.IsFingerOverUIElement(gesture.FingerId))
            focus +=
                battle.LocationCamera.ScreenToGround(gesture.Position - gesture.SwipeVector)
                - battle.LocationCamera.ScreenToGround(gesture.Position);
    }

    void OnPinchStart(TouchControllerPinch pinch) => pinchStartDistance = Rig.TargetCameraDistance;

    void OnPinchProceed(TouchControllerPinch pinch) =>
        Rig.SetCameraDistance(pinchStartDistance - MetresPerPinchPixel * pinch.TotalMagnitudePinch);
}
