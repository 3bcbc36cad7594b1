using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Languages;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Window;

namespace Emberhold.Art.Stages;

/// <summary>
/// Runs a stage in a hidden window at full speed and takes a screenshot. Throws if the stage reported an exception.
/// </summary>
public static class StageRun
{
    const int RenderedFrames = 5;

    /// <summary>SDL has one video subsystem per process, and closing a window shuts it down for all threads.</summary>
    static readonly Lock OneWindow = new();

    /// <param name="inspect">Called after the screenshot, while the world still exists.</param>
    public static Picture Photograph(
        Stage stage,
        int width,
        int height,
        double after,
        string? language = null,
        Action<World>? inspect = null
    )
    {
        using var turn = OneWindow.EnterScope();
        var time = new SteppedTime();
        using var window = new GameWindow(stage.Name, width, height, visible: false);
        using var world = new World(time);
        window.Attach(world);
        AllAssets.Register(world.Assets);
        var exceptions = new List<Exception>();
        world.ExceptionReported += (exception, _) => exceptions.Add(exception);
        GameManager.PresetLanguage(world, language ?? TextService.DefaultLanguage);
        stage.Build(world);
        // Only the last frames are rendered; a zero screen size skips drawing, as when minimised.
        var size = world.Screen.Size;
        world.Screen.Resize(Vector2.Zero);
        for (var frames = Math.Max(RenderedFrames, (int)Math.Ceiling(after * 60)); frames > 0; frames--)
        {
            if (frames == RenderedFrames)
                world.Screen.Resize(size);
            time.Advance(FrameTime.Step);
            world.Tick();
        }
        world.Screen.Resize(size);
        var picture = world.Graphics.TakePicture();
        inspect?.Invoke(world);
        return exceptions.Count == 0 ? picture : throw new AggregateException($"Stage {stage.Name}", exceptions);
    }
}
