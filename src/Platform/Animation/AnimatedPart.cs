using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Animation;

/// <summary>An object that clips move, and how it was built: poses lie on top of that.</summary>
sealed class AnimatedPart(Transform transform)
{
    readonly PartPose built = new(transform.LocalRotation, transform.LocalPosition, transform.LocalScale);

    /// <summary>The first object of each name below the top, in the given order. A name that is missing moves nothing.</summary>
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
        transform.LocalPosition = built.Position + pose.Position;
        transform.LocalScale = built.Scale * pose.Scale;
    }

    public void PutBack() => Show(PartPose.Rest);
}
