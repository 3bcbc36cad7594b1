using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Frames;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>
/// Runs a stage in a hidden window at full speed and takes a screenshot. Throws if the stage reported an exception.
/// </summary>
public static class StageRun
{
    const int SeenFrames = 5;

    public static Picture Photograph(Stage stage, int width, int height, double after)
    {
        var time = new SteppedTime();
        using var window = new GameWindow(stage.Name, width, height, visible: false);
        using var world = new World(time);
        window.Attach(world);
        AllAssets.Register(world.Assets);
        var faults = new List<Exception>();
        world.Faulted += (fault, _) => faults.Add(fault);
        stage.Build(world);
        // Only the last frames are rendered; a zero screen size skips drawing, as when minimised.
        var size = world.Screen.Size;
        world.Screen.Resize(Vector2.Zero);
        for (var frames = Math.Max(SeenFrames, (int)Math.Ceiling(after * 60)); frames > 0; frames--)
        {
            if (frames == SeenFrames)
                world.Screen.Resize(size);
            time.Pass(FrameTime.Step);
            world.Tick();
        }
        world.Screen.Resize(size);
        var picture = world.Graphics.TakePicture();
        return faults.Count == 0 ? picture : throw new AggregateException($"Stage {stage.Name}", faults);
    }
}
