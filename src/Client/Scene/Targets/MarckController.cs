using Emberhold.Client.Common;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Targets;

public sealed class TargetCheckerContainer : Component
{
    /// <summary>The trigger that detects targets around the character.</summary>
    public required CapsuleCollider Collider { get; set; }

    /// <summary>The collider by which other characters detect this one.</summary>
    public Collider ColliderUse { get; set; } = null!;
}

/// <summary>A character's sensor: forwards the events of its trigger to a target finder.</summary>
public class MarckController : ControllerBase, ITriggerReceiver
{
    public event Action<Collider>? TriggerEnter;

    public event Action<Collider>? TriggerExit;

    public TargetCheckerContainer Container { get; set; } = null!;

    public bool Inited => InitedController;

    public void Init() => CallInited();

    protected override void OnDispose()
    {
        CallDispose();
        TriggerEnter = TriggerExit = null;
    }

    void ITriggerReceiver.TriggerEntered(Collider trigger, Collider other)
    {
        if (Inited && trigger == Container.Collider)
            TriggerEnter?.Invoke(other);
    }

    void ITriggerReceiver.TriggerExited(Collider trigger, Collider other)
    {
        if (Inited && trigger == Container.Collider)
            TriggerExit?.Invoke(other);
    }
}
