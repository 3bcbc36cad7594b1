using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Animation;

/// <summary>
/// Plays one clip at a time on child objects, without a state machine: a chest lid, a sliding notice. Parts keep their
/// final pose.
/// </summary>
public sealed class ClipPlayer(params AnimationClip[] clips) : Component, IAnimated
{
    readonly List<ClipEvent> events = [];
    readonly ClipEventReceivers receivers = new();

    // Bound on first use and cached, so that every clip is relative to the original rest pose.
    readonly Dictionary<string, AnimatedPart> parts = [];

    AnimationClip? playing;
    AnimatedPart[] boundParts = [];
    PartPose[] poses = [];
    int[] indices = [];
    float time;

    /// <summary>False immediately if the requested clip does not exist.</summary>
    public bool IsPlaying => playing is not null && IsOn;

    /// <summary>Name of the default clip, or empty.</summary>
    public string FirstClip => clips.Length > 0 ? clips[0].Name : "";

    /// <summary>Plays the default clip from the start.</summary>
    public bool Play() => clips.Length > 0 && Play(clips[0].Name);

    /// <summary>Plays from the start. Reports an unknown clip and returns false.</summary>
    public bool Play(string clip)
    {
        playing = Array.Find(clips, one => one.Name == clip);
        if (playing is null)
        {
            World.Current.Report($"{Object.Path} has no clip '{clip}'", this);
            return false;
        }
        time = 0;
        boundParts = playing.Parts.Select(PartNamed).ToArray();
        poses = new PartPose[boundParts.Length];
        indices = Enumerable.Range(0, boundParts.Length).ToArray();
        Apply(playing);
        return true;
    }

    public void Stop() => playing = null;

    /// <summary>Returns the parts to the first pose of the default clip.</summary>
    public void Reset()
    {
        if (Play())
            Stop();
    }

    public void Animate()
    {
        if (playing is not { } clip)
            return;
        var before = time;
        time += World.Time.Delta / clip.Length;
        Apply(clip);
        clip.CollectEvents(before, time, events);
        if (!clip.Loops && time >= 1)
            playing = null;
        receivers.Call(this, events);
    }

    void Apply(AnimationClip clip)
    {
        clip.Sample(clip.WrapTime(time), indices, poses);
        for (var i = 0; i < boundParts.Length; i++)
            boundParts[i].Apply(poses[i]);
    }

    AnimatedPart PartNamed(string name)
    {
        if (!parts.TryGetValue(name, out var part))
            parts[name] = part = AnimatedPart.FindAll(Object, [name])[0];
        return part;
    }
}
