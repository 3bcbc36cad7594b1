using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Markers;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Targets;

/// <summary>The ring on the ground under the current target.</summary>
public class TargetController : ControllerBase, ILateUpdate
{
    const float QuietAlpha = 0.3f;

    Transform? followed;
    Color tint = Color.White;

    /// <summary>The visible ring, a child of this object.</summary>
    public SceneObject Root { get; set; } = null!;

    public bool ShowOnTarget { get; private set; }

    /// <summary>Draws the ring faintly.</summary>
    public bool IsQuiet
    {
        get;
        set
        {
            field = value;
            SetTint(tint with { A = value ? QuietAlpha : 1 });
        }
    }

    /// <summary>Tints the ring. Set it after <see cref="Root"/>.</summary>
    public Color Color
    {
        init => SetTint(value);
    }

    /// <summary>Tints of the ring under a character. An attitude without an entry leaves it unchanged.</summary>
    public Dictionary<Attitude, Color> AttitudeColors { get; } = [];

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

    public void Show(ITargetController target, Vector3 scale)
    {
        if (
            target.LocationObject is CharacterModel character
            && AttitudeColors.TryGetValue(character.Attitude, out var color)
        )
            SetTint(color with { A = tint.A });
        Show(target.Transform, scale);
    }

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

    void SetTint(Color color)
    {
        if (tint == color)
            return;
        tint = color;
        foreach (var ring in Root.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
            ring.Tint = color;
    }
}
