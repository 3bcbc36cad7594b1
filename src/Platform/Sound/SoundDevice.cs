using System.Numerics;
using System.Runtime.InteropServices;
using Emberhold.Framework.Diagnostics;
using Silk.NET.OpenAL;

namespace Emberhold.Platform.Sound;

/// <summary>OpenAL output. Callers compute gain and attenuation; the device only mixes and pans.</summary>
unsafe class SoundDevice : IDisposable
{
    public const int NoVoice = 0;

    /// <summary>ALC_CONNECTED of ALC_EXT_disconnect.</summary>
    const GetContextInteger Connected = (GetContextInteger)0x313;

    readonly ALContext contexts;
    readonly AL al;
    readonly Device* device;
    readonly Context* context;
    readonly Dictionary<AudioClip, uint> buffers = [];
    readonly List<uint> ending = [];
    readonly Stack<uint> freeVoices = new();
    bool reportedFull;

    /// <summary>Creates the context.</summary>
    /// <param name="device">Ownership passes to this object.</param>
    /// <param name="attributes">Zero-terminated OpenAL attribute pairs.</param>
    public SoundDevice(ALContext contexts, Device* device, ReadOnlySpan<int> attributes)
    {
        this.contexts = contexts;
        this.device = device;
        fixed (int* first = attributes)
            context = contexts.CreateContext(device, first);
        contexts.MakeContextCurrent(context);
        al = AL.GetApi(soft: true);
        al.DistanceModel(DistanceModel.None);
    }

    /// <summary>False once the output is gone, such as unplugged headphones. All voices have stopped then.</summary>
    public virtual bool IsConnected
    {
        get
        {
            var connected = 1;
            contexts.GetContextProperty(device, Connected, 1, &connected);
            return connected != 0;
        }
    }

    /// <summary>Opens the default device. Returns null if there is none. Takes up to 0.2 s.</summary>
    public static SoundDevice? Open()
    {
        SilenceAlsaErrors();
        var contexts = ALContext.GetApi(soft: true);
        var device = contexts.OpenDevice("");
        if (device is not null)
            return new SoundDevice(contexts, device, [0]);
        // The library picks its backend (PulseAudio, ALSA) once, so the next try has to load it again.
        contexts.Dispose();
        return null;
    }

    /// <summary>Continues on the default output and keeps the buffers and voices.</summary>
    public virtual bool TryReopen()
    {
        var reopen = (delegate* unmanaged[Cdecl]<Device*, byte*, int*, byte>)
            contexts.GetProcAddress(device, "alcReopenDeviceSOFT");
        return reopen is not null && reopen(device, null, null) != 0;
    }

    /// <summary>
    /// Returns <see cref="NoVoice"/> while the samples are being generated or when all voices are busy.
    /// </summary>
    public int Start(AudioClip clip, bool loops)
    {
        if (!TryGetBuffer(clip, out var buffer))
            return NoVoice;
        var voice = TakeVoice();
        if (voice == 0)
            return NoVoice;
        al.SetSourceProperty(voice, SourceInteger.Buffer, (int)buffer);
        al.SetSourceProperty(voice, SourceBoolean.Looping, loops);
        al.SetSourceProperty(voice, SourceBoolean.SourceRelative, true);
        al.SetSourceProperty(voice, SourceFloat.Gain, 0);
        al.SourcePlay(voice);
        return (int)voice;
    }

    /// <summary>Sets gain and panning.</summary>
    /// <param name="direction">Listener-space direction; its length (up to 1) is the panning strength.</param>
    public void SetGainAndPan(int voice, float gain, Vector3 direction)
    {
        if (voice == NoVoice)
            return;
        al.SetSourceProperty((uint)voice, SourceFloat.Gain, gain);
        // OpenAL pans by direction only, so weak panning is blended towards the front. Its z axis points backwards.
        var ahead = direction + Vector3.UnitZ * (1 - direction.Length());
        al.SetSourceProperty((uint)voice, SourceVector3.Position, ahead.X, ahead.Y, -ahead.Z);
    }

    public void SetPaused(int voice, bool isPaused)
    {
        if (voice == NoVoice)
            return;
        if (isPaused)
            al.SourcePause((uint)voice);
        else
            al.SourcePlay((uint)voice);
    }

    public void Stop(int voice)
    {
        if (voice == NoVoice)
            return;
        al.SourceStop((uint)voice);
        Release((uint)voice);
    }

    /// <summary>Lets the voice finish, then recycles it.</summary>
    public void ReleaseWhenDone(int voice)
    {
        if (voice != NoVoice)
            ending.Add((uint)voice);
    }

    /// <summary>Recycles finished voices.</summary>
    public void Collect()
    {
        for (var i = ending.Count - 1; i >= 0; i--)
        {
            al.GetSourceProperty(ending[i], GetSourceInteger.SourceState, out var state);
            if ((SourceState)state == SourceState.Playing)
                continue;
            Release(ending[i]);
            ending.RemoveAt(i);
        }
    }

    /// <summary>Deletes the buffers of clips that are not playing.</summary>
    public void ReleaseUnused()
    {
        foreach (var (clip, buffer) in buffers)
        {
            // Fails while a voice uses the buffer.
            al.DeleteBuffer(buffer);
            if (al.GetError() == AudioError.NoError)
                buffers.Remove(clip);
        }
    }

    public void Dispose()
    {
        contexts.MakeContextCurrent(null);
        contexts.DestroyContext(context);
        contexts.CloseDevice(device);
    }

    /// <summary>Suppresses the errors that ALSA prints to the console when there is no sound card.</summary>
    static void SilenceAlsaErrors()
    {
        if (
            OperatingSystem.IsLinux()
            && NativeLibrary.TryLoad("libasound.so.2", out var alsa)
            && NativeLibrary.TryGetExport(alsa, "snd_lib_error_set_handler", out var setHandler)
        )
            ((delegate* unmanaged<delegate* unmanaged<byte*, int, byte*, int, byte*, void>, int>)setHandler)(&Ignore);
    }

    [UnmanagedCallersOnly]
    static void Ignore(byte* file, int line, byte* function, int error, byte* format) { }

    void Release(uint voice)
    {
        al.SetSourceProperty(voice, SourceInteger.Buffer, 0);
        freeVoices.Push(voice);
    }

    uint TakeVoice()
    {
        if (freeVoices.Count > 0)
            return freeVoices.Pop();
        var voice = al.GenSource();
        if (al.GetError() == AudioError.NoError)
            return voice;
        if (!reportedFull)
            Log.Warning("Out of audio voices");
        reportedFull = true;
        return 0;
    }

    /// <summary>Returns false while the samples are being generated.</summary>
    bool TryGetBuffer(AudioClip clip, out uint buffer)
    {
        if (buffers.TryGetValue(clip, out buffer))
            return true;
        var samples = clip.Samples;
        if (!samples.IsCompletedSuccessfully)
            return false;
        buffer = al.GenBuffer();
        var format = clip.Channels == 2 ? BufferFormat.Stereo16 : BufferFormat.Mono16;
        fixed (short* first = samples.Result)
            al.BufferData(buffer, format, first, samples.Result.Length * sizeof(short), AudioClip.Rate);
        buffers[clip] = buffer;
        clip.ReleaseSamples();
        return true;
    }
}
