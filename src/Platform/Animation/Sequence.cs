using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Animation;

/// <summary>A change that takes some time. It is told how far it has come, from 0 to 1 along its ease.</summary>
public sealed record Tween(float Seconds, Action<float> Show)
{
    public Func<float, float> Ease { get; init; } = Animation.Ease.Linear;

    /// <summary>Before it shows anything: the moment to look where it starts from.</summary>
    public Action? Starts { get; init; }

    public Action? Ends { get; init; }

    /// <summary>Its beginning is shown as soon as the sequence plays, however late its turn comes.</summary>
    public bool ShowsStartAtOnce { get; init; }

    /// <summary>Between two numbers, the first of which is shown at once.</summary>
    public static Tween Between(float from, float to, float seconds, Action<float> set) =>
        new(seconds, share => set(from + (to - from) * share)) { ShowsStartAtOnce = true };

    /// <summary>From wherever it is by then.</summary>
    public static Tween To(float to, float seconds, Func<float> get, Action<float> set)
    {
        var from = 0f;
        return new Tween(seconds, share => set(from + (to - from) * share)) { Starts = () => from = get() };
    }
}

public enum SequenceEnd
{
    /// <summary>It goes, with its component.</summary>
    Leave,

    /// <summary>It waits to be played again.</summary>
    Stay,
    Repeat,

    /// <summary>Back the way it came, and on for ever.</summary>
    Return,
}

/// <summary>
/// Several tweens in their order, for motions that code puts together. It lives on the object that it belongs to, stands
/// still while that is switched off, and ends with it.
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

    /// <summary>Goes by the time on the wall: not held up by clamped frames.</summary>
    public bool UsesRealTime { get; init; }

    public bool IsPlaying { get; private set; }

    public int AnimationOrder => 1;

    /// <summary>
    /// Done when it has ended, with true, or when it was killed, with false. One that does not play is done already.
    /// </summary>
    public Task<bool> Finished => finished?.Task ?? Task.FromResult(!IsDestroyed);

    public Sequence Insert(float at, Tween tween)
    {
        parts.Add(new Part(at, tween));
        length = Math.Max(length, at + tween.Seconds);
        return this;
    }

    /// <summary>After everything before it.</summary>
    public Sequence Append(Tween tween) => Insert(length, tween);

    /// <summary>Together with the one that was added last.</summary>
    public Sequence Join(Tween tween) => Insert(parts.Count > 0 ? parts[^1].At : 0, tween);

    /// <summary>After everything before it.</summary>
    public Sequence Call(Action action) => Append(new Tween(0, static _ => { }) { Starts = action });

    /// <summary>From where it stands: the beginning, or where it was paused.</summary>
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

    /// <summary>To the beginning, without showing it.</summary>
    public void Rewind()
    {
        time = 0;
        returning = false;
        foreach (var part in parts)
            part.HasStarted = part.HasEnded = false;
    }

    /// <summary>Everything stays as it is now.</summary>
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
            // It would fail again in each frame, and whoever waits for its end would wait for ever.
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
        // By index: what a tween calls may add others, or kill the whole.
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

    /// <summary>The way back tells nobody of starts and ends.</summary>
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

    void Finish(bool whole)
    {
        var waiting = finished;
        finished = null;
        waiting?.TrySetResult(whole);
    }
}
