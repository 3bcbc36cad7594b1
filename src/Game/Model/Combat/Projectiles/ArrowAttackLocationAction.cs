using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Combat.Projectiles;

public class ArrowAttackLocationActionDescription(string id, DataNode node)
    : WeaponAttackLocationActionDescription(id, node)
{
    public float ArrowSpeed { get; } = node.GetFloat("arrow_speed");

    /// <summary>Seconds of charging before a shot can leave.</summary>
    public float MinChargeTime { get; } = node.GetFloat("min_charge_time");

    /// <summary>Further seconds until the charge is full. A bow held any longer misses.</summary>
    [DslField("miss_overcharge_time")]
    public double MissFireOverchargeTime { get; } = node.GetDouble("miss_overcharge_time");

    public float MaxChargeDamageMultiplier { get; } = node.GetFloat("max_charge_damage_multiplier");

    public float GetChargeMultiplier(double chargeTime)
    {
        var extra = chargeTime - MinChargeTime;
        var ratio = extra > 0 ? Math.Min((float)(extra / MissFireOverchargeTime), 1) : 0;
        return (MaxChargeDamageMultiplier - 1) * ratio + 1;
    }
}

/// <summary>Charges, then launches an arrow, which delivers the damage. It never raises OnHit.</summary>
public abstract class ArrowAttackLocationAction(
    ArrowAttackLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target,
    WeaponDescription? weapon = null
) : WeaponAttackLocationAction<ArrowAttackLocationActionDescription>(description, context, owner, target, weapon)
{
    /// <summary>Raised after the arrow has been added to the runner.</summary>
    public event ArrowLaunchHandler? OnArrowLaunched;

    /// <summary>Seconds of charging; after the shot, seconds since it left.</summary>
    public double ElapsedTime { get; private set; }

    public bool ShotComplete { get; private set; }

    protected bool IsCharged => ElapsedTime >= Description.MinChargeTime;

    protected virtual bool IsOvercharged => false;

    /// <summary>
    /// True while the button is held and the marker is still on the target. After the target's death it moves on a frame later.
    /// </summary>
    bool IsMarkerBehind => !ShotComplete && IsActive(StateIds.AttackPressed) && Character.EnemyTarget.Item == Target;

    protected virtual int LaunchPart => CharacterModel.RightHandPart;

    protected virtual float Range => GetAttackRange();

    /// <summary>Awarded to the target by a hitting arrow.</summary>
    protected virtual IReward? HitReward => null;

    public sealed override void Update(double deltaTime)
    {
        ElapsedTime += deltaTime;
        CallOnUpdate(deltaTime);
        if (!ShotComplete)
            ReplaceLostTarget();
        LookAtTarget();
        UpdateCharge();
    }

    protected abstract void UpdateCharge();

    protected override bool CanSwitchTo(CharacterModel enemy) =>
        !WeaponStrike.IsBlocked(Character.Position, enemy.Position);

    protected bool IsInterrupted() =>
        Target is not null && (Target.IsDead && !IsMarkerBehind || Character.IsDead)
        || WeaponSwitchedState == WeaponState.Broken
        || Character.IsDefecateMaximum();

    /// <summary>Launches the arrow, or gives up if a wall is in the way.</summary>
    protected void Shoot()
    {
        if (Target is not null && IsAimBlocked())
        {
            IsBlocked = true;
            Complete();
            return;
        }
        var arrow = CreateArrow(WeaponStrike.ValidSpeed(Description.ArrowSpeed, Description.Id));
        Context.LocationModel.Actions.AddAction(arrow);
        (ElapsedTime, ShotComplete) = (0, true);
        OnArrowLaunched?.Invoke(arrow);
    }

    ArrowLocationAction CreateArrow(float speed)
    {
        if (Target is null || IsOvercharged || !Target.IsWithin(Range + RangeTolerance, Character))
        {
            if (Target is not null)
                CallMissRound();
            return new MissArrowLocationAction(Context, Character, speed, LaunchPart);
        }
        var critical = HasCritical();
        var damage = WeaponStrike.Round(
            CalculateDamage(Target, critical) * Description.GetChargeMultiplier(ElapsedTime)
        );
        var arrow = new HitArrowLocationAction(Context, Strike, Target, damage, critical, speed, LaunchPart, HitReward);
        DecreaseDurability();
        return arrow;
    }
}
