using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Props;

/// <summary>The swinging bait of a meat trap. Needs a trigger collider on its object.</summary>
public sealed class HangedMeatController(Animator animator) : Component, IUpdate, ITriggerReceiver
{
    static readonly int SpeedParameter = TextHash.Of("Speed");

    float speed = 1;
    float nextSpeed = 1;

    public event Action<Collider>? OnEnter;

    public event Action<Collider>? OnExit;

    public void TriggerEntered(Collider trigger, Collider other)
    {
        animator.SetTrigger("Activate");
        OnEnter?.Invoke(other);
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        animator.SetTrigger("Deactivate");
        OnExit?.Invoke(other);
    }

    public void Update()
    {
        speed = speed.MoveTowards(nextSpeed, World.Time.Delta);
        if (speed == nextSpeed)
            nextSpeed = RandomSource.Cosmetic.Range(0.25f, 1.5f);
        animator.SetFloat(SpeedParameter, speed);
    }
}
