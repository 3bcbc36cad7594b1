using Emberhold.Platform.Scenes;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Emberhold.Platform.Tests;

/// <summary>A world without a window, whose clock moves only when it is told to. Any fault in it fails the test.</summary>
public sealed class TestWorld : IDisposable
{
    readonly FakeTimeProvider time = new();
    readonly List<Exception> faults = [];

    public TestWorld()
    {
        World = new World(time);
        World.Faulted += (fault, _) => faults.Add(fault);
    }

    public World World { get; }

    /// <summary>Takes the faults that a test wanted.</summary>
    public List<Exception> TakeFaults()
    {
        var taken = faults.ToList();
        faults.Clear();
        return taken;
    }

    public void Tick(double seconds = 1.0 / 60)
    {
        time.Advance(TimeSpan.FromSeconds(seconds));
        World.Tick();
    }

    /// <summary>As many frames of a 60th of a second as it takes.</summary>
    public void Run(double seconds)
    {
        for (var frames = (int)Math.Round(seconds * 60); frames > 0; frames--)
            Tick();
    }

    public void Dispose()
    {
        World.Dispose();
        Assert.Empty(faults);
    }
}
