using Emberhold.Platform.Scenes;
using Microsoft.Extensions.Time.Testing;
using Xunit;

namespace Emberhold.Platform.Tests;

/// <summary>A headless world with a manual clock. Any reported exception fails the test.</summary>
public sealed class TestWorld : IDisposable
{
    [ThreadStatic]
    static World? undisposed;

    readonly FakeTimeProvider time = new();
    readonly List<Exception> exceptions = [];
    readonly SynchronizationContext context;

    public TestWorld()
    {
        // A test class whose constructor throws is never disposed, which must not fail the later tests of its thread.
        undisposed?.Dispose();
        undisposed = World = new World(time);
        context = SynchronizationContext.Current!;
        World.ExceptionReported += (exception, _) => exceptions.Add(exception);
    }

    public World World { get; }

    /// <summary>Returns and clears the exceptions that the test expected.</summary>
    public List<Exception> TakeExceptions()
    {
        var taken = exceptions.ToList();
        exceptions.Clear();
        return taken;
    }

    public void Tick(double seconds = 1.0 / 60)
    {
        // xUnit removes the world's context after the test method; a frame in Dispose would continue on other threads.
        SynchronizationContext.SetSynchronizationContext(context);
        time.Advance(TimeSpan.FromSeconds(seconds));
        World.Tick();
    }

    /// <summary>Runs 60 Hz frames for the given time.</summary>
    public void Run(double seconds)
    {
        for (var frames = (int)Math.Round(seconds * 60); frames > 0; frames--)
            Tick();
    }

    public void Dispose()
    {
        undisposed = null;
        World.Dispose();
        Assert.Empty(exceptions);
    }
}
