using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>A per-frame event for objects that are not components. Each world has its own subscribers.</summary>
public static class UpdateManager
{
    [ThreadStatic]
    static UpdateBehaviour? behaviour;

    public static event Action OnUpdate
    {
        add
        {
            if (!behaviour.Exists())
                behaviour = World.Current.Permanent.Create(nameof(UpdateManager)).AddComponent<UpdateBehaviour>();
            behaviour.OnUpdate += value;
        }
        remove => behaviour?.OnUpdate -= value;
    }

    sealed class UpdateBehaviour : Component, IUpdate
    {
        public event Action? OnUpdate;

        public void Update() => OnUpdate?.Invoke();
    }
}
