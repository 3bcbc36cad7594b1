using System.Numerics;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Effects;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors.Death;

/// <summary>A character's ragdoll bones and severable limbs.</summary>
public sealed class CharacterRagdoll
{
    /// <summary>The number of leading bones that receive death impulses.</summary>
    public const int ControlledRagdollCount = 11;

    const float FallSeconds = 2;
    const float SettleSeconds = 2;

    readonly CharacterAnimatorController owner;
    readonly RagdollPhaseController phases;

    public CharacterRagdoll(CharacterAnimatorController owner)
    {
        this.owner = owner;
        phases = new RagdollPhaseController(Bones, FallSeconds, SettleSeconds);
        phases.OnFrozen += OnFrozen;
    }

    public event Action? OnRagdollFreezed;

    /// <summary>In the order of the forces in the death animation records.</summary>
    public List<Body> Bones { get; } = [];

    public List<CharacterRagdollLimb> Limbs { get; } = [];

    /// <summary>Parent of severed limbs, hidden when the corpse freezes; null means the character itself.</summary>
    public SceneObject? CutLimbsContainer { get; set; }

    public RagdollPhase Phase => phases.Phase;

    public void Init()
    {
        foreach (var limb in Limbs)
            limb.Init(CutLimbsContainer ?? owner.Object);
        phases.Deactivate();
    }

    /// <param name="forces">Model-space impulse per bone; missing entries are zero.</param>
    public void Start(IReadOnlyList<Vector3> forces, IReadOnlyList<bool> cutLimbs)
    {
        CutLimbsContainer?.Active = true;
        owner.Animator.Enabled = false;
        phases.Activate();
        foreach (var (bone, force) in Bones.Take(ControlledRagdollCount).Zip(forces))
            bone.Velocity = owner.Transform.DirectionToWorld(force) * bone.Mass;
        for (var i = 0; i < Limbs.Count; i++)
            Limbs[i].CutLimb(cutLimbs.ElementAtOrDefault(i));
    }

    /// <summary>Ends in the current pose without a fall. Does nothing without bones.</summary>
    public void Freeze()
    {
        if (Bones.Count == 0)
            return;
        owner.Animator.Enabled = false;
        phases.Freeze();
    }

    /// <summary>Hands the bones back to the animator.</summary>
    public void Stop()
    {
        phases.Deactivate();
        foreach (var limb in Limbs)
            limb.CutLimb(false);
        owner.Animator.Enabled = true;
    }

    public void Update(float deltaTime) => phases.Update(deltaTime);

    /// <summary>Removes all physics from a frozen corpse.</summary>
    public void StripRagdollPhysics()
    {
        foreach (var limb in Limbs)
            limb.Strip();
        foreach (var bone in Bones)
        {
            bone.GetComponent<Joint>()?.Destroy();
            bone.GetComponent<Collider>()?.Destroy();
            bone.Destroy();
        }
        Limbs.Clear();
        Bones.Clear();
    }

    void OnFrozen()
    {
        CutLimbsContainer?.Active = false;
        OnRagdollFreezed?.Invoke();
    }
}

/// <summary>A limb that a death animation can sever.</summary>
public sealed class CharacterRagdollLimb(Joint mainLimbJoint, Body piece, Collider pieceCollider)
{
    SceneObject container = null!;
    SceneObject parent = null!;
    Body? connectedBody;
    (Vector3 Position, Quaternion Rotation, Vector3 Scale) pose;

    public List<SfxController> LimbBloodSfx { get; } = [];

    public void Init(SceneObject cutLimbsContainer)
    {
        (container, parent, connectedBody) = (cutLimbsContainer, piece.Object.Parent!, mainLimbJoint.Connected);
        pose = (piece.Transform.LocalPosition, piece.Transform.LocalRotation, piece.Transform.LocalScale);
        CutLimb(false);
        StopBlood();
    }

    public void CutLimb(bool cut)
    {
        mainLimbJoint.Connected = cut ? piece : connectedBody;
        piece.Object.SetParent(cut ? container : parent, keepWorldPose: cut);
        if (!cut)
            (piece.Transform.LocalPosition, piece.Transform.LocalRotation, piece.Transform.LocalScale) = pose;
        pieceCollider.Enabled = cut;
        piece.IsKinematic = !cut;
        if (cut)
            LimbBloodSfx.ForEach(static blood => blood.StartParticles());
    }

    public void Strip()
    {
        StopBlood();
        mainLimbJoint.Destroy();
        pieceCollider.Destroy();
        piece.Destroy();
    }

    void StopBlood() => LimbBloodSfx.ForEach(static blood => blood.StopParticles());
}
