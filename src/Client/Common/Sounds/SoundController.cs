using Emberhold.Game.Model.Presentation;

namespace Emberhold.Client.Common.Sounds;

/// <summary>Playback state of one sound on a pooled source.</summary>
sealed class SoundController : ISoundUnit
{
    const double MinLength = 0.001;

    readonly AudioView view;
    SoundSource? source;
    double playTime;
    float fadeTime;
    float fadeSpeed;

    public SoundController(AudioView view, SoundSource source, float fadeTime)
    {
        this.view = view;
        this.source = source;
        SetVolumeImmediate(fadeTime > 0 ? 0 : 1);
        SetVolumeFading(1, fadeTime);
    }

    public string Id => view.Id;

    /// <summary>Also true while it fades out.</summary>
    public bool IsStopped { get; private set; }

    public float Volume { get; private set; }

    public double Length => view.Length;

    /// <summary>A looping sound ends only when stopped.</summary>
    public bool IsReadyToStop =>
        IsStopped && fadeTime <= 0
        || !view.Loop
            && (view.Length > MinLength && playTime > view.Length || source is not { Output.IsPlaying: true });

    public void SetVolumeImmediate(float volume)
    {
        Volume = volume;
        if (source is not null)
            source.Output.Volume = volume;
    }

    public void SetVolumeFading(float volume, float fadeTime)
    {
        if (fadeTime > 0)
            (this.fadeTime, fadeSpeed) = (fadeTime, (volume - Volume) / fadeTime);
        else
            SetVolumeImmediate(volume);
    }

    public void Stop(float fadeTime = 0)
    {
        if (IsStopped)
            return;
        IsStopped = true;
        this.fadeTime = Volume > 0 ? fadeTime : 0;
        fadeSpeed = fadeTime > 0 ? -Volume / fadeTime : 0;
    }

    public void SetMute(bool mute) => source!.Output.IsMuted = mute;

    public void Update(float frameTime)
    {
        // A fade-in would be over before a long piece is ready to be heard. A pause stops it, too.
        if (!IsStopped && source!.Output is { IsLoading: true } or { IsWaiting: true })
            return;
        playTime += frameTime;
        if (fadeSpeed == 0 || fadeTime <= 0)
            return;
        SetVolumeImmediate(Math.Clamp(Volume + fadeSpeed * frameTime, 0, 1));
        fadeTime -= frameTime;
    }

    /// <summary>Detaches the source and returns it for reuse.</summary>
    public SoundSource End()
    {
        var released = source!;
        source = null;
        return released;
    }
}
