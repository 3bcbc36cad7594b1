using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Interaction;
using Emberhold.Game.Model.Actions.Movement;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Combat.Attacks;

/// <summary>The attack button with an enemy selected: approaches it and attacks while the button is held.</summary>
public class AttackObjectLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : ObjectLocationActionBase(description, context, owner, target)
{
    const float RangeTolerance = 0.5f;

    protected override string ActionStateId => StateIds.Attacking;

    protected override string PressedStateId => StateIds.AttackPressed;

    protected ILocationObject? Enemy => Character.EnemyTarget.Item;

    protected bool IsTimeToAttack => Context.PlayClock.Now >= Character.NextAttackTs;

    protected override bool CheckNeedToMove() =>
        Enemy is { } enemy
        && Vector3.Distance(Character.Position, enemy.GetPosition()) > Character.GetAttackRange(enemy) + RangeTolerance;

    /// <summary>Gives the reasons for a refusal only for the enemy at the press, not for the next one after a kill.</summary>
    protected override bool Interact() =>
        Enemy is { } enemy
        && IsTimeToAttack
        && enemy.Events.CallAttack(Owner, enemy == Target ? Reasoner : EmptyReasoner.Default);
}

/// <summary>The attack button with no enemy selected: attacks the air.</summary>
public sealed class EmptyAttackObjectLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : AttackObjectLocationAction(description, context, owner, target)
{
    protected override bool CheckNeedToMove() => false;

    protected override bool Interact()
    {
        if (Enemy is not null || !IsTimeToAttack)
            return false;
        Context.AddAction(Character.Weapon.AttackActionDescriptionId, Owner);
        return true;
    }
}

/// <summary>
/// Approaches the enemy for the attack button. Waits at the edge of an attack's danger zone until the blow has landed, and
/// ends when the path becomes a detour, such as around a wall.
/// </summary>
public sealed class ApproachEnemyLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel target
) : FollowTargetLocationAction(description, context, owner, target)
{
    /// <summary>In metres; longer than one step at 10 FPS.</summary>
    const float StepAhead = 0.6f;

    /// <summary>Metres by which the path may be longer than a straight line.</summary>
    const float MaxDetour = 2;

    public override void Update(double deltaTime)
    {
        if (!IsAtDangerZone())
        {
            base.Update(deltaTime);
            return;
        }
        Character.ClearDpadSpeed();
        CallOnUpdate(deltaTime);
    }

    protected override Vector3[]? FindPath(Vector3 from, Vector3 to) =>
        base.FindPath(from, to) is { } path
        && NavMeshHelper.ComputePathLength(path) <= Vector3.Distance(from, to) + MaxDetour
            ? path
            : null;

    bool IsAtDangerZone()
    {
        var (position, enemy) = (Character.Position, Target!.GetPosition());
        var ahead = position + (enemy - position).OnGround().Normalized() * StepAhead;
        return DangerZones.Contain(Context, Character, ahead) && !DangerZones.Contain(Context, Character, position);
    }
}

/// <summary>Starts one attack with the owner's current weapon.</summary>
public sealed class AiUseCurrentWeaponLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    protected override void OnStart()
    {
        Context.AddAction(Character.Weapon.AttackActionDescriptionId, Owner, Target);
        Complete();
    }
}

public sealed class CharacterAttackLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node);

/// <summary>Completes as soon as it starts. It has no type key.</summary>
public sealed class CharacterAttackLocationAction(CharacterAttackLocationActionDescription description)
    : LocationActionBase<CharacterAttackLocationActionDescription>(description)
{
    protected override void OnStart() => Complete();
}

/// <summary>Batters a wall until it breaks. OnUpdate is raised after each blow with the seconds until the next.</summary>
public sealed class AttackWallLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    GradeableBuilding wall
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, wall)
{
    double untilNextBlow;

    public WeaponDescription WeaponDescription { get; } = owner.Weapon;

    bool IsOver => wall.IsBroken || Character.IsDead;

    public override void Update(double deltaTime)
    {
        untilNextBlow -= deltaTime;
        if (untilNextBlow > 0)
            return;
        if (!IsOver)
            HitWall();
        untilNextBlow = WeaponDescription.AttackDamageTime + WeaponDescription.AttackEndingTime;
        if (IsOver)
            Complete();
        else
            CallOnUpdate(untilNextBlow);
    }

    protected override void OnInit()
    {
        Deactivate(StateIds.Default, StateIds.Stealth);
        CompleteOnChange(StateIds.CancelAction);
    }

    protected override void Completed() => Activate(StateIds.Default);

    void HitWall()
    {
        Character.ClearDpadSpeed();
        var trapDamage = Context.References.GradesViews[wall.Description.Id].DamageTrap;
        if (!wall.WithstandsWeapons)
        {
            var damage = Context.References.AvatarsView[Character.AvatarDescription.Id].WallDamage;
            wall.DamageBuilding(Context.Player, Context.LocationModel, damage, IsPlayer);
        }
        if (trapDamage > 0 && !Character.IsDead)
            Character.Harm(
                trapDamage,
                CharacterDamageHit.Unowned(DamageDeliveryKind.Environment, null, wall.GetPosition())
            );
    }
}
