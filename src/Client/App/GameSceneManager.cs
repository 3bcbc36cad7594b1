using System.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>Leads from one scene to the next.</summary>
public sealed class GameSceneManager : ComponentManagerBase
{
    Platform.Scenes.Scene? current;

    public override void Init(IGameRoot game) { }

    public override void Dispose() => Unload();

    /// <summary>Leaves the scene and begins the one that is registered by this name.</summary>
    public void SwitchLevel(string sceneId)
    {
        var begun = Stopwatch.GetTimestamp();
        Unload();
        var template =
            World.Assets.Find<Template>($"Scenes/{sceneId}")
            ?? throw new InvalidOperationException($"There is no scene '{sceneId}'");
        World.Scene = current = World.AddScene(sceneId);
        template.Create();
        GameManager.Instance?.OnSceneShown(sceneId, (long)Stopwatch.GetElapsedTime(begun).TotalMilliseconds);
    }

    public Task Unload()
    {
        if (current is not null)
            World.Unload(current);
        current = null;
        return Task.CompletedTask;
    }
}
