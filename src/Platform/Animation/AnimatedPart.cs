using System.Numerics;
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Animation;

/// <summary>An animated transform and its rest pose. Clip poses are relative to the rest pose.</summary>
sealed class AnimatedPart(Transform transform)
{
    readonly PartPose built = new(transform.LocalRotation, transform.LocalPosition, transform.LocalScale);
    Vector2 placed;
    bool isAway;

    /// <summary>
    /// Binds each name to the first descendant that has it. Missing names are logged and bound to a dummy transform.
    /// </summary>
    public static AnimatedPart[] FindAll(SceneObject top, IReadOnlyList<string> names)
    {
        var parts = new AnimatedPart[names.Count];
        List<string>? missing = null;
        for (var i = 0; i < parts.Length; i++)
        {
            var found = top.Find(names[i]);
            if (found is null)
                (missing ??= []).Add(names[i]);
            parts[i] = new AnimatedPart(found?.Transform ?? new Transform());
        }
        if (missing is not null)
            Log.Warning($"{top.Path} has no part {string.Join(", ", missing)} to animate");
        return parts;
    }

    public void Show(in PartPose pose)
    {
        transform.LocalRotation = built.Rotation * pose.Rotation;
        transform.LocalScale = built.Scale * pose.Scale;
        if (transform is RectTransform widget)
            Move(widget, new Vector2(pose.Position.X, pose.Position.Y));
        else
            transform.LocalPosition = built.Position + pose.Position;
    }

    public void PutBack() => Show(PartPose.Rest);

    /// <summary>Offsets a widget from its layout position, which may change between clips.</summary>
    void Move(RectTransform widget, Vector2 way)
    {
        if (!isAway)
            placed = widget.AnchoredPosition;
        if (isAway || way != Vector2.Zero)
            widget.AnchoredPosition = placed + way;
        isAway = way != Vector2.Zero;
    }
}
