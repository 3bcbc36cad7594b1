using Emberhold.Client.App;
using Emberhold.Client.Scene;

namespace Emberhold.Client.Tests.App;

/// <summary>A scene without anything in it. It tells what happens to it, and may be told to fail.</summary>
public sealed class TestScene : SceneControllerBase, IMainSceneController
{
    /// <summary>Hears of all of them.</summary>
    public Action<string>? Tell { get; init; }

    public bool Fails { get; init; }

    /// <summary>Off, it never becomes ready.</summary>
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
