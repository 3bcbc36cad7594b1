using System.Numerics;
using Emberhold.Client.Scene.Effects;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Equipment;

public enum WeaponAttackAnimation
{
    Fists,
    Knife,
    OneHand,
    TwoHands,
    Pistol,
    ScoutRifle,
    AutoRifle,
    Heavy,
    Shotgun,
    Minigun,
    Bow,
    DualPistols,
    TwoHandPistols,
    Winchester,
    ShieldAndPistol,
}

/// <summary>Values of the animator's "MoveMode" parameter.</summary>
public enum WeaponMovementAnimation
{
    Free,
    OneHand,
    Rifle,
    Heavy,
    SneakFree,
    SneakRifle,
    Piss,
    Minigun,
    Bow,
    ShieldAndWeapon,
}

public enum EWeaponHanding
{
    Right,
    Left,
    Back,
    ShieldAndWeapon,
}

/// <summary>The parts of a held item's view. Tools have one too.</summary>
public class WeaponContainer : Component
{
    public WeaponGenerationView? WeaponGenerationView { get; set; }

    /// <summary>Objects whose render layer follows the holder: scene or interface.</summary>
    public List<SceneObject> ChangeLayerObjects { get; } = [];

    /// <summary>The visible model.</summary>
    public SceneObject WeaponObject { get; set; } = null!;

    /// <summary>Off-hand IK targets. Both genders share a skeleton, and therefore these.</summary>
    public Transform? LeftHand0TargetIK { get; set; }

    public Transform? LeftHand1TargetIK { get; set; }

    public WeaponAttackAnimation AttackAnimation { get; set; }

    public WeaponMovementAnimation MovementAnimation { get; set; }

    public WeaponMovementAnimation SneakAnimation { get; set; } = WeaponMovementAnimation.SneakFree;

    public EWeaponHanding WeaponHanding { get; set; }

    public bool UseTargetBloodSfx { get; set; } = true;

    public Animator? WeaponAnimator { get; set; }

    public SfxController? WeaponStartAttackSfx { get; set; }

    public SfxController? WeaponAttackSfx { get; set; }

    public SfxController? WeaponBulletShellSfx { get; set; }

    public SfxController? WeaponSpellSfx { get; set; }

    public SfxController? WeaponHitSfx { get; set; }

    public SfxController? WeaponBreakSfx { get; set; }

    public Trail? WeaponTrail { get; set; }

    public WeaponFxController? WeaponFxController { get; set; }

    /// <summary>The second weapon of a pair; it follows the left hand.</summary>
    public Transform? WeaponDualTransform { get; set; }

    public SfxController? WeaponDualAttackSfx { get; set; }

    /// <summary>Hit state that fires the left weapon of a pair.</summary>
    public int WeaponDualAttackLeftIndex { get; set; } = 1;

    public int WeaponDualAttackRightIndex { get; set; }

    /// <summary>The muzzle.</summary>
    public Transform? ShootTransform { get; set; }

    /// <summary>Pose on a weapon stand.</summary>
    public Vector3 WeaponStandOffsetPosition { get; set; }

    public Vector3 WeaponStantOffsetRotation { get; set; }

    public List<TemplatePhysicsContainer> PhysicsContainers { get; } = [];

    /// <summary>Puts the view and its physics parts back into their template pose.</summary>
    public void Prepare()
    {
        Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        if (PhysicsContainers.Count == 0)
        {
            PhysicsContainers.Add(new TemplatePhysicsContainer(WeaponObject));
            if (WeaponDualTransform is { } second)
                PhysicsContainers.Add(new TemplatePhysicsContainer(second.Object));
        }
        foreach (var part in PhysicsContainers)
            part.Prepare();
    }

    public void StartTrail()
    {
        if (WeaponTrail is { } trail)
            trail.Emits = true;
    }

    /// <param name="fade">Lets the visible ribbon run out instead of clearing it.</param>
    public void StopTrail(bool fade = false)
    {
        if (WeaponTrail is not { } trail)
            return;
        trail.Emits = false;
        if (!fade)
            trail.Clear();
    }

    public virtual void AddEffect(SceneObject effect) { }

    public virtual void RemoveDestroySFX(SceneObject effect) => effect.Destroy();
}

public enum ToolWorkAnimation
{
    Hatchet,
    Pickaxe,
    C4,
    Drill,
    Shovel,
    Guitar,
}

/// <summary>The additional parts of a held item that is used as a tool.</summary>
public sealed class ToolContainer : Component
{
    public required SceneObject ToolObject { get; set; }

    public Transform? LeftHand0TargetIK { get; set; }

    public ToolWorkAnimation WorkAnimation { get; set; }

    public SfxController? ToolWorkSfx { get; set; }

    public SfxController? ToolBreakSfx { get; set; }
}

/// <summary>A weapon's firing effect, played on every shot.</summary>
public abstract class WeaponFxController : Component
{
    public abstract void Play();

    public abstract void Stop();
}
