using System.Numerics;
using Emberhold.Platform.Physics;

namespace Emberhold.Client.Scene.Actors.Death;

public enum RagdollPhase
{
    Inactive,
    Active,
    Settling,
    Frozen,
}

/// <summary>Lets a ragdoll fall freely, then damps it, then freezes it so that corpses cost no physics time.</summary>
public sealed class RagdollPhaseController(IReadOnlyList<Body> bones, float activeTime, float settleTime)
{
    const float SettlingDamping = 5;

    float timer;

    public event Action? OnSettleStarted;

    public event Action? OnFrozen;

    public RagdollPhase Phase { get; private set; }

    public void Activate()
    {
        Phase = RagdollPhase.Active;
        timer = activeTime + settleTime;
        SetSimulated(true);
        foreach (var bone in bones)
            (bone.Damping, bone.AngularDamping) = (0, 0.05f);
    }

    public void Deactivate()
    {
        Phase = RagdollPhase.Inactive;
        SetSimulated(false);
    }

    /// <summary>Advances by at most one phase.</summary>
    public void Update(float deltaTime)
    {
        timer -= deltaTime;
        if (Phase == RagdollPhase.Active && timer <= settleTime)
        {
            Phase = RagdollPhase.Settling;
            foreach (var bone in bones)
            {
                bone.Velocity = bone.AngularVelocity = Vector3.Zero;
                bone.Damping = bone.AngularDamping = SettlingDamping;
            }
            OnSettleStarted?.Invoke();
        }
        else if (Phase == RagdollPhase.Settling && timer <= 0)
            Freeze();
    }

    public void Freeze()
    {
        Phase = RagdollPhase.Frozen;
        SetSimulated(false);
        OnFrozen?.Invoke();
    }

    void SetSimulated(bool simulated)
    {
        foreach (var bone in bones)
        {
            // Colliders are off on the living: animated bones would update the broad phase every frame.
            bone.GetComponent<Collider>()?.Enabled = simulated;
            bone.IsKinematic = !simulated;
        }
    }
}
