using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Markers;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Targets;

/// <summary>The ring on the ground under the current target.</summary>
public class TargetController : ControllerBase, ILateUpdate
{
    const float QuietAlpha = 0.3f;

    Transform? followed;

    /// <summary>The visible ring, a child of this object.</summary>
    public SceneObject Root { get; set; } = null!;

    public bool ShowOnTarget { get; private set; }

    /// <summary>Draws the ring faintly.</summary>
    public bool IsQuiet
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            foreach (var ring in Root.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
                ring.Tint = Color.White.WithAlpha(value ? QuietAlpha : 1);
        }
    }

    public void Show(Vector3 position)
    {
        followed = null;
        Root.Transform.Position = GroundMarker.AboveSwamp(position);
        Root.Active = ShowOnTarget = true;
    }

    public void Show(Vector3 position, Vector3 scale)
    {
        Root.Transform.LocalScale = scale;
        Show(position);
    }

    public void Show(ITargetController target, Vector3 scale) => Show(target.Transform, scale);

    public void Show(Transform target, Vector3 scale)
    {
        Show(target.Position, scale);
        followed = target;
    }

    public void StopFollow() => followed = null;

    public void Hide()
    {
        followed = null;
        Root.Active = ShowOnTarget = false;
    }

    /// <summary>Can hide a shown ring, but never shows a hidden one.</summary>
    public void SetViewActvie(bool active) => Root.Active &= active;

    public void LateUpdate()
    {
        if (followed is not null && followed.Object.Exists())
            Root.Transform.Position = GroundMarker.AboveSwamp(followed.Position);
    }

    protected override void OnDispose() => Hide();
}
