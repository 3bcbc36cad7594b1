using System.Diagnostics;
using System.Runtime.InteropServices;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Window;

/// <summary>Runs frames at a fixed 30 or 60 per second until the game quits.</summary>
public static class MainLoop
{
    /// <summary>Frame length in seconds while minimised.</summary>
    const double IdleFrame = 0.1;

    public static void Run(World world, GameWindow window)
    {
        var mainThread = SynchronizationContext.Current!;
        // Logout, Ctrl+C and closing the terminal quit as cleanly as closing the window.
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Quit);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Quit);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Quit);
        var due = Stopwatch.GetTimestamp();
        while (!world.Application.HasQuit)
        {
            window.Pump(world);
            world.Tick();
            var length = world.Application.IsPaused ? IdleFrame : 1.0 / world.Application.TargetFrameRate;
            due = WaitFor(due + (long)(length * Stopwatch.Frequency));
        }

        void Quit(PosixSignalContext signal)
        {
            signal.Cancel = true;
            mainThread.Post(_ => world.Application.Quit(), null);
        }
    }

    /// <summary>Sleeps, then spins for the remainder, because a sleep can overshoot by 2 ms.</summary>
    static long WaitFor(long due)
    {
        var now = Stopwatch.GetTimestamp();
        if (now >= due)
            return now;
        var sleepMs = (int)((due - now) * 1000 / Stopwatch.Frequency) - 2;
        if (sleepMs > 0)
            Thread.Sleep(sleepMs);
        while (Stopwatch.GetTimestamp() < due)
            Thread.SpinWait(50);
        return due;
    }
}
