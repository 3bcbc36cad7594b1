using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Animation;

/// <summary>A timed change. Its callback receives the eased progress from 0 to 1.</summary>
public sealed record Tween(float Seconds, Action<float> Show)
{
    public Func<float, float> Ease { get; init; } = Animation.Ease.Linear;

    /// <summary>Called before the first update; use it to capture start values.</summary>
    public Action? Starts { get; init; }

    public Action? Ends { get; init; }

    /// <summary>Applies the start value as soon as the sequence plays, even if the tween starts later.</summary>
    public bool ShowsStartAtOnce { get; init; }

    /// <summary>Interpolates between two values; the first is applied immediately.</summary>
    public static Tween Between(float from, float to, float seconds, Action<float> set) =>
        new(seconds, t => set(from + (to - from) * t)) { ShowsStartAtOnce = true };

    /// <summary>Interpolates from the value at the time the tween starts.</summary>
    public static Tween To(float to, float seconds, Func<float> get, Action<float> set)
    {
        var from = 0f;
        return new Tween(seconds, t => set(from + (to - from) * t)) { Starts = () => from = get() };
    }
}

public enum SequenceEnd
{
    /// <summary>Destroys the sequence component.</summary>
    Leave,

    /// <summary>Rewinds and can be played again.</summary>
    Stay,
    Repeat,

    /// <summary>Ping-pongs forever.</summary>
    Return,
}

/// <summary>
/// A timeline of tweens. It pauses while its object is inactive and ends when the object is destroyed.
/// </summary>
public sealed class Sequence : Component, IAnimated
{
    readonly List<Part> parts = [];
    TaskCompletionSource<bool>? finished;
    float length;
    float time;
    bool returning;

    sealed class Part(float at, Tween tween)
    {
        public float At => at;

        public Tween Tween => tween;

        public bool HasStarted { get; set; }

        public bool HasEnded { get; set; }

        public void ShowAt(float time) =>
            tween.Show(tween.Ease(tween.Seconds > 0 ? Math.Clamp((time - at) / tween.Seconds, 0, 1) : 1));
    }

    public SequenceEnd AtEnd { get; init; }

    /// <summary>Uses unclamped real time.</summary>
    public bool UsesRealTime { get; init; }

    public bool IsPlaying { get; private set; }

    public int AnimationOrder => 1;

    /// <summary>
    /// Completes with true at the end, or false when killed. Already complete if the sequence has not been played.
    /// </summary>
    public Task<bool> Finished => finished?.Task ?? Task.FromResult(!IsDestroyed);

    public Sequence Insert(float at, Tween tween)
    {
        parts.Add(new Part(at, tween));
        length = Math.Max(length, at + tween.Seconds);
        return this;
    }

    /// <summary>Adds a tween at the end.</summary>
    public Sequence Append(Tween tween) => Insert(length, tween);

    /// <summary>Adds a tween that starts with the previous one.</summary>
    public Sequence Join(Tween tween) => Insert(parts.Count > 0 ? parts[^1].At : 0, tween);

    /// <summary>Adds a callback at the end.</summary>
    public Sequence Call(Action action) => Append(new Tween(0, static _ => { }) { Starts = action });

    /// <summary>Starts or resumes.</summary>
    public Sequence Play()
    {
        if (IsPlaying || IsDestroyed)
            return this;
        IsPlaying = true;
        finished ??= new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        if (time == 0)
            foreach (var part in parts)
                if (part.Tween.ShowsStartAtOnce)
                    part.Tween.Show(part.Tween.Ease(0));
        return this;
    }

    public void Pause() => IsPlaying = false;

    /// <summary>Resets the time without applying any values.</summary>
    public void Rewind()
    {
        time = 0;
        returning = false;
        foreach (var part in parts)
            part.HasStarted = part.HasEnded = false;
    }

    /// <summary>Stops and leaves all values as they are.</summary>
    public void Kill()
    {
        IsPlaying = false;
        Finish(false);
        Destroy();
    }

    public void Animate()
    {
        if (!IsPlaying)
            return;
        try
        {
            Advance();
        }
        catch
        {
            // Otherwise it would throw every frame and never complete its task.
            Kill();
            throw;
        }
    }

    void Advance()
    {
        var seconds = UsesRealTime ? World.Time.RealDelta : World.Time.Delta;
        time = returning ? Math.Max(time - seconds, 0) : time + seconds;
        if (returning)
            ShowBackwards();
        else
            ShowForwards();
        if (IsPlaying && (returning ? time <= 0 : time >= length))
            End();
    }

    internal override void MarkDestroyed()
    {
        base.MarkDestroyed();
        IsPlaying = false;
        Finish(false);
    }

    void ShowForwards()
    {
        // Indexed loop: callbacks may add tweens or kill the sequence.
        for (var i = 0; i < parts.Count && IsPlaying; i++)
        {
            var part = parts[i];
            if (part.HasEnded || time < part.At)
                continue;
            if (!part.HasStarted)
            {
                part.HasStarted = true;
                part.Tween.Starts?.Invoke();
            }
            part.ShowAt(time);
            if (time < part.At + part.Tween.Seconds)
                continue;
            part.HasEnded = true;
            part.Tween.Ends?.Invoke();
        }
    }

    /// <summary>Reverse playback raises no start or end callbacks.</summary>
    void ShowBackwards()
    {
        for (var i = parts.Count - 1; i >= 0; i--)
            if (time <= parts[i].At + parts[i].Tween.Seconds)
                parts[i].ShowAt(time);
    }

    void End()
    {
        switch (AtEnd)
        {
            case SequenceEnd.Return when !returning:
                returning = true;
                time = length;
                break;
            case SequenceEnd.Return:
                Rewind();
                break;
            case SequenceEnd.Repeat:
                var over = length > 0 ? time % length : 0;
                Rewind();
                time = over;
                break;
            default:
                IsPlaying = false;
                Finish(true);
                if (AtEnd == SequenceEnd.Leave)
                    Destroy();
                else
                    Rewind();
                break;
        }
    }

    void Finish(bool completed)
    {
        var waiting = finished;
        finished = null;
        waiting?.TrySetResult(completed);
    }
}
