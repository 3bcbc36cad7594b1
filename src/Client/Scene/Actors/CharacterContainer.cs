using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Targets;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors;

/// <summary>The parts of a character's view template.</summary>
public class CharacterContainer : Component
{
    /// <summary>The body root that is moved and rotated.</summary>
    public Transform Transfrom => Transform;

    /// <summary>The corpse's centre; it follows the ragdoll.</summary>
    public Transform DeathTransfrom { get; set; } = null!;

    /// <summary>The point at which hits and projectiles aim.</summary>
    public Transform HitTransfrom { get; set; } = null!;

    /// <summary>Anchor above the head for the name label and markers.</summary>
    public Transform NameTransform { get; set; } = null!;

    public CustomText? TextName { get; set; }

    public SkinnedRenderer MeshRenderer { get; set; } = null!;

    public List<Renderer> Renderers { get; } = [];

    public Animator Animator { get; set; } = null!;

    public CharacterAnimatorController AnimatorController { get; set; } = null!;

    public AnimatorMachine? CommonAnimatorController { get; set; }

    public AnimatorMachine? BikeAnimatorController { get; set; }

    /// <summary>Null for characters that cannot move.</summary>
    public CharacterMover? CharacterMove { get; set; }

    /// <summary>Distance from the centre of an animal to its muzzle, which it keeps out of its target's body. 0 for people.</summary>
    public float MuzzleDistance { get; set; }

    public UseMarckController UseMarckController { get; set; } = null!;

    public EnemyMarckController EnemyMarckController { get; set; } = null!;

    public DoorTriggerController? DoorTriggerController { get; set; }

    /// <summary>Its bounds are the model's bounds.</summary>
    public Collider UseCollider => UseMarckController.Container.ColliderUse;

    /// <summary>Pushes loose decor while the character lives.</summary>
    public Collider? DecorPhysicsCollider { get; set; }

    public List<PhysicalCollisionController> PhysicalCollisionControllers { get; } = [];

    /// <summary>The dark patch on the ground under the body.</summary>
    public Transform? ContactShadow { get; set; }

    public SceneObject? MiniMapIconLive { get; set; }

    public SceneObject? MiniMapIconLoot { get; set; }

    public SceneObject? MiniMapIconTombstone { get; set; }

    /// <summary>The building plan held in build mode.</summary>
    public SceneObject? BlueprintObject { get; set; }

    public Animator? BlueprintAnimator { get; set; }

    /// <summary>Seconds the plan takes to roll up.</summary>
    public float BlueprintDisableTime { get; set; } = 1;

    public bool CombineBodyMesh { get; set; } = true;

    public bool CombineBodyTexture { get; set; } = true;

    public SfxInstanceController? BloodSfx { get; set; }

    public SfxInstanceController? AttackSplashSfx { get; set; }

    public SfxInstanceController? DeathSplashSfx { get; set; }

    public SfxInstanceController? UrineSfx { get; set; }

    public CommandBufferPixelate? UrinePixelate { get; set; }

    public SfxInstanceController? StinkSfx { get; set; }

    public SfxInstanceController? BreathSfx { get; set; }

    /// <summary>Effects that the model's animation requests address by index.</summary>
    public List<SfxInstanceController> FxPlaces { get; } = [];
}
