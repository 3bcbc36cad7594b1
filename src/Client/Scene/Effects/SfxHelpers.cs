/*
 * Holds short-lived scene effects that differ in how they end. SfxMultipleInstanceController
 * collects the instances of repeated plays until one Stop removes them. AutoDestruct runs two
 * countdowns in Update, first for emission and then for fading. SfxDissolveController and
 * ToxicPuddleController destroy their objects after a delay, while RicochetArrowFx is disposed
 * when its time is up and has its state reset in Prepare for another Init.
 */
using System.Collections;
using System.Numerics;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Locations;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Effects;

/// <summary>Spawns a new instance on every play, and removes them all together.</summary>
public sealed class SfxMultipleInstanceController : SfxInstanceController
{
    /// <summary>
    /// Instances of previous plays; the latest one stays in Instance. Some may already have been
    /// destroyed elsewhere.
    /// </summary>
    readonly List<SceneObject> earlier = [];

    /// <summary>
    /// The base method replays an instance that still exists, so Instance is set aside and cleared
    /// first to force a new spawn.
    /// </summary>
    public override void Play(Transform? parentTransform = null)
    {
        if (Instance.Exists())
            earlier.Add(Instance);
        Instance = null;
        base.Play(parentTransform);
    }

    /// <summary>
    /// Also reached from the base Update when AutoDestruction is set. Each play restarts that
    /// timer, so all instances go together, counted from the last play. The base call handles the
    /// latest instance and self-destruction.
    /// </summary>
    public override void Stop(float time = 0)
    {
        foreach (var instance in earlier.Where(instance => instance.Exists()))
            DestroyAfter(instance, time);
        earlier.Clear();
        base.Stop(time);
    }
}

/// <summary>Emits for <see cref="StopTime"/>, lets the particles fade for <see cref="DeadTime"/>, then goes away.</summary>
public sealed class AutoDestruct : Component, IUpdate
{
    /// <summary>
    /// Remaining emission time; -1 means that no countdown runs.
    /// </summary>
    float stopTime = -1;
    bool isStopped;

    public bool PlayAuto { get; init; } = true;

    /// <summary>When false, the children are deactivated instead, and it can be played again.</summary>
    public bool DestroyAuto { get; init; } = true;

    /// <summary>Seconds; -1 emits until <see cref="Stop"/>.</summary>
    public float StopTime { get; set; } = -1;

    public float DeadTime { get; init; }

    /// <summary>Active only while emitting.</summary>
    public SceneObject? DestroyOnStop { get; init; }

    public float SpeedControl { get; set; } = 1;

    /// <summary>
    /// Holds the full DeadTime while emitting and counts down once emission has stopped.
    /// </summary>
    public float CurrentDeadTime { get; private set; }

    public void Play()
    {
        (stopTime, CurrentDeadTime) = (StopTime, DeadTime);
        SetChildrenActive(true);
        SetEmitting(true);
    }

    /// <summary>
    /// Restarts the countdown of the current play and also sets the length of later ones.
    /// </summary>
    public void SetStopTime(float seconds) => StopTime = stopTime = seconds;

    /// <summary>Stops emitting on the next frame.</summary>
    public void Stop() => stopTime = 0;

    /// <summary>
    /// Skips the fade. Resetting both fields keeps Update idle until the next Play when the object
    /// is not destroyed.
    /// </summary>
    public void StopInstant()
    {
        (stopTime, isStopped) = (-1, false);
        if (DestroyAuto)
            Object.Destroy();
        else
            SetChildrenActive(false);
    }

    /// <summary>
    /// With StopTime 3 and DeadTime 2 the effect is gone about 5 seconds after Play, or after 2.5
    /// at a SpeedControl of 2. Both checks can pass in one frame, so a DeadTime of 0 ends the
    /// effect in the frame in which emission stops.
    /// </summary>
    public void Update()
    {
        var step = World.Time.Delta * SpeedControl;
        if (!isStopped && stopTime > -1 && (stopTime = stopTime.MoveTowards(0, step)) == 0)
            SetEmitting(false);
        if (isStopped && (CurrentDeadTime = CurrentDeadTime.MoveTowards(0, step)) == 0)
            StopInstant();
    }

    protected override void OnAwake()
    {
        if (PlayAuto)
            Play();
    }

    void SetEmitting(bool emits)
    {
        isStopped = !emits;
        Object.GetComponentsInChildren<Particles>(includeInactive: true).ForEach(particles => particles.Emits = emits);
        // Despite its name, the object is switched off and on again, not destroyed.
        DestroyOnStop?.Active = emits;
    }

    /// <summary>
    /// Touches the children and not the object itself, so this component stays active and can be
    /// played again.
    /// </summary>
    void SetChildrenActive(bool active)
    {
        foreach (var child in Object.Children)
            child.Active = active;
    }
}

/// <summary>Debris of a destroyed structure: it tumbles, waits, dissolves and destroys itself.</summary>
public sealed class SfxDissolveController : Component
{
    public const string TemplateFolder = "Prefabs/LocationScreen/Sfx/Builder/";

    /// <summary>Their materials need the "DISSOLVE" keyword.</summary>
    public List<Renderer> Renderers { get; init; } = [];

    public List<Body> Rigidbodies { get; init; } = [];

    public float DelayTime { get; init; }

    public float DissolveTime { get; init; } = 1;

    static RandomSource Random => RandomSource.Cosmetic;

    /// <summary>Does nothing for an empty id.</summary>
    /// <param name="moveTo">A parent that outlives the destroyed structure.</param>
    public static void Create(string sfxDestroyId, Transform instantiateParent, bool explode, Transform? moveTo = null)
    {
        if (
            sfxDestroyId == ""
            || World.Current.Assets.Find<Template>(TemplateFolder + sfxDestroyId) is not { } template
        )
            return;
        // Spawned under the structure first, then moved with its world pose kept, so the debris
        // stays in place when the structure goes. A missing template has already ended the call
        // silently.
        var effect = template.Create<SfxDissolveController>(instantiateParent.Object);
        if (moveTo is not null)
            effect.Object.SetParent(moveTo.Object, keepWorldPose: true);
        effect.Play(explode);
    }

    public void Play(bool explode)
    {
        foreach (var body in Rigidbodies)
        {
            // The factor is -1 or 1, so pieces fly within 45 degrees of straight ahead or straight
            // behind, not out to the sides.
            var direction = Angles.Direction(Transform.Yaw + Random.Range(-45, 45)) * (Random.Range(0, 2) * 2 - 1);
            // An explosion adds a sideways and an upward push of varying strength; a plain
            // collapse gives a nudge of length 1 in a random direction.
            body.AddImpulse(
                explode ? direction * Random.Range(1, 5) + Vector3.UnitY * Random.Range(1, 5) : InCube().Normalized()
            );
            body.AddAngularImpulse(InCube() * (explode ? 15 : 0.1f));
        }
        StartRoutine(Dissolve());
    }

    static Vector3 InCube() => new(Random.Range(-1f, 1f), Random.Range(-1f, 1f), Random.Range(-1f, 1f));

    /// <summary>
    /// The renderers share one set of values, so a single Set per frame drives them all. With a
    /// DissolveTime of 0 the loop is skipped and the object goes right after the delay.
    /// </summary>
    IEnumerator Dissolve()
    {
        yield return Wait.Seconds(DelayTime);
        var values = new ShaderValues();
        Renderers.ForEach(renderer => renderer.Overrides = values);
        for (var time = 0f; time < DissolveTime; time += World.Time.Delta)
        {
            values.Set("_Dissolve", time / DissolveTime);
            yield return null;
        }
        Object.Destroy();
    }
}

/// <summary>A pooled arrow that bounces off a target.</summary>
public sealed class RicochetArrowFx : PoolItemController, IUpdate
{
    public const string PoolKey = "arrow_ricochet";

    const float MaxYaw = 75;

    float timeLeft;

    public required Body Rigidbody { get; init; }

    public required Collider Collider { get; init; }

    /// <summary>
    /// Undoes what Prepare switched off. The body must stop being kinematic before velocities are
    /// set, since a kinematic body is not moved by physics.
    /// </summary>
    public void Init(Vector3 position, Quaternion originRotation, float effectTime)
    {
        var random = RandomSource.Cosmetic;
        Object.Active = true;
        Transform.SetWorldPose(position, originRotation);
        (Rigidbody.IsKinematic, Rigidbody.MaxAngularSpeed, Collider.Enabled, timeLeft) = (
            false,
            1e6f,
            true,
            effectTime
        );
        var back = Vector3.Transform(-Transform.Forward, Angles.FromYaw(random.Range(-MaxYaw, MaxYaw)));
        // Blends from straight back to straight up. Halfway between the two the vector is only
        // about 0.71 long, so a factor of 4 gives a speed of about 2.8.
        Rigidbody.Velocity = Vector3.Lerp(back, Vector3.UnitY, random.Value) * random.Range(3f, 5f);
        Rigidbody.AngularVelocity = new Vector3(Spin(), Spin(), Spin());
        CallInited();

        float Spin() => float.DegreesToRadians(random.Range(1f, 3f)) * (random.Range(0, 2) * 2 - 1);
    }

    /// <summary>
    /// Time runs only while InitedController is true, so an arrow resting in the pool is not
    /// disposed again.
    /// </summary>
    public void Update()
    {
        if (InitedController && (timeLeft -= World.Time.Delta) < 0)
            Dispose();
    }

    public override void Prepare()
    {
        CallDispose();
        (Rigidbody.IsKinematic, Collider.Enabled, Object.Active) = (true, false, false);
    }
}

/// <summary>
/// Switches a puddle's animator from its start to its end trigger and destroys the object
/// DestroyTime seconds after End, so that time has to cover the closing animation.
/// </summary>
public sealed class ToxicPuddleController : Component
{
    public required Animator Animator { get; init; }

    /// <summary>Seconds from <see cref="End"/> to its destruction.</summary>
    public float DestroyTime { get; init; }

    public void StartSpread() => Animator.SetTrigger("start");

    public void End()
    {
        Animator.SetTrigger("end");
        this.After(DestroyTime, Object.Destroy);
    }
}
