/*
 * Turns a sound id into a configured, playing source, and takes sources back for reuse. Start
 * checks the id, the cooldown and the clip before it touches the free queue, so a refused sound
 * costs no source. The caller owns the returned source until it passes it to Free, which must
 * happen once per start. SoundSource adds its own audio output on awake and copies the followed
 * position in late update.
 */
using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Presentation;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Client.Common.Sounds;

/// <summary>Pools audio sources and configures their clip and distance attenuation.</summary>
sealed class AudioContext(SceneObject parent, IGameRoot game)
{
    static readonly Curve Loud = Curve.Smooth([(0, 1), (0.2812697f, 0.9154363f), (0.771373f, 0.07859666f), (1, 0)]);

    static readonly Curve Quiet = Curve.Smooth([
        (0, 1),
        (0.1669145f, 0.9261854f),
        (0.5511072f, 0.2189305f),
        (0.7786723f, 0.03918298f),
        (1, 0),
    ]);

    readonly Queue<SoundSource> free = [];
    readonly Dictionary<string, double> lastStarts = [];
    readonly HashSet<string> reported = [];

    /// <summary>Returns null if the sound is unknown, missing or still in its cooldown.</summary>
    public (AudioView, SoundSource)? Start(string name, Transform? follow, Vector3 position)
    {
        if (name == "")
            return null;
        if (!game.References.AudioViews.TryGetValue(name, out var view))
        {
            if (reported.Add(name))
                AnalyticsService.TrackClientError($"Unknown sound '{name}'");
            return null;
        }
        if (view.Delay > 0)
        {
            var now = game.TsNow.Now;
            // The cooldown is shared by all views of one DelayGroup, and a refused start does not
            // extend it. With a delay of 0.5 and a start at 10.0, a call at 10.3 is refused and
            // one at 10.5 plays. Negative infinity lets the first start through.
            if (now - lastStarts.GetValueOrDefault(view.DelayGroup, double.NegativeInfinity) < view.Delay)
                return null;
            lastStarts[view.DelayGroup] = now;
        }
        if (parent.World!.Assets.Find<AudioClip>(view.Path) is not { } clip)
            return null;

        if (!free.TryDequeue(out var source))
            source = new SceneObject("sound", parent).AddComponent<SoundSource>();
        source.Object.Active = true;
        source.Follow = follow;
        source.Transform.Position = position;
        var output = source.Output;
        output.Clip = clip;
        output.Loops = view.Loop;
        // A configured blend above -0.01, including 0, is used as it is. A lower one, such as -1,
        // gives 1 with a transform to follow and 0 without.
        output.SpatialBlend =
            view.SpatialBlend > -0.01f ? view.SpatialBlend
            : follow is null ? 0
            : 1;
        (output.DistanceCurve, output.MaxDistance) = view.IsLoud ? (Loud, 20) : (Quiet, 10);
        // A named curve replaces only the shape; the maximum distance stays 20 or 10.
        if (game.References.CurveReferences.TryGetValue(view.VolumeCurve, out var curve))
            output.DistanceCurve = curve;
        output.Play();
        return (view, source);
    }

    public void Free(SoundSource source)
    {
        source.Follow = null;
        source.Output.Clip = null;
        source.Object.Active = false;
        free.Enqueue(source);
    }
}

/// <summary>An audio source that can follow a transform.</summary>
sealed class SoundSource : Component, ILateUpdate
{
    public AudioSource Output { get; private set; } = null!;

    public Transform? Follow { get; set; }

    public void LateUpdate()
    {
        // Once the followed object is gone, the sound stays at its last position.
        if (Follow is not null && Follow.Object.Exists())
            Transform.Position = Follow.Position;
    }

    protected override void OnAwake() => Output = Object.AddComponent<AudioSource>();
}
