/*
 * Builds scenes step by step and removes them again, with the Loaded property of each scene model
 * linking the two. LoadScenes draws the steps out of Load one per frame, so the loading screen can
 * move between them, while UnloadScenes calls Unload for each scene. Both let the garbage
 * collection strategy act after each scene.
 */
using Emberhold.Client.Scene;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>Loads scenes additively and reports progress to the loading screen.</summary>
public sealed class SceneLoader(GameManager manager)
{
    public async Task LoadScenes(List<GameSceneModelBase> scenes, CancellationToken token)
    {
        for (var i = 0; i < scenes.Count; i++)
        {
            foreach (var progress in Load(scenes[i]))
            {
                // Each scene gets an equal share: halfway through the second of four, this is (1 +
                // 0.5) / 4 = 0.375.
                manager.LoadManager.SetProgress((i + progress) / scenes.Count);
                await Frame.End(token);
            }
            await manager.GcStrategy.CollectAt(GcPoint.SceneLoad);
        }
    }

    /// <summary>Starts loading a scene. Each step of the result builds one part of it and yields the progress.</summary>
    public IEnumerable<float> Load(GameSceneModelBase scene)
    {
        var (world, name) = (manager.World, scene.GetSceneName());
        AnalyticsService.TrackClientLog($"SceneLoader::LoadScenes Load scene {name}", LogChannel.GameLoading);
        // Looked up before the world is touched, so an unknown name throws without adding an empty
        // scene.
        var template =
            world.Assets.Find<SceneTemplate>($"Scenes/{name}")
            ?? throw new InvalidOperationException($"Unknown scene '{name}'");
        // Set before any step is built, so Unload can find a scene whose building stopped midway.
        world.Scene = scene.Loaded = world.AddScene(name);
        return template.Build(world.Scene);
    }

    public async Task UnloadScenes(List<GameSceneModelBase> scenes)
    {
        foreach (var scene in scenes)
        {
            Unload(scene);
            await manager.GcStrategy.CollectAt(GcPoint.SceneLoad);
        }
    }

    /// <summary>Unloads synchronously.</summary>
    public void Unload(GameSceneModelBase scene)
    {
        // A scene that is not loaded is skipped, and clearing Loaded makes a second call harmless.
        if (scene.Loaded is { } loaded)
            manager.World.Unload(loaded);
        scene.Loaded = null;
    }
}
