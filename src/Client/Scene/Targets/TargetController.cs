/*
 * Shows, moves and tints a ring. The Show overloads narrow down to the one that takes a position,
 * which drops any followed transform, refreshes the tint and activates the ring. The overload for
 * a transform then sets followed, and LateUpdate keeps the ring under it until StopFollow, Hide or
 * another Show.
 */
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
    bool isUnderNeutral;
    Color tint = Color.White;

    /// <summary>The visible ring, a child of this object.</summary>
    public SceneObject Root { get; set; } = null!;

    /// <summary>
    /// Changed only by Show and Hide, so it stays true when SetViewActvie switches the ring off.
    /// </summary>
    public bool ShowOnTarget { get; private set; }

    /// <summary>Draws the ring faintly.</summary>
    public bool IsQuiet
    {
        get;
        set
        {
            field = value;
            UpdateTint();
        }
    }

    public Color Color { get; init; } = Color.White;

    /// <summary>Colour under kegs and harmless animals; null for the same.</summary>
    public Color? NeutralColor { get; set; }

    public void Show(Vector3 position)
    {
        followed = null;
        UpdateTint();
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
        // Set before the call below, which leads to UpdateTint, where it is read.
        isUnderNeutral = target.LocationObject is CharacterModel { Attitude: Attitude.Neutral };
        Show(target.Transform, scale);
    }

    public void Show(Transform target, Vector3 scale)
    {
        Show(target.Position, scale);
        // Has to follow the call above, which resets it to null.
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
        // If the followed object is destroyed, the ring stays at its last position.
        if (followed is not null && followed.Object.Exists())
            Root.Transform.Position = GroundMarker.AboveSwamp(followed.Position);
    }

    protected override void OnDispose() => Hide();

    void UpdateTint()
    {
        var color = (isUnderNeutral ? NeutralColor ?? Color : Color).WithAlpha(IsQuiet ? QuietAlpha : 1);
        if (tint == color)
            return;
        tint = color;
        // Inactive renderers are included because Show tints the ring before activating it.
        foreach (var ring in Root.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
            ring.Tint = color;
    }
}
