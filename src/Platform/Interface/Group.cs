using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>Controls opacity, interactivity and hit testing for a whole subtree of widgets.</summary>
public sealed class Group : Component
{
    public float Alpha
    {
        get;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (field == value)
                return;
            field = value;
            Canvas.Above(Object)?.MarkChanged();
        }
    } = 1;

    /// <summary>When false, descendant controls ignore input and look disabled.</summary>
    public bool Interactable
    {
        get;
        set
        {
            field = value;
            Canvas.Above(Object)?.MarkChanged();
        }
    } = true;

    /// <summary>When false, pointer events pass through the subtree.</summary>
    public bool BlocksPointer { get; set; } = true;

    /// <summary>Returns false if a group on the object or an ancestor disables interaction.</summary>
    public static bool Allows(SceneObject widget)
    {
        for (var at = widget; at is not null; at = at.Parent)
            if (at.GetComponent<Group>() is { IsOn: true, Interactable: false })
                return false;
        return true;
    }

    protected override void OnEnabled() => Canvas.Above(Object)?.MarkChanged();

    protected override void OnDisabled() => Canvas.Above(Object)?.MarkChanged();
}
