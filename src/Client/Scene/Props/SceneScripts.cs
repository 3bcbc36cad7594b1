using System.Collections;
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Client.Scene.Props;

/// <summary>Hides its renderers while the player is inside its trigger.</summary>
public sealed class HideTop : Component, ITriggerReceiver
{
    public void TriggerEntered(Collider trigger, Collider other) => Show(other, false);

    public void TriggerExited(Collider trigger, Collider other) => Show(other, true);

    void Show(Collider other, bool visible)
    {
        if (SceneObjectController.CharacterOf(other) is { IsPlayerCreated: true })
            foreach (var renderer in Object.GetComponentsInChildren<Renderer>())
                renderer.Enabled = visible;
    }
}

/// <summary>Fades the renderers of its direct children by a fixed step per frame. They start hidden.</summary>
public sealed class MaterialColorFader : Component, IUpdate
{
    const float Step = 0.15f;

    float step;

    public float FadeAmount { get; private set; }

    IEnumerable<Renderer> Renderers =>
        Object.Children.Select(static child => child.GetComponent<Renderer>()).OfType<Renderer>();

    public void ShowTrue()
    {
        step = Step;
        Apply(visible: true);
    }

    public void ShowFalse() => step = -Step;

    public void Update()
    {
        if (step == 0)
            return;
        var next = FadeAmount + step;
        var isHidden = next < -Step / 2;
        if (next > 1 || isHidden)
            step = 0;
        else
            FadeAmount = Math.Max(next, 0);
        Apply(!isHidden);
    }

    protected override void OnAwake() => Apply(visible: false);

    void Apply(bool visible)
    {
        foreach (var renderer in Renderers)
            (renderer.Enabled, renderer.Tint) = (visible, renderer.Tint.WithAlpha(FadeAmount));
    }
}

/// <summary>Draws the timing and angles of a rotation tween, then plays it. Times are whole seconds, the maximum excluded.</summary>
public sealed class RotateAnimationRandomizer(RotateAnimation tween) : Component, IStart
{
    public (int Min, int Max) Delay { get; init; }

    public (int Min, int Max) Duration { get; init; }

    public (Vector3 Min, Vector3 Max) From { get; init; }

    public (Vector3 Min, Vector3 Max) To { get; init; }

    public void Start()
    {
        var random = RandomSource.Cosmetic;
        (tween.Delay, tween.Duration) = (random.Range(Delay.Min, Delay.Max), random.Range(Duration.Min, Duration.Max));
        (tween.From, tween.To) = (Draw(From), Draw(To));
        tween.Play(immediately: false);

        Vector3 Draw((Vector3 Min, Vector3 Max) range) =>
            range.Min + (range.Max - range.Min) * new Vector3(random.Value, random.Value, random.Value);
    }
}

/// <summary>Hangs a line between two points as a catenary, and follows them when they move.</summary>
public sealed class WireCatenary(LineRenderer line, Transform startPoint, Transform endPoint) : Component, IUpdate
{
    (Vector3 Start, Vector3 End)? hung;

    public float Radius { get; init; } = 0.2f;

    /// <summary>The curve's parameter: larger is tighter.</summary>
    public float Catenary { get; init; } = 10;

    /// <summary>Scales the sag.</summary>
    public float Intensity { get; init; } = 1;

    /// <summary>Metres between points.</summary>
    public float Resolution { get; init; } = 2;

    public void Update()
    {
        var (start, end) = (startPoint.Position, endPoint.Position);
        if (hung == (start, end))
            return;
        hung = (start, end);
        var length = Vector3.Distance(start, end);
        var points = new Vector3[(length / Resolution).ToInt() + 1];
        for (var i = 0; i < points.Length; i++)
        {
            var along = points.Length == 1 ? 1 : i / (points.Length - 1f);
            var sag = Catenary * (MathF.Cosh(length / 2 / Catenary) - MathF.Cosh(length * (along - 0.5f) / Catenary));
            points[i] = Vector3.Lerp(start, end, along) - Vector3.UnitY * (Intensity * sag);
        }

        line.StartWidth = line.EndWidth = Radius;
        line.SetPoints(points);
    }
}

/// <summary>Pulses the glow of its meshes every two seconds.</summary>
public sealed class ChestBeacon(params Renderer[] lightMeshes) : Component, IStart, IUpdate
{
    const float Period = 2;

    float glow;
    float time;

    public Curve Curve { get; init; } = Curve.EaseInOut;

    public void Start() => glow = lightMeshes[^1].Material!.Glow;

    public void Update()
    {
        time = (time + World.Time.Delta) % Period;
        foreach (var mesh in lightMeshes)
            mesh.OwnMaterial().Glow = Curve.Evaluate(time / Period) * glow;
    }
}

/// <summary>Starts one of an animator's idle poses.</summary>
/// <param name="poseNumber">1 to 6, or 0 for a random one.</param>
public sealed class PoseChoiser(Animator animator, int poseNumber) : Component, IStart
{
    public void Start()
    {
        animator.SetInt(TextHash.Of("State"), poseNumber == 0 ? RandomSource.Cosmetic.Range(1, 7) : poseNumber);
        animator.SetTrigger("Play");
    }
}

/// <summary>Eases a lid towards a fraction of the way between two sets of Euler angles.</summary>
public sealed class AnimatedChestContainer(Transform lid, Vector3 closed, Vector3 open)
    : Component,
        ILateUpdate,
        IDisposable
{
    const float RotateSpeed = 10;

    Quaternion? target;

    public void StateSwitcher(float fraction, bool instant)
    {
        var rotation = Angles.ToRotation(Vector3.Lerp(closed, open, fraction));
        target = instant ? null : rotation;
        if (instant)
            lid.LocalRotation = rotation;
    }

    public void LateUpdate()
    {
        if (target is { } rotation)
            lid.LocalRotation = Quaternion.Lerp(
                lid.LocalRotation,
                rotation,
                Math.Min(World.Time.Delta * RotateSpeed, 1)
            );
    }

    public void Dispose() => target = null;
}

/// <summary>Plays clips by index, for animation events.</summary>
public sealed class AudioEventsManager(AudioSource source, params AudioClip[] clips) : Component
{
    public void Play(int index)
    {
        if (clips.ElementAtOrDefault(index) is not { } clip)
            return;
        source.Clip = clip;
        source.Play();
    }
}

/// <summary>Switches a source off while the game's sounds are muted. It checks twice a second.</summary>
public sealed class SoundManagerListener(AudioSource source) : Component, IUpdate
{
    const float Interval = 0.5f;

    float elapsed = Interval;

    public void Update()
    {
        if (GameManager.Instance?.SoundManager is not { } sounds || (elapsed += World.Time.Delta) < Interval)
            return;
        (source.Enabled, elapsed) = (!sounds.IsMute, 0);
    }
}

/// <summary>Turns its object anticlockwise about its own up axis.</summary>
public sealed class EditorRotate(float degreesPerSecond) : Component, IUpdate
{
    public void Update() => Transform.LocalRotation *= Angles.FromYaw(-degreesPerSecond * World.Time.Delta);
}

/// <summary>A wavy arc of a random colour that shoots along its object's up axis, holds briefly and retracts.</summary>
public sealed class ShiftingEffectLine(LineRenderer line, Particles tip) : Component, IStart, IUpdate
{
    const float Length = 200;
    const float Speed = 20;
    const float Frequency = 0.4f;
    const float Amplitude = 25;
    const int MaxPoints = 12;

    static readonly Color[] Colors =
    [
        new(1, 0, 0),
        new(1, 0.92f, 0.016f),
        new(1, 0, 1),
        new(0, 1, 0),
        new(0, 0.6f, 1),
        new(1, 0.5f, 0),
    ];

    float extent;
    float time;
    bool isRetracting;

    public void Start()
    {
        line.Tint = Colors[RandomSource.Cosmetic.Range(0, Colors.Length)];
        line.StartWidth = line.EndWidth = Transform.LocalScale.X * 30;
        tip.Play();
        StartRoutine(Shoot());
    }

    public void Update()
    {
        time += World.Time.Delta;
        Span<Vector3> points = stackalloc Vector3[MathF.Round(extent * (MaxPoints - 2) + 2).ToInt()];
        for (var i = 0; i < points.Length; i++)
        {
            var along = i / (points.Length - 1f);
            var envelope = extent * Length * (0.5f - MathF.Abs(0.5f - along)) / 100 * Amplitude;
            var local = new Vector3(
                envelope * MathF.Sin(Length * along * Frequency + time * Speed),
                extent * Length * along,
                0
            );
            points[i] = Vector3.Transform(local, Transform.LocalToWorld);
        }

        line.SetPoints(points);
        if (!isRetracting)
            tip.Transform.Position = points[^1];
    }

    IEnumerator Shoot()
    {
        for (; extent < 1; extent = Math.Min(extent + 0.15f, 1))
            yield return Wait.EndOfFrame;
        yield return Wait.Seconds(0.8);
        for (isRetracting = true; extent > 0; extent = Math.Max(extent - 0.2f, 0))
            yield return Wait.EndOfFrame;
    }
}

/// <summary>Marks an object whose bounds are of interest while debugging.</summary>
public sealed class DebugBound : Component;

/// <summary>Lays a parabola into a line, for trying out line materials.</summary>
public sealed class GeneratePoints(LineRenderer line) : Component
{
    public void GenerateLine() =>
        line.SetPoints([
            .. Enumerable.Range(-20, 41).Select(static i => new Vector3(1.6f * i, 0.5f, 1.6f * i * 1.6f * i / 20)),
        ]);
}
