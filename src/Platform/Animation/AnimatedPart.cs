using System.Numerics;
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Animation;

/// <summary>An animated transform and its rest pose. Clip poses are relative to the rest pose.</summary>
sealed class AnimatedPart(Transform transform)
{
    readonly PartPose rest = new(transform.LocalRotation, transform.LocalPosition, transform.LocalScale);
    Vector2 layoutPosition;
    bool isOffset;

    /// <summary>
    /// Binds each name to the first descendant that has it. Missing names are logged and bound to a dummy transform.
    /// </summary>
    public static AnimatedPart[] FindAll(SceneObject root, IReadOnlyList<string> names)
    {
        var parts = new AnimatedPart[names.Count];
        List<string>? missing = null;
        for (var i = 0; i < parts.Length; i++)
        {
            var found = root.Find(names[i]);
            if (found is null)
                (missing ??= []).Add(names[i]);
            parts[i] = new AnimatedPart(found?.Transform ?? new Transform());
        }
        if (missing is not null)
            Log.Warning($"{root.Path} has no part {string.Join(", ", missing)} to animate");
        return parts;
    }

    public void Apply(in PartPose pose)
    {
        transform.LocalRotation = rest.Rotation * pose.Rotation;
        transform.LocalScale = rest.Scale * pose.Scale;
        if (transform is RectTransform widget)
            Move(widget, new Vector2(pose.Position.X, pose.Position.Y));
        else
            transform.LocalPosition = rest.Position + pose.Position;
    }

    public void Reset() => Apply(PartPose.Rest);

    /// <summary>Offsets a widget from its layout position, which may change between clips.</summary>
    void Move(RectTransform widget, Vector2 offset)
    {
        if (!isOffset)
            layoutPosition = widget.AnchoredPosition;
        if (isOffset || offset != Vector2.Zero)
            widget.AnchoredPosition = layoutPosition + offset;
        isOffset = offset != Vector2.Zero;
    }
}
