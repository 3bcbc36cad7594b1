using System.Collections;
using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Effects;

/// <summary>A particle effect that is part of a weapon or tool view and is replayed in place.</summary>
public class SfxController : Component
{
    Vector3 defaultPosition;
    Quaternion defaultRotation = Quaternion.Identity;

    public Particles Particles { get; set; } = null!;

    /// <summary>Seconds that <see cref="Destruct"/> leaves for live particles to fade.</summary>
    public float DestructDelayTime { get; set; } = 2;

    /// <summary>Plays at the default pose, or at the target facing away from the source.</summary>
    public void Activate(bool setTarget = false, Vector3 targetPosition = default, Vector3 sourcePosition = default)
    {
        if (setTarget)
            Activate(targetPosition, Angles.FromYaw(Angles.YawOf(targetPosition - sourcePosition)));
        else if (Object.ActiveInHierarchy)
            StartRoutine(PlayAfterAnimation(null, default));
    }

    public void Activate(Vector3 position, Quaternion rotation)
    {
        if (Object.ActiveInHierarchy)
            StartRoutine(PlayAfterAnimation(position, rotation));
    }

    public void Destruct()
    {
        if (Object.ActiveInHierarchy)
            StartRoutine(DestroyAfterDelay());
    }

    public virtual void StartParticles() => Particles.Play();

    public virtual void StopParticles() => Particles.Stop();

    protected override void OnAwake() =>
        (defaultPosition, defaultRotation) = (Transform.LocalPosition, Transform.LocalRotation);

    protected override void OnEnabled() => StopParticles();

    IEnumerator PlayAfterAnimation(Vector3? position, Quaternion rotation)
    {
        yield return Wait.EndOfFrame;
        if (position is { } target)
            Transform.SetWorldPose(target, rotation);
        else
            Transform.SetLocalPose(defaultPosition, defaultRotation);
        StartParticles();
    }

    IEnumerator DestroyAfterDelay()
    {
        StopParticles();
        yield return Wait.Seconds(DestructDelayTime);
        Object.Destroy();
    }
}
