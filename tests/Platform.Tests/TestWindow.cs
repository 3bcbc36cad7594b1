using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Window;
using Xunit;

namespace Emberhold.Platform.Tests;

/// <summary>A world rendered to a hidden window. Tests that use it belong to the "Window" collection.</summary>
public sealed class TestWindow : IDisposable
{
    readonly GameWindow window;
    readonly TestWorld test = new();

    public TestWindow(int width = 320, int height = 180)
    {
        window = new GameWindow("test", width, height, visible: false);
        window.Attach(test.World);
    }

    public World World => test.World;

    public void Tick(double seconds = 1.0 / 60) => test.Tick(seconds);

    /// <summary>Pumps window events, then runs a frame, like the game loop.</summary>
    public void PumpAndTick()
    {
        window.Pump(World);
        Tick();
    }

    public List<Exception> TakeExceptions() => test.TakeExceptions();

    public Picture TakePicture() => World.Graphics.TakePicture();

    public void Dispose()
    {
        test.Dispose();
        window.Dispose();
    }
}

/// <summary>Serialises the tests that open a window.</summary>
[CollectionDefinition("Window")]
public sealed class WindowCollection;
