/*
 * Runs the life cycle shared by pooled weapon and tool views. Init calls InitCachedObject, which
 * resets the view, and then OnHeld, where subclasses switch on what belongs to a holder; displays
 * without a holder call InitCachedObject alone. Update records recent poses, from which
 * DropPhysically derives the throw. Dispose clears the state and Prepare leaves the object
 * inactive until the next Init.
 */
using System.Collections;
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Equipment;

/// <summary>The pooled view of a weapon or tool. <see cref="Dispose"/> returns it to its pool.</summary>
public class EquipmentController : PoolItemController, IUpdate
{
    const float ThrowFactor = 5;
    const float MaxThrowSpeed = 50;
    const float DropPhysicsSeconds = 3;

    (Vector3 Position, Quaternion Rotation) latestPose;
    (Vector3 Position, Quaternion Rotation) previousPose;
    (Vector3 Position, Quaternion Rotation) poseTwoFramesAgo;
    /// <summary>
    /// False from ResetPhysics until the next Update, so poses from an earlier use never feed a
    /// throw.
    /// </summary>
    bool hasPoseHistory;

    public WeaponContainer WeaponContainer { get; set; } = null!;

    /// <summary>Null for a view that is only a weapon.</summary>
    public ToolContainer? ToolContainer { get; set; }

    public IInventoryStack? Stack { get; private set; }

    /// <summary>The holder; null in previews and on the ground.</summary>
    public CharacterController? CharacterController { get; private set; }

    /// <summary>
    /// True from InitCachedObject until Dispose; Update does nothing outside that span.
    /// </summary>
    public bool Inited { get; private set; }

    protected GameManager Manager { get; private set; } = null!;

    protected bool IsUi { get; private set; }

    /// <summary>Readies the view for a holder.</summary>
    public void Init(
        GameManager manager,
        IInventoryStack? stack,
        CharacterController? characterController,
        CharacterContainer characterContainer,
        bool isUi
    )
    {
        // Comes before OnHeld because its hook switches fire or laser off, which OnHeld then
        // switches on. Stack is also set before OnHeld, since the bow reads it there.
        InitCachedObject(manager);
        (Stack, CharacterController, IsUi) = (stack, characterController, isUi);
        OnHeld(characterContainer);
    }

    /// <summary>Readies the view for display without a holder.</summary>
    public void InitCachedObject(GameManager manager)
    {
        Manager = manager;
        Inited = true;
        Object.Active = true;
        ResetPhysics();
        WeaponContainer.Prepare();
        foreach (var part in WeaponContainer.ChangeLayerObjects)
            part.Active = true;
        WeaponContainer.StopTrail();
        OnInitCachedObject();
    }

    /// <summary>Poses loose parts for display without a holder.</summary>
    public virtual void SetDecorationView() { }

    /// <summary>Throws the item out of the hand with the momentum of the last two frames.</summary>
    public void DropPhysically()
    {
        // Without history the start is the current pose, so the item simply falls.
        var from = hasPoseHistory ? poseTwoFramesAgo : (Transform.Position, Transform.Rotation);
        // Multiplies the distance moved by 5 and limits the length to 50 while keeping the
        // direction: a move of 0.4 gives 2, and one of 12 gives 50 instead of 60.
        var velocity = Vector3.Zero.MoveTowards((Transform.Position - from.Position) * ThrowFactor, MaxThrowSpeed);
        var spin = Angles.FromRotation(Transform.Rotation * Quaternion.Inverse(from.Rotation));
        var extent =
            (WeaponContainer.WeaponTrail?.Transform ?? WeaponContainer.WeaponAttackSfx?.Transform)?.LocalPosition
            ?? default;
        // Leaves the hand before the parts become dynamic, so that the holder's movement no longer
        // carries them.
        Object.MoveTo(World.Scene, keepWorldPose: true);
        WeaponContainer.StopTrail(fade: true);
        foreach (var part in WeaponContainer.PhysicsContainers)
            part.MakeDynamic(extent, velocity, spin);
        StartRoutine(SwitchOffPhysics());
    }

    public void Update()
    {
        if (!Inited)
            return;
        // The first frame fills all three poses alike. After frames A, B, C and D they hold D, C
        // and B, so a throw spans two frames.
        var pose = (Transform.Position, Transform.Rotation);
        (poseTwoFramesAgo, previousPose) = hasPoseHistory ? (previousPose, latestPose) : (pose, pose);
        latestPose = pose;
        hasPoseHistory = true;
        OnUpdate();
    }

    public override void Dispose()
    {
        // Skipped for a view that is not in use or whose object was already destroyed, for
        // instance along with its scene.
        if (Inited && this.Exists())
        {
            WeaponContainer.WeaponFxController?.Stop();
            ResetPhysics();
        }
        Inited = false;
        (Stack, CharacterController) = (null, null);
        base.Dispose();
    }

    public override void Prepare()
    {
        WeaponContainer.WeaponObject.Active = true;
        Object.Active = false;
    }

    protected virtual void OnHeld(CharacterContainer holder) { }

    protected virtual void OnInitCachedObject() { }

    protected virtual void OnUpdate() { }

    void ResetPhysics()
    {
        // Stops a pending SwitchOffPhysics, which would otherwise interrupt a new drop after the
        // view is reused.
        StopRoutines();
        hasPoseHistory = false;
        MakeStatic();
    }

    void MakeStatic()
    {
        foreach (var part in WeaponContainer.PhysicsContainers)
            part.MakeStatic();
    }

    /// <summary>
    /// Ends the simulation but leaves the item lying where it came to rest; returning it to the
    /// pool takes a separate Dispose.
    /// </summary>
    IEnumerator SwitchOffPhysics()
    {
        yield return Wait.Seconds(DropPhysicsSeconds);
        MakeStatic();
    }
}
