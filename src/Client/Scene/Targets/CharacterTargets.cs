using Emberhold.Client.Scene.Actors;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Targets;

/// <summary>A character's marker: a target for the player's finders and, on the player, the sensor of one.</summary>
public abstract class CharacterMarckController : MarckController, ITargetController
{
    public event Action<ITargetController>? OnDestroyObject;

    public CharacterController Controller { get; private set; } = null!;

    public CharacterModel CharacterModel => Controller.Model;

    public ILocationObject? LocationObject => Controller?.Model;

    public bool IsInitialized => Inited;

    public Collider Collider => Container.ColliderUse;

    public virtual float Radius => Controller.CharacterContainer.CharacterMove?.Radius ?? Collider.Bounds.Extents.X;

    public abstract bool CheckUse { get; }

    public abstract string ControllerTag { get; }

    Transform ITargetController.Transform => Controller.GetUseTransform();

    protected BattleContext Context => Controller.BattleController.BattleContext;

    public void Init(CharacterController controller)
    {
        Controller = controller;
        // Only the player's finders run, so other characters need no sensor.
        Container.Collider.Enabled = controller.IsPlayer;
        Init();
    }

    public override void Dispose()
    {
        base.Dispose();
        OnDestroyObject?.Invoke(this);
    }
}

/// <summary>Makes a character something to talk to or loot.</summary>
public sealed class UseMarckController : CharacterMarckController, IUseTargetController
{
    const float MinRadius = 0.7f;

    public override bool CheckUse =>
        !Controller.IsPlayer && CharacterModel.CheckToSelect(Context, Context.Player.Character);

    public override float Radius => Math.Max(base.Radius, MinRadius);

    public override string ControllerTag =>
        Controller.IsDead ? Controller.AvatarView.DeathControllerTag : Controller.AvatarView.UseControllerTag;
}

/// <summary>Makes a character something to attack.</summary>
public sealed class EnemyMarckController : CharacterMarckController, IEnemyTargetController
{
    public override bool CheckUse =>
        !Controller.IsPlayer
        && !Controller.IsDead
        && CheckAttitude()
        && CharacterModel.CheckToAttack(Context, Context.Player.Character);

    public override string ControllerTag => Controller.AvatarView.AttackControllerTag;

    /// <summary>Auto mode leaves neutral characters alone.</summary>
    bool CheckAttitude() =>
        Context.Player.Character.States[StateIds.Auto].Activated
            ? CharacterModel.Attitude == Attitude.Aggressive
            : CharacterModel.Attitude != Attitude.Friendly;
}

/// <summary>Identifies the character behind a collider that enters a scene trigger.</summary>
public sealed class DoorTriggerController : Component
{
    /// <summary>Null until the character's view is initialised.</summary>
    public CharacterController? CharacterController { get; private set; }

    public CharacterModel? CharacterModel => CharacterController?.Model;

    public string ControllerTag => CharacterController?.AvatarView.UseControllerTag ?? "";

    public void Init(CharacterController controller) => CharacterController = controller;
}
