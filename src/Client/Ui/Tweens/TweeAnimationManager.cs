using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Tweens;

/// <summary>The one moment of the frame in which all playing tweens move on. What does not play is not asked.</summary>
public static class TweeAnimationManager
{
    [ThreadStatic]
    static TweeUpdateManager? updates;

    /// <summary>After all updates. Whoever joins while it is raised is called from the next frame on.</summary>
    public static event Action OnAfterUpdate
    {
        add
        {
            if (!updates.Exists())
                updates = World
                    .Current.Permanent.Create(nameof(TweeAnimationManager))
                    .AddComponent<TweeUpdateManager>();
            updates.OnAfterUpdate += value;
        }
        remove
        {
            if (updates.Exists())
                updates.OnAfterUpdate -= value;
        }
    }
}

public sealed class TweeUpdateManager : Component, IAnimated
{
    public event Action? OnAfterUpdate;

    /// <summary>After bodies and clips: a tween may move further what they have moved.</summary>
    public int AnimationOrder => 1;

    public void Animate() => OnAfterUpdate?.Invoke();
}
