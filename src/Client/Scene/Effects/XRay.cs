using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Effects;

/// <summary>Makes its camera draw the occluded parts of materials tagged "XRay" as silhouettes.</summary>
public sealed class XRayReplacement(Camera view) : Component, ILateUpdate
{
    public const string Tag = "XRay";

    /// <summary>The tag's value on living characters.</summary>
    public const string CharacterTag = "Character";

    Camera Own => GetComponent<Camera>()!;

    /// <summary>Creates an x-ray camera that draws over the given one.</summary>
    public static SceneObject AttachTo(Camera view)
    {
        var camera = new SceneObject("x-ray camera", view.Object);
        camera.AddComponent(new Camera { Backdrop = Backdrop.Nothing, ShowsShadows = false });
        camera.AddComponent(new XRayReplacement(view));
        return camera;
    }

    public static Material CreateMaterial() => new("xray") { IsOutline = true };

    public void LateUpdate()
    {
        var own = Own;
        (own.Enabled, own.Order, own.Mask, own.Target) = (view.IsOn, view.Order, view.Mask, view.Target);
        (own.FieldOfView, own.Near, own.Far) = (view.FieldOfView, view.Near, view.Far);
    }

    protected override void OnEnabled()
    {
        (Own.OnlyTag, Own.Replacement) = (Tag, CreateMaterial());
        LateUpdate();
    }

    protected override void OnDisabled() => (Own.OnlyTag, Own.Replacement) = (null, null);
}
