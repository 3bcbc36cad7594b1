using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Tweens;

/// <summary>Steps all playing tweens once per frame. Idle tweens are not subscribed.</summary>
public static class TweeAnimationManager
{
    [ThreadStatic]
    static TweeUpdateManager? updates;

    /// <summary>Raised after all updates. Handlers added during the raise run from the next frame.</summary>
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

    /// <summary>Runs after animators and clips, so tweens can override them.</summary>
    public int AnimationOrder => 1;

    public void Animate() => OnAfterUpdate?.Invoke();
}
