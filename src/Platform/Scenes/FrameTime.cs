namespace Emberhold.Platform.Scenes;

/// <summary>Timing of the current frame, in seconds. All clocks derive from one time provider.</summary>
public sealed class FrameTime(TimeProvider provider)
{
    /// <summary>Length of a fixed step.</summary>
    public const float Step = 1f / 60;

    /// <summary>
    /// Upper limit of the frame time. Below 10 FPS and after a hitch the game slows down instead of leaving the player less time to react.
    /// </summary>
    public const float MaxDelta = 0.1f;

    readonly long started = provider.GetTimestamp();
    long last = provider.GetTimestamp();

    public TimeProvider Provider { get; } = provider;

    /// <summary>Stops game time, and with it steps, animations and waits. Real time goes on.</summary>
    public bool IsStopped { get; set; }

    /// <summary>
    /// Stops the pausable objects (<see cref="SceneObject.IsPausable"/>), physics steps and everything that moves by
    /// <see cref="PlayNow"/>. Menus go on.
    /// </summary>
    public bool IsPaused { get; set; }

    /// <summary>Time since the previous frame, clamped to <see cref="MaxDelta"/>; 0 while stopped.</summary>
    public float Delta { get; private set; }

    /// <summary>Unclamped time since the previous frame.</summary>
    public float RealDelta { get; private set; }

    /// <summary>Game time: the sum of all <see cref="Delta"/> values.</summary>
    public double Now { get; private set; }

    /// <summary>Game time without the pauses.</summary>
    public double PlayNow { get; private set; }

    /// <summary>Unclamped time since the world was created; advances within a frame too.</summary>
    public double RealNow => Provider.GetElapsedTime(started).TotalSeconds;

    public long Frame { get; private set; }

    internal void Advance()
    {
        var now = Provider.GetTimestamp();
        RealDelta = (float)Provider.GetElapsedTime(last, now).TotalSeconds;
        last = now;
        Delta = IsStopped ? 0 : Math.Min(RealDelta, MaxDelta);
        Now += Delta;
        if (!IsPaused)
            PlayNow += Delta;
        Frame++;
    }
}
