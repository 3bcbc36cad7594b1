using Emberhold.Client.Scene.Locations.Objects;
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

    public Collider Trigger => GetComponent<Collider>()!;

    public void TriggerEntered(Collider trigger, Collider other)
    {
        // The characters' sensors overlap the trigger from far away.
        if (SceneObjectController.CharacterOf(other) is null)
            return;
        animator.ResetTrigger(TextHash.Of("Deactivate"));
        animator.SetTrigger("Activate");
        OnEnter?.Invoke(other);
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        if (SceneObjectController.CharacterOf(other) is null)
            return;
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
