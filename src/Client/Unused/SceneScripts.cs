using System.Collections;
using System.Numerics;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Behaviours;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Locations;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Client.Unused;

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
        line.StartWidth = line.EndWidth = Transform.WorldScale.X * 30;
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

public static class DebugBounds
{
    /// <summary>Shows the twelve edges of a box for some seconds.</summary>
    public static void DrawBounds(Bounds bounds, float duration)
    {
        var draw = new DebugDraw("debug bounds");
        LineRenderer? line = null;
        for (var corner = 0; corner < 8; corner++)
        for (var axis = 1; axis < 8; axis *= 2)
            if ((corner & axis) == 0)
                line = draw.Line(new Color(0, 1, 0), Corner(corner), Corner(corner | axis));
        line!.After(duration, draw.Root.Destroy);

        Vector3 Corner(int bits) => bounds.Min + bounds.Size * new Vector3(bits & 1, bits >> 1 & 1, bits >> 2);
    }
}

/// <summary>Warps the image of the camera on the same object, while enabled.</summary>
public sealed class EffectsController : Component
{
    ScreenOverlay? overlay;

    /// <summary>0 leaves the image unchanged.</summary>
    public float DrunkEffectStrength { get; set; }

    /// <summary>Waves across the screen.</summary>
    public float DrunkEffectDistortion { get; set; } = 10;

    public float DrunkEffectSpeed { get; set; } = 25;

    protected override void OnEnabled()
    {
        var (camera, material) = (GetComponent<Camera>()!, new Material("overlay", "drunk"));
        overlay = new ScreenOverlay(
            camera,
            material,
            () =>
            {
                overlay!.Copy.Resize((int)camera.PixelSize.X, (int)camera.PixelSize.Y);
                overlay.Place(Vector2.Zero, Vector2.One);
                material.Values.Set(
                    "_DrunkData",
                    new Vector4(DrunkEffectDistortion, DrunkEffectSpeed, DrunkEffectStrength, 0)
                );
            }
        );
    }

    protected override void OnDisabled() => overlay?.Dispose();
}

/// <summary>Scales the time of all particles, animators and countdowns of an effect.</summary>
public sealed class SfxSpeedController : Component, IStart
{
    public float Speed { get; private set; } = 1;

    public void Start() => ChangeSpeed(Speed);

    public void ChangeSpeed(float speed)
    {
        Speed = speed;
        Object.GetComponentsInChildren<Particles>().ForEach(particles => particles.SimulationSpeed = speed);
        Object.GetComponentsInChildren<Animator>().ForEach(animator => animator.Speed = speed);
        Object.GetComponentsInChildren<AutoDestruct>().ForEach(countdown => countdown.SpeedControl = speed);
    }
}

/// <summary>Scrolls a texture of a shared material.</summary>
public sealed class TextureScroller(Renderer renderer, string textureField = "_MainTex") : Component, IFixedStep
{
    readonly int transformId = ShaderValues.Id($"{textureField}_ST");

    /// <summary>Texture units per second.</summary>
    public Vector2 Direction { get; init; }

    public void FixedStep(float seconds)
    {
        var (values, time) = (renderer.Material!.Values, World.Time.Now);
        var scale = values.GetVector(transformId) is { X: not 0 } current ? current.AsVector2() : Vector2.One;
        values.Set(transformId, new Vector4(scale, (float)(time * Direction.X % 1), (float)(time * Direction.Y % 1)));
    }
}

/// <summary>Draws the occluded parts of its object's mesh in green.</summary>
public sealed class RenderXRay : Component
{
    static readonly Material Green = CreateGreen();

    Renderer? pass;

    protected override void OnEnabled() =>
        pass = GetComponent<Renderer>() switch
        {
            SkinnedRenderer { Mesh: { } mesh } skinned => Object.AddComponent(
                new SkinnedRenderer(mesh, skinned.Bones, Green)
            ),
            MeshRenderer { Mesh: { } mesh } => Object.AddComponent(new MeshRenderer(mesh, Green)),
            _ => null,
        };

    protected override void OnDisabled() => pass?.Destroy();

    static Material CreateGreen()
    {
        var material = XRayReplacement.CreateMaterial();
        material.Blend = Blend.Transparent;
        material.Values.Set("_XRayColor", new Color(0, 1, 0));
        return material;
    }
}
