using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.Sounds;

/// <summary>The playing sounds of one channel (music or effects), with a shared mute switch.</summary>
/// <param name="isPausable">Whether the sounds of the place wait during a pause. Clicks and other short sounds of menus do not.</param>
sealed class AudioCollection(AudioContext context, bool isPausable) : IDisposable
{
    readonly List<SoundController> playing = [];

    /// <summary>Muted sounds keep playing silently.</summary>
    public bool IsMute
    {
        get;
        set
        {
            field = value;
            foreach (var unit in playing)
                unit.SetMute(value);
        }
    }

    /// <summary>Volume of the loudest sound.</summary>
    public float Volume => playing.Select(static unit => unit.Volume).DefaultIfEmpty().Max();

    public ISoundUnit? PlayAudio(string name, Transform? follow, Vector3 position, float fadeTime)
    {
        if (context.Start(name, follow, position) is not var (view, source))
            return null;
        source.Output.IsPausable = isPausable && (view.Loop || follow is not null || source.Output.SpatialBlend > 0);
        var unit = new SoundController(view, source, fadeTime);
        unit.SetMute(IsMute);
        playing.Add(unit);
        return unit;
    }

    /// <summary>False for a sound that is fading out.</summary>
    public bool IsPlaying(string name) => playing.Exists(unit => unit.Id == name && !unit.IsStopped);

    public void StopAll(float fadeTime)
    {
        foreach (var unit in playing)
            unit.Stop(fadeTime);
    }

    public void Update(float frameTime)
    {
        for (var i = playing.Count - 1; i >= 0; i--)
            if (playing[i].IsReadyToStop)
            {
                context.Free(playing[i].End());
                playing.RemoveAt(i);
            }
            else
                playing[i].Update(frameTime);
    }

    public void Dispose()
    {
        foreach (var unit in playing)
            context.Free(unit.End());
        playing.Clear();
    }
}
