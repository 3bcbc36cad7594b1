using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Controls;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Play;

public abstract class AbstractDpadProducer : IDpadProducer
{
    public abstract void Add(Vector2 direction, float speed);

    public abstract void Reset();

    public abstract void Stop();

    /// <summary>Rotates a screen direction by the camera's yaw, so that up on the d-pad is up on the screen.</summary>
    public static Vector3 ToWorld(Vector2 direction) =>
        Vector3.Transform(new Vector3(direction.X, 0, direction.Y), Angles.FromYaw(CameraSystemController.Yaw));
}

/// <summary>Writes the aiming d-pad of a quick slot.</summary>
/// <param name="buttonId">"quick", "second_quick" or "crossbow".</param>
public sealed class QuickButtonDpadProducer(GameManager manager, string buttonId) : AbstractDpadProducer
{
    readonly DpadModelView dpad = manager.ModelView.GetButtonDpadModelView(buttonId);

    public override void Add(Vector2 direction, float speed)
    {
        var world = ToWorld(direction);
        dpad.SetDpadDirection(world);
        dpad.SetDpadAngle(Angles.YawOf(world));
        dpad.SetDpadSpeed(speed);
    }

    public override void Reset() => dpad.Reset();

    public override void Stop()
    {
        dpad.Stop();
        dpad.SetDpadSpeed(0);
    }
}
