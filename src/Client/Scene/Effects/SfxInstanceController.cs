using System.Numerics;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Effects;

/// <summary>Spawns an effect template on first use and replays that instance until it is stopped.</summary>
public class SfxInstanceController : Component, IUpdate
{
    public const string TemplateFolder = "Prefabs/LocationScreen/Sfx/";

    float destructionTimer;
    bool selfDestruction;

    /// <summary>Template path relative to <see cref="TemplateFolder"/>.</summary>
    public string TemplateId { get; set; } = "";

    /// <summary>Default parent of the instance; null means this object.</summary>
    public Transform? AttachTransform { get; set; }

    /// <summary>Stops by itself <see cref="DestructionDelay"/> seconds after the last play.</summary>
    public bool AutoDestruction { get; set; }

    public float DestructionDelay { get; set; }

    public bool IsPlaying => Instance.Exists();

    /// <summary>The instance's root emitter, or null.</summary>
    public Particles? Particles => Instance.Exists() ? Instance.GetComponent<Particles>() : null;

    protected SceneObject? Instance { get; set; }

    public virtual void Play(Transform? parentTransform = null)
    {
        if (!Instance.Exists())
            Instance = World
                .Assets.FindOrPlaceholder<Template>(TemplateFolder + TemplateId)
                .Create((parentTransform ?? AttachTransform ?? Transform).Object);
        Particles?.Play();
        destructionTimer = DestructionDelay;
    }

    /// <summary>Plays at the target, facing away from the source.</summary>
    public void Play(Vector3 targetPosition, Vector3 sourcePosition)
    {
        var direction = targetPosition - sourcePosition;
        Play(
            targetPosition,
            direction.LengthSquared() > 1e-10f ? Angles.LookRotation(direction) : Quaternion.Identity,
            null
        );
    }

    public void Play(Vector3 targetPosition, Quaternion targetRotation, Transform? parentTransform)
    {
        Play(parentTransform);
        Instance!.Transform.SetWorldPose(targetPosition, targetRotation);
    }

    /// <summary>Makes <see cref="Stop"/> destroy this component's object too.</summary>
    public void SetSelfDestruction(bool value) => selfDestruction = value;

    /// <summary>Destroys the instance after the given number of seconds.</summary>
    public virtual void Stop(float time = 0)
    {
        if (Instance.Exists())
            DestroyAfter(Instance, time);
        Instance = null;
        if (selfDestruction)
            DestroyAfter(Object, time);
    }

    public void SetFxDuration(float duration)
    {
        if (Particles is not { } particles)
            return;
        particles.Duration = duration;
        particles.Play();
    }

    public void Update()
    {
        if (!AutoDestruction || Instance is null)
            return;
        if (destructionTimer <= 0)
            Stop();
        else
            destructionTimer -= World.Time.Delta;
    }

    protected static void DestroyAfter(SceneObject target, float seconds)
    {
        if (seconds <= 0)
            target.Destroy();
        else
            target.AddComponent<Sequence>().Append(new Tween(seconds, static _ => { })).Call(target.Destroy).Play();
    }
}
