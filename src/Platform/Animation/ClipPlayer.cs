using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Animation;

/// <summary>
/// Plays one clip at a time on the objects below its own, without a machine: a box that opens, a notice that slides in.
/// What a clip has moved stays there when it ends.
/// </summary>
public sealed class ClipPlayer(params AnimationClip[] clips) : Component, IAnimated
{
    readonly List<ClipEvent> events = [];
    readonly ClipEventReceivers receivers = new();

    // Found when a clip is first played, so that every clip starts from the thing as it was built.
    readonly Dictionary<string, AnimatedPart> parts = [];

    AnimationClip? playing;
    AnimatedPart[] moved = [];
    PartPose[] poses = [];
    int[] places = [];
    float time;

    /// <summary>False at once when the clip to play was missing.</summary>
    public bool IsPlaying => playing is not null && IsOn;

    /// <summary>The name of the one that plays when none is named; empty without any.</summary>
    public string FirstClip => clips.Length > 0 ? clips[0].Name : "";

    /// <summary>The first of its clips, from its beginning.</summary>
    public bool Play() => clips.Length > 0 && Play(clips[0].Name);

    /// <summary>From its beginning. A clip that it does not have plays nothing and gives false.</summary>
    public bool Play(string clip)
    {
        playing = Array.Find(clips, one => one.Name == clip);
        if (playing is null)
        {
            World.Current.Report($"{Object.Path} has no clip '{clip}'", this);
            return false;
        }
        time = 0;
        moved = playing.Parts.Select(PartNamed).ToArray();
        poses = new PartPose[moved.Length];
        places = Enumerable.Range(0, moved.Length).ToArray();
        Show(playing);
        return true;
    }

    public void Stop() => playing = null;

    public void Animate()
    {
        if (playing is not { } clip)
            return;
        var before = time;
        time += World.Time.Delta / clip.Length;
        Show(clip);
        clip.CollectEvents(before, time, events);
        if (!clip.Loops && time >= 1)
            playing = null;
        receivers.Call(this, events);
    }

    void Show(AnimationClip clip)
    {
        clip.Sample(clip.ShareAt(time), places, poses);
        for (var i = 0; i < moved.Length; i++)
            moved[i].Show(poses[i]);
    }

    AnimatedPart PartNamed(string name)
    {
        if (!parts.TryGetValue(name, out var part))
            parts[name] = part = AnimatedPart.FindAll(Object, [name])[0];
        return part;
    }
}
