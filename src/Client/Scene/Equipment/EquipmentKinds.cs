/*
 * Adds to EquipmentController what is special about single kinds of equipment. Most controllers
 * switch their extras on in OnHeld and off again in OnInitCachedObject, Prepare or Dispose, so a
 * reused view starts neutral. Torch, bow and thrown weapon cast WeaponContainer to their own
 * container type and fail with any other. TankHeartController stands apart: it is a pooled prop
 * with two pieces and no holder logic.
 */
using System.Numerics;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Locations;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Equipment;

public sealed class TorchWeaponContainer : WeaponContainer
{
    public List<SceneObject> FireEffects { get; } = [];

    /// <summary>
    /// Only stores the effect; whether it burns is decided at the next SetFire.
    /// </summary>
    public override void AddEffect(SceneObject effect) => FireEffects.Add(effect);

    /// <summary>
    /// Taken off the list first, so that SetFire no longer handles an effect that is being removed.
    /// </summary>
    public override void RemoveDestroySFX(SceneObject effect)
    {
        FireEffects.Remove(effect);
        base.RemoveDestroySFX(effect);
    }
}

/// <summary>A torch burns only while a character holds it.</summary>
public sealed class TorchEquipmentController : EquipmentController
{
    /// <summary>The head, which glows while lit.</summary>
    public Renderer? TorchRenderer { get; set; }

    protected override void OnHeld(CharacterContainer holder) => SetFire(true);

    /// <summary>
    /// Puts the fire out before the base class returns the view to the pool.
    /// </summary>
    public override void Dispose()
    {
        SetFire(false);
        base.Dispose();
    }

    protected override void OnInitCachedObject() => SetFire(false);

    /// <summary>
    /// Effects and renderer may already be destroyed when Dispose runs, hence the checks. Existing
    /// shader overrides are kept and only the glow value is changed.
    /// </summary>
    void SetFire(bool lit)
    {
        foreach (var effect in ((TorchWeaponContainer)WeaponContainer).FireEffects)
            if (effect.Exists())
                effect.Active = lit;
        if (TorchRenderer.Exists())
            (TorchRenderer.Overrides ??= new ShaderValues()).Set("_EmitValue", lit ? 1 : 0);
    }
}

public sealed class BowContainer : WeaponContainer
{
    public Transform QuiverTransform { get; set; } = null!;

    /// <summary>The arrows that disappear first as the bow wears out.</summary>
    public SceneObject MaxArrows { get; set; } = null!;

    public SceneObject HalfArrows { get; set; } = null!;

    /// <summary>Quiver pose when the bow is displayed without a holder.</summary>
    public Vector3 QuiverOffset { get; set; }

    public Vector3 QuiverRotation { get; set; }
}

/// <summary>Keeps the quiver on the holder's back and empties it as the bow wears out.</summary>
public sealed class BowEquipmentController : EquipmentController, ILateUpdate
{
    /// <summary>
    /// Null without a holder, which lets the pose from SetDecorationView stand.
    /// </summary>
    Transform? back;

    BowContainer Bow => (BowContainer)WeaponContainer;

    /// <summary>
    /// Shows all arrows again, since the handler only hides them. It is called once by hand because
    /// the event reports just later changes. A stack without durability keeps the full quiver.
    /// </summary>
    protected override void OnHeld(CharacterContainer holder)
    {
        back = holder.AnimatorController.BackTransform;
        Bow.MaxArrows.Active = Bow.HalfArrows.Active = true;
        if (Stack is not IDurabilityInventoryStack bow)
            return;
        bow.DurabilityChanged += OnDurabilityChanged;
        OnDurabilityChanged(bow, bow.Durability, bow.Durability);
    }

    public override void SetDecorationView() =>
        Bow.QuiverTransform.SetLocalPose(Bow.QuiverOffset, Angles.ToRotation(Bow.QuiverRotation));

    /// <summary>
    /// Runs after the regular updates, so the quiver takes the back's pose of this frame and does
    /// not trail behind.
    /// </summary>
    public void LateUpdate()
    {
        if (back is not null)
            Bow.QuiverTransform.SetWorldPose(back.Position, back.Rotation);
    }

    /// <summary>
    /// Must unsubscribe before the base call, which sets Stack to null; otherwise the stack would
    /// keep calling a pooled view.
    /// </summary>
    public override void Dispose()
    {
        if (Stack is IDurabilityInventoryStack bow)
            bow.DurabilityChanged -= OnDurabilityChanged;
        back = null;
        base.Dispose();
    }

    /// <summary>
    /// With a maximum of 100, the first arrows vanish at 66 and the others at 33. A rise in
    /// durability brings none back until the view is next held.
    /// </summary>
    void OnDurabilityChanged(IDurabilityInventoryStack stack, int oldDurability, int durability)
    {
        if (durability <= 2 * stack.GetMaximumDurability() / 3)
            Bow.MaxArrows.Active = false;
        if (durability <= stack.GetMaximumDurability() / 3)
            Bow.HalfArrows.Active = false;
    }
}

/// <summary>A powered tool that runs for as long as it is held.</summary>
public sealed class DrillEquipmentController : EquipmentController
{
    /// <summary>
    /// Needs a ToolContainer. The tool is activated before its effect, because an effect beneath an
    /// inactive object could not start its routine.
    /// </summary>
    protected override void OnHeld(CharacterContainer holder)
    {
        SetRunning(true);
        ToolContainer!.ToolWorkSfx?.Activate();
    }

    /// <summary>
    /// A display without a holder never calls OnHeld, so the drill stays stopped there as this
    /// leaves it.
    /// </summary>
    public override void Prepare()
    {
        base.Prepare();
        SetRunning(false);
        ToolContainer!.ToolWorkSfx?.StopParticles();
    }

    void SetRunning(bool running)
    {
        ToolContainer!.ToolObject.Active = running;
        if (WeaponContainer.WeaponAnimator is { } animator)
            animator.Enabled = running;
    }
}

/// <summary>A weapon whose sight line shows while it is held.</summary>
public sealed class SightedWeaponEquipmentController : EquipmentController
{
    public SceneObject LaserLine { get; set; } = null!;

    protected override void OnHeld(CharacterContainer holder) => TurnOnLaser();

    public void TurnOnLaser() => LaserLine.Active = true;

    public void TurnOffLaser() => LaserLine.Active = false;

    public override void Prepare()
    {
        base.Prepare();
        TurnOffLaser();
    }

    /// <summary>
    /// Covers displays without a holder; when the weapon is held, OnHeld follows and turns the line
    /// on.
    /// </summary>
    protected override void OnInitCachedObject() => TurnOffLaser();
}

public sealed class ThrowEquipmentContainer : WeaponContainer
{
    public FollowObject FollowObject { get; set; } = null!;
}

/// <summary>A weapon that can fly on its own and stick in what it hits.</summary>
public sealed class ThrowEquipmentController : EquipmentController
{
    const float StuckSeconds = 3;

    /// <summary>
    /// The weapon's own look while another is shown, otherwise null.
    /// </summary>
    WeaponGenerationData? pooledLook;

    FollowObject Follow => ((ThrowEquipmentContainer)WeaponContainer).FollowObject;

    /// <summary>Shows another weapon until it returns to its pool.</summary>
    public void Show(IInventoryStack weapon)
    {
        // Only the first call saves the look: if A shows B and then C, Prepare still restores A.
        pooledLook ??= WeaponContainer.WeaponGenerationView!.Data;
        Generate(new(weapon));
    }

    public override void Prepare()
    {
        base.Prepare();
        if (pooledLook is { } look)
            Generate(look);
        pooledLook = null;
    }

    /// <summary>Follows a bone in its current pose for a while, then returns to the pool.</summary>
    public void StickIn(Transform bone)
    {
        Follow.Target = bone;
        // Both offsets are taken from the current pose, so the weapon does not jump when following
        // starts. The bone's rotation times the rotation offset gives back the weapon's present
        // rotation.
        Follow.Offset = Transform.DirectionToLocal(Transform.Position - bone.Position);
        Follow.SetRotationOffset(Quaternion.Inverse(bone.Rotation) * Transform.Rotation);
        Follow.Enabled = true;
        this.After(StuckSeconds, Dispose);
    }

    /// <summary>
    /// Drops the bone of an earlier StickIn, which a reused weapon would otherwise keep following.
    /// </summary>
    protected override void OnInitCachedObject()
    {
        Follow.ResetFollow();
        Follow.Enabled = false;
    }

    void Generate(WeaponGenerationData data) =>
        WeaponGenerationController.GenerateWeapon([(WeaponContainer.WeaponGenerationView!, true)], data);
}

public sealed class TankHeartContainer : Component
{
    public required Transform HearTransform { get; set; }

    public required Transform StickTransform { get; set; }

    public SfxInstanceController? BleedingFx { get; set; }
}

/// <summary>A two-piece prop, one piece per hand, shown while a character plants an item.</summary>
public sealed class TankHeartController : PoolItemController
{
    public TankHeartContainer Container { get; set; } = null!;

    /// <summary>
    /// Only shows the prop; attaching the pieces to the hands is left to the caller.
    /// </summary>
    public void Init() => Object.Active = true;

    public void PlayBleedingFx() => Container.BleedingFx?.Play();

    /// <summary>
    /// Takes both pieces back under this object, as they would otherwise stay visible in the
    /// character's hands or be destroyed with it.
    /// </summary>
    public override void Prepare()
    {
        Container.HearTransform.Object.SetParent(Object);
        Container.StickTransform.Object.SetParent(Object);
        Object.Active = false;
    }
}
