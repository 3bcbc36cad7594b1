using Emberhold.Client.App;
using Emberhold.Client.Scene;

namespace Emberhold.Client.Tests.App;

/// <summary>Empty scene controller that records its lifecycle calls and can be made to fail.</summary>
public sealed class TestScene : SceneControllerBase, IMainSceneController
{
    /// <summary>Receives a message for each lifecycle call.</summary>
    public Action<string>? Tell { get; init; }

    public bool Fails { get; init; }

    /// <summary>If false, initialization never completes.</summary>
    public bool Ends { get; init; } = true;

    public IUiController? UiController => null;

    public bool IsHome => false;

    public void SetEnableFog(bool enable) { }

    public void Stop() => Tell?.Invoke($"{Object.Name} stops");

    public override void Init(GameManager manager)
    {
        base.Init(manager);
        if (Fails)
            throw new InvalidOperationException("told to fail");
        Tell?.Invoke($"{Object.Name} begins" + (Children.Count > 0 ? $" with {string.Join(", ", Children.Keys)}" : ""));
        if (Ends)
            CallInitCompleted();
    }

    public override void OnSceneLoad(GameManager manager) => Tell?.Invoke($"{Object.Name} is loaded");

    public override void OnSceneUnload() => Tell?.Invoke($"{Object.Name} is unloaded");

    public override void Dispose() => Tell?.Invoke($"{Object.Name} ends");
}
