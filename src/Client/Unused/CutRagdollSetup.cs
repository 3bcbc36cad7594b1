/*
 * Tries out a character's death physics from the keyboard, frame by frame. Start fetches the
 * animator controller that the later calls rely on; each Update then reads the keys and rebuilds
 * the force lines. Both tuning lists reach the ragdoll by position, not by key, so their order
 * matters.
 */
using System.Numerics;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Actors.Death;
using Emberhold.Client.Scene.Behaviours;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

public sealed class RagdollForce(string key)
{
    public string Key => key;

    public Vector3 Force { get; set; }
}

public sealed class CutLimb(string key)
{
    public string Key => key;

    public bool Cut { get; set; }
}

/// <summary>Developer tool for tuning a death: Tab toggles the ragdoll, and Space severs a boss's hands.</summary>
public sealed class CutRagdollSetup : Component, IStart, IUpdate
{
    static readonly Color GizmoColor = new(1, 0, 1);

    CharacterAnimatorController animator = null!;
    DebugDraw? gizmos;
    bool isRagdoll;

    /// <summary>Draws each bone's force while the character stands.</summary>
    public bool ShowGizmos { get; set; } = true;

    public float GizmosLength { get; set; } = 0.25f;

    /// <summary>In the order of <see cref="CharacterRagdoll.Bones"/>.</summary>
    public IReadOnlyList<RagdollForce> RagdollForces { get; } =
    [
        new("pelvis"),
        new("spine"),
        new("head"),
        new("left_upper_arm"),
        new("left_forearm"),
        new("right_upper_arm"),
        new("right_forearm"),
        new("left_hips"),
        new("left_knee"),
        new("right_hips"),
        new("right_knee"),
    ];

    /// <summary>
    /// Sent to the ragdoll as bare flags in this order, so moving an entry changes the index at
    /// which its flag arrives.
    /// </summary>
    public IReadOnlyList<CutLimb> CutLimbs { get; } =
    [new("head"), new("left_arm"), new("right_arm"), new("left_leg"), new("right_leg"), new("chest")];

    public void Start()
    {
        animator = GetComponent<CharacterContainer>()!.AnimatorController;
        animator.Init(manager: null);
    }

    public void Update()
    {
        if (World.Input.Pressed.Contains(Key.Tab))
            ToggleRagdoll();
        if (World.Input.Pressed.Contains(Key.Space))
            GetComponent<CharacterAnimatorControllerWitch>()?.CutHands([new(0, 3, 0)], [new(0, 3, 0)], Vector3.Zero);
        // Must run before DrawGizmos, which overwrites the only reference to the previous frame's
        // lines.
        ClearGizmos();
        if (ShowGizmos && !isRagdoll)
            DrawGizmos();
    }

    protected override void OnDisabled() => ClearGizmos();

    /// <summary>
    /// Copies the forces and cuts into new lists on each start, so edits made while the ragdoll
    /// runs wait for the next start.
    /// </summary>
    void ToggleRagdoll()
    {
        isRagdoll = !isRagdoll;
        if (isRagdoll)
            animator.Ragdoll.Start(
                [.. RagdollForces.Select(static bone => bone.Force)],
                [.. CutLimbs.Select(static limb => limb.Cut)]
            );
        else
            animator.Ragdoll.Stop();
    }

    void DrawGizmos()
    {
        gizmos = new DebugDraw("ragdoll forces", width: 0.015f);
        foreach (var (bone, force) in animator.Ragdoll.Bones.Zip(RagdollForces))
        {
            var center = bone.GetComponent<Collider>()!.Bounds.Center;
            var end = center + Transform.DirectionToWorld(force.Force) * GizmosLength;
            gizmos.Line(GizmoColor, center, end);
            gizmos.WireSphere(GizmoColor, end, 0.01f);
        }
    }

    void ClearGizmos()
    {
        // The root may already be gone, hence the existence check; the null below makes a repeated
        // call do nothing.
        if (gizmos is not null && gizmos.Root.Exists())
            gizmos.Root.Destroy();
        gizmos = null;
    }
}
