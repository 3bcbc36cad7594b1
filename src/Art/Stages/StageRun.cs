using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Frames;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Runs a stage without showing it, as fast as it goes, and gives its picture. Any fault in it ends the run.</summary>
public static class StageRun
{
    public static Picture Photograph(Stage stage, int width, int height, double after)
    {
        var time = new SteppedTime();
        using var world = new World(time);
        world.Screen.Resize(new Vector2(width, height));
        var faults = new List<Exception>();
        world.Faulted += (fault, _) => faults.Add(fault);
        stage.Build(world);
        for (var frames = (int)Math.Ceiling(after * 60); frames > 0; frames--)
        {
            time.Pass(FrameTime.Step);
            world.Tick();
        }
        // Nobody looks at the frames before: the world is drawn only now.
        using var window = new GameWindow(stage.Name, width, height, visible: false);
        window.Attach(world);
        var picture = world.Graphics.TakePicture();
        return faults.Count == 0 ? picture : throw new AggregateException($"Stage {stage.Name}", faults);
    }
}
