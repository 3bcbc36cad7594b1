/*
 * Tests audio sources first by the world's clock alone and then by the sound that a loopback
 * device mixes into memory. Two clocks run independently: TestWorld ticks move the game's time,
 * while each Loopback.Measure call renders the next 0.1 s of audio. A change to a source therefore
 * needs a tick before it can be measured. PluggedDevice stands between the world and OpenAL to
 * simulate a lost connection. Tests that depend on exact timing render their clip beforehand, and
 * the others tick until a voice appears.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;
using Silk.NET.OpenAL;
using Xunit;

namespace Emberhold.Platform.Tests.Sound;

public class SoundTests
{
    /// <summary>
    /// The sine has an amplitude of 0.5, so its RMS at full volume is about 0.35, well above the
    /// 0.1 that the tests take as audible.
    /// </summary>
    static AudioClip Tone(double seconds) =>
        new(
            seconds,
            1,
            static wave =>
            {
                for (var i = 0; i < wave.Length; i++)
                    wave[i] = MathF.Sin(i * 0.1f) * 0.5f;
            }
        );

    /// <summary>
    /// Waits for the samples, so that the first tick after Play can already start the sound.
    /// Callers await it before they create a TestWorld, whose constructor leaves the world's
    /// synchronization context on the thread.
    /// </summary>
    static async Task<AudioClip> RenderTone(double seconds)
    {
        var tone = Tone(seconds);
        await tone.Samples;
        return tone;
    }

    [Fact]
    public void PlaybackFollowsTheClockWithoutDevice()
    {
        using var test = new TestWorld();
        var source = test.World.Scene.Create("fire").AddComponent(new AudioSource { Clip = Tone(0.5) });
        Assert.False(source.IsPlaying);
        source.Play();
        // 0.4 s is within the clip's 0.5 s, and the 0.2 s that follow take it past the end. No
        // device is opened, so only the clock can end the sound.
        test.Run(0.4);
        Assert.True(source.IsPlaying);
        test.Run(0.2);
        Assert.False(source.IsPlaying);

        source.Loops = true;
        source.Play();
        test.Run(2);
        Assert.True(source.IsPlaying);
        // Deactivation ends even a looping sound for good: activating the object again does not
        // resume it.
        source.Object.Active = false;
        Assert.False(source.IsPlaying);
        source.Object.Active = true;
        Assert.False(source.IsPlaying);
    }

    /// <summary>A device that can be unplugged, which stops its voices.</summary>
    sealed unsafe class PluggedDevice(ALContext contexts, Device* device, ReadOnlySpan<int> attributes)
        : SoundDevice(contexts, device, attributes)
    {
        /// <summary>
        /// Remembers a lost connection until TryReopen, even if the device is plugged in again in
        /// between.
        /// </summary>
        bool isConnected = true;

        public bool IsPluggedIn { get; set; } = true;

        /// <summary>
        /// Reading has a side effect: a read while unplugged latches false. An unplugging that
        /// nobody reads before the device is back goes unnoticed.
        /// </summary>
        public override bool IsConnected => isConnected &= IsPluggedIn;

        /// <summary>
        /// Assigns and returns in one step, so reopening succeeds only while the device is plugged
        /// in.
        /// </summary>
        public override bool TryReopen() => isConnected = IsPluggedIn;
    }

    /// <summary>An OpenAL loopback device that mixes into memory.</summary>
    sealed unsafe class Loopback : IDisposable
    {
        readonly ALContext contexts = ALContext.GetApi(soft: true);
        readonly Device* device;
        readonly delegate* unmanaged<Device*, void*, int, void> render;

        public Loopback(World world)
        {
            // The loopback functions belong to an OpenAL Soft extension, so they are looked up by
            // name at run time and called through unmanaged function pointers.
            var open = (delegate* unmanaged<byte*, Device*>)
                (void*)contexts.Context.GetProcAddress("alcLoopbackOpenDeviceSOFT");
            render = (delegate* unmanaged<Device*, void*, int, void>)
                (void*)contexts.Context.GetProcAddress("alcRenderSamplesSOFT");
            device = open(null);
            // Stereo float output at the clips' sample rate.
            Output = new PluggedDevice(contexts, device, [0x1990, 0x1501, 0x1991, 0x1406, 0x1007, AudioClip.Rate, 0]);
            // The world gets null while the device is unplugged and has to ask again later. It
            // receives the same Output each time.
            world.Sound.Open(() => Task.FromResult<SoundDevice?>(Output.IsPluggedIn ? Output : null));
        }

        public PluggedDevice Output { get; }

        /// <summary>
        /// Needs a source that has a voice, because clearing the flag does not silence the mixer.
        /// Stopping the voice by hand imitates what a lost device does.
        /// </summary>
        public void Unplug(AudioSource playing)
        {
            Output.IsPluggedIn = false;
            AL.GetApi(soft: true).SourceStop((uint)playing.Voice);
        }

        /// <summary>RMS level per channel over the next 0.1 s.</summary>
        public (float Left, float Right) Measure()
        {
            // A tenth of a second of frames with two floats each.
            var samples = new float[AudioClip.Rate / 10 * 2];
            fixed (float* first = samples)
                render(device, first, samples.Length / 2);
            var (left, right) = (0f, 0f);
            // The samples are interleaved, so each pair of floats is one frame with its left and
            // right channel.
            foreach (var (a, b) in MemoryMarshal.Cast<float, (float, float)>(samples))
                (left, right) = (left + a * a, right + b * b);
            // Each channel has samples.Length / 2 values, so dividing by the length and doubling
            // gives the mean square.
            return (MathF.Sqrt(left / samples.Length * 2), MathF.Sqrt(right / samples.Length * 2));
        }

        public void Dispose() => contexts.Dispose();
    }

    [Fact]
    public void ReleaseUnusedFreesOnlyIdleClips()
    {
        var made = 0;
        // Counts how often the samples are made, which shows whether they were released in
        // between.
        var clip = new AudioClip(0.3, 1, _ => made++);
        using var test = new TestWorld();
        using var loopback = new Loopback(test.World);
        var source = test.World.Scene.Create("fire").AddComponent(new AudioSource { Clip = clip, Loops = true });
        Play();
        // The clip is playing here and must keep its samples, so the next Play leaves the count at
        // 1. After Stop they are freed, and playing makes them a second time.
        test.World.ReleaseUnused();
        Play();
        Assert.Equal(1, made);
        source.Stop();
        test.World.ReleaseUnused();
        Play();
        Assert.Equal(2, made);

        void Play()
        {
            source.Play();
            // The samples are made in real time, which the manual clock cannot hasten, so this
            // ticks until the voice appears or a real minute has passed.
            Assert.True(SpinWait.SpinUntil(IsHeard, TimeSpan.FromMinutes(1)));
        }

        bool IsHeard()
        {
            test.Tick();
            return source.Voice != SoundDevice.NoVoice;
        }
    }

    [Fact]
    public async Task LoopsAreHeardAsSoonAsThereIsADevice()
    {
        var tone = await RenderTone(0.3);
        using var test = new TestWorld();
        using var loopback = new Loopback(test.World);
        // Unplugged before the first tick, so the loop starts without a device.
        loopback.Output.IsPluggedIn = false;
        var source = test.World.Scene.Create("fire").AddComponent(new AudioSource { Clip = tone, Loops = true });
        source.Play();
        test.Run(3);
        Assert.Equal(0, loopback.Measure().Left);

        loopback.Output.IsPluggedIn = true;
        // The device has to be found again within 2.1 s of world time, and the loop is then heard
        // without another Play.
        test.Run(2.1);
        Assert.True(loopback.Measure().Left > 0.1f);

        loopback.Unplug(source);
        test.Run(5);
        // The first block may still hold the end of the stopped voice, so only the second has to
        // be silent.
        loopback.Measure();
        Assert.Equal(0, loopback.Measure().Left);
        loopback.Output.IsPluggedIn = true;
        test.Run(2.1);
        Assert.True(loopback.Measure().Left > 0.1f);
    }

    [Fact]
    public void SoundsThatWaitForTheSameSamplesAreHeardOnce()
    {
        using var ready = new ManualResetEventSlim();
        // Blocks until the event is set, so all three sources start while the samples are pending.
        // It writes no samples, which is why the test counts voices and not levels.
        var clip = new AudioClip(9, 1, _ => ready.Wait());
        using var test = new TestWorld();
        using var loopback = new Loopback(test.World);
        var blows = new AudioSource[3];
        for (var i = 0; i < blows.Length; i++)
        {
            blows[i] = test.World.Scene.Create("blow").AddComponent(new AudioSource { Clip = clip });
            blows[i].Play();
            test.Tick(0.1);
        }
        ready.Set();
        Assert.True(SpinWait.SpinUntil(() => HeardAfterATick() > 0, TimeSpan.FromMinutes(1)));
        // Of the three blows, started 0.1 s apart, just one may get a voice. Otherwise they would
        // all sound at the same moment.
        Assert.Equal(1, HeardAfterATick());

        int HeardAfterATick()
        {
            test.Tick();
            return blows.Count(static blow => blow.Voice != SoundDevice.NoVoice);
        }
    }

    [Fact]
    public async Task FinishedVoicesAreReused()
    {
        var tone = await RenderTone(0.02);
        using var test = new TestWorld();
        using var loopback = new Loopback(test.World);
        var source = test.World.Scene.Create("fire").AddComponent(new AudioSource { Clip = tone });
        // Each 0.02 s sound ends before the next begins. Voices that were not returned would run
        // out long before 1000 sounds.
        for (var i = 0; i < 1000; i++)
        {
            source.Play();
            test.Tick(0.03);
            // The tone fills at most a fifth of the measured 0.1 s, so its level is lower than
            // that of a loop.
            Assert.True(loopback.Measure().Left > 0.01f, $"Sound {i} is silent");
        }
    }

    [Fact]
    public async Task PausedSoundGoesOnWhereItWas()
    {
        var tone = await RenderTone(0.5);
        using var test = new TestWorld();
        using var loopback = new Loopback(test.World);
        var howl = test.World.Scene.Create("wolf").AddComponent(new AudioSource { Clip = tone, IsPausable = true });
        howl.Play();
        Assert.True(Measure(0.2) > 0.1f);

        test.World.Time.IsPaused = true;
        test.Run(0.1);
        // Discards the block in which the sound fades out.
        loopback.Measure();
        // The tuple is evaluated from left to right, so IsPlaying is read after 2 s of pause, four
        // times the clip's length. It stays true because paused time does not count.
        Assert.Equal((0, true), (Measure(2), howl.IsPlaying));

        test.World.Time.IsPaused = false;
        Assert.True(Measure(0.1) > 0.1f);
        // The unpaused time is now 0.2 + 0.1 + 0.4 = 0.7 s, past the clip's 0.5 s.
        Measure(0.4);
        Assert.Equal((0, false), (Measure(0.1), howl.IsPlaying));

        float Measure(double seconds)
        {
            var loudest = 0f;
            for (var passed = 0.0; passed < seconds; passed += 0.05)
            {
                // Three frames of world time, followed by 0.1 s of rendered audio. The loudest
                // block counts, so a short sound is not missed.
                test.Run(0.05);
                loudest = Math.Max(loudest, loopback.Measure().Left);
            }
            return loudest;
        }
    }

    [Fact]
    public async Task SourcePansAttenuatesAndMutes()
    {
        var tone = await RenderTone(0.3);
        using var test = new TestWorld();
        using var loopback = new Loopback(test.World);
        var listener = test.World.Scene.Create("player").AddComponent<AudioListener>();
        listener.Transform.Yaw = 90;
        var source = test
            .World.Scene.Create("fire")
            .AddComponent(
                new AudioSource
                {
                    Clip = tone,
                    Loops = true,
                    SpatialBlend = 1,
                    MaxDistance = 10,
                    DistanceCurve = new Curve([new CurveKey(0, 1, 0, -1), new CurveKey(1, 0, -1)]),
                }
            );

        (float Left, float Right) MeasureAt(Vector3 position)
        {
            source.Transform.Position = position;
            test.Tick();
            // The mixer may still be blending from the previous position, so the first block is
            // dropped.
            loopback.Measure();
            return loopback.Measure();
        }

        source.Play();
        // Facing +x, the listener's right is -z.
        var aside = MeasureAt(new Vector3(0, 0, -4));
        Assert.Equal(1.9f, aside.Right / aside.Left, 0.2f);
        aside = MeasureAt(new Vector3(0, 0, 4));
        Assert.Equal(1.9f, aside.Left / aside.Right, 0.2f);

        var near = MeasureAt(new Vector3(2, 0, 0));
        var far = MeasureAt(new Vector3(6, 0, 0));
        Assert.Equal(near.Left, near.Right, 1e-3f);
        // The curve falls in a straight line from 1 to 0 over MaxDistance. Distance 2 gives 0.8
        // and distance 6 gives 0.4, a ratio of 2.
        Assert.Equal(2, near.Left / far.Left, 0.05f);
        Assert.Equal(0, MeasureAt(new Vector3(12, 0, 0)).Left, 1e-4f);

        source.SpatialBlend = 0;
        // Without spatial blend the distance has no effect, so the source is louder at 12 than it
        // was at 2.
        Assert.True(MeasureAt(new Vector3(12, 0, 0)).Left > near.Left);
        source.IsMuted = true;
        Assert.Equal(0, MeasureAt(Vector3.Zero).Left, 1e-4f);
        // Muting only silences the source, and its playback goes on.
        Assert.True(source.IsPlaying);
        source.IsMuted = false;
        Assert.True(MeasureAt(Vector3.Zero).Left > 0.1f);
        // Pausing the application silences this source too, although it does not set IsPausable.
        test.World.Application.SetPaused(true);
        Assert.Equal(0, MeasureAt(Vector3.Zero).Left, 1e-4f);
        test.World.Application.SetPaused(false);
        Assert.True(MeasureAt(Vector3.Zero).Left > 0.1f);
        source.Stop();
        test.Tick();
        loopback.Measure();
        Assert.Equal(0, loopback.Measure().Left, 1e-4f);
    }
}
