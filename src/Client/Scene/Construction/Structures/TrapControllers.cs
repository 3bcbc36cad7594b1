using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Targets;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction.Structures;

/// <summary>Stakes. They can be smashed during a siege, and cleared away once broken.</summary>
public sealed class TrapStructureController : UsableStructureController, IUpdate
{
    public required TrapDamageController TrapDamageController { get; init; }

    /// <summary>Makes paths avoid the stakes, except while a horde attacks.</summary>
    public required NavigationObstacle Obstacle { get; init; }

    public override bool CheckUse => IsSiege != IsBroken;

    public override string ControllerTag => !IsSiege && IsBroken ? "disassemble_building" : "furniture";

    public void Update()
    {
        if (IsInitialized)
            Obstacle.Enabled = !IsBroken && !IsHordePresent();
    }

    protected override void OnAttach() =>
        TrapDamageController.Init(StructureView, (TrapFurnitureBuilding)Building!, LocationArguments);

    bool IsHordePresent()
    {
        foreach (var character in BuilderController.LocationModel.Characters)
            if (character.AvatarDescription.IsHorde && !character.IsDead)
                return true;
        return false;
    }
}

/// <summary>A trigger that hurts every character who enters it while the trap is whole.</summary>
public sealed class TrapDamageController : Component, ITriggerReceiver
{
    StructureView view = null!;
    TrapFurnitureBuilding? trap;
    Arguments arguments = null!;

    public void Init(StructureView structureView, TrapFurnitureBuilding building, Arguments rewardArguments) =>
        (view, trap, arguments) = (structureView, building, rewardArguments);

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (
            trap is not { IsBroken: false }
            || other.GetComponent<DoorTriggerController>()?.CharacterController is not { IsDead: false } character
        )
            return;
        if (character.IsPlayer)
            character.BattleController.BattleUiController.FollowNotify(
                World.Texts.Translate("notify_walked_into_stakes"),
                NotifyHudType.Bad,
                isLimited: true
            );
        var victim = character.Model;
        victim.Hit(view.DamageTrap, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, view.Id, Transform.Position));
        trap.Description.UseReward.Award(trap, arguments);
        victim.CheckAndMakeDrop();
    }

    public void TriggerExited(Collider trigger, Collider other) { }
}

/// <summary>A trip wire that rings when a character walks through it. Needs a trigger collider on its object.</summary>
public sealed class TrapWireStructureController : BuilderStructureControllerBase, ITriggerReceiver
{
    const double CooldownSeconds = 0.7;

    double lastRing = double.NegativeInfinity;

    public required Animator Animator { get; init; }

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (
            InitedController
            && Building is TrapFurnitureBuilding { IsBroken: false } wire
            && other.GetComponent<DoorTriggerController>() is not null
        )
            ActivateTrap(wire);
    }

    public void TriggerExited(Collider trigger, Collider other) { }

    void ActivateTrap(TrapFurnitureBuilding wire)
    {
        if (Manager.TsNow.PlayClock.Now - lastRing <= CooldownSeconds)
            return;
        lastRing = Manager.TsNow.PlayClock.Now;
        Animator.SetTrigger("work");
        Manager.SoundManager?.PlaySound(StructureView.LootSound, Transform);
        wire.Description.UseReward.Award(wire, BattleController.BattleContext.CreateArguments());
    }
}

/// <summary>A trigger around a wall: members of a horde that fight batter the wall for as long as they touch it.</summary>
public sealed class WallDamageController : Component, ITriggerReceiver
{
    /// <summary>Null for a draft.</summary>
    public IBuilding? Building { get; set; }

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (
            Building is not { IsBroken: false }
            || HordeMemberOf(other) is not { IsDead: false } attacker
            || !attacker.Model.States[StateIds.Fighting].Activated
        )
            return;
        if (attacker.IsExistOnBattle)
            attacker.AttackWall(Building);
        else
            AnalyticsService.TrackClientError(
                $"error_id_32_reason_avatar_{attacker.Model.AvatarDescription.Id}_location_{attacker.BattleController.Location.Id}"
            );
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        if (Building is not null)
            HordeMemberOf(other)?.StopAttackWall(Building);
    }

    static CharacterController? HordeMemberOf(Collider collider) =>
        collider.GetComponent<DoorTriggerController>()?.CharacterController
            is { Model.AvatarDescription.IsHorde: true } view
            ? view
            : null;
}
