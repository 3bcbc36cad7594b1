using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Interface;

/// <summary>Fades, disables or lets the pointer through for a whole branch of widgets at once.</summary>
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

    /// <summary>Off, the widgets below stand still and look disabled.</summary>
    public bool Interactable
    {
        get;
        set
        {
            field = value;
            Canvas.Above(Object)?.MarkChanged();
        }
    } = true;

    /// <summary>Off, the pointer goes through to what lies behind.</summary>
    public bool BlocksPointer { get; set; } = true;

    /// <summary>Whether no group above, or on the object itself, disables it.</summary>
    public static bool Allows(SceneObject thing)
    {
        for (var at = thing; at is not null; at = at.Parent)
            if (at.GetComponent<Group>() is { IsOn: true, Interactable: false })
                return false;
        return true;
    }

    protected override void OnEnabled() => Canvas.Above(Object)?.MarkChanged();

    protected override void OnDisabled() => Canvas.Above(Object)?.MarkChanged();
}
