using Emberhold.Client.App;
using Emberhold.Client.Scene;

namespace Emberhold.Client.Tests.App;

/// <summary>Empty scene controller that records its lifecycle calls and can be made to fail.</summary>
public sealed class TestScene : SceneControllerBase, IMainSceneController
{
    /// <summary>Receives a message for each lifecycle call.</summary>
    public Action<string>? OnEvent { get; init; }

    public bool Fails { get; init; }

    /// <summary>If false, initialization never completes.</summary>
    public bool CompletesInit { get; init; } = true;

    public IUiController? UiController => null;

    public bool IsHome => false;

    public void SetEnableFog(bool enable) { }

    public void Stop() => OnEvent?.Invoke($"{Object.Name} stops");

    public override void Init(GameManager manager)
    {
        base.Init(manager);
        if (Fails)
            throw new InvalidOperationException("told to fail");
        OnEvent?.Invoke(
            $"{Object.Name} begins" + (Children.Count > 0 ? $" with {string.Join(", ", Children.Keys)}" : "")
        );
        if (CompletesInit)
            CallInitCompleted();
    }

    public override void OnSceneLoad(GameManager manager) => OnEvent?.Invoke($"{Object.Name} is loaded");

    public override void OnSceneUnload() => OnEvent?.Invoke($"{Object.Name} is unloaded");

    public override void Dispose() => OnEvent?.Invoke($"{Object.Name} ends");
}
