/*
 * Fires a weapon for as long as the attack is held, with spin-up and overheating. Each Update
 * takes one path: stop, spin up, wait out the overheating, or fire, and only the last reaches the
 * inherited LandBlow. Heat, rotation and their timestamps live on the weapon stack, so a new
 * attack resumes where the previous one left off. OnInit settles the time between the two, and
 * Completed stamps the stack for the next.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Combat.Attacks;

/// <summary>
/// Heat is counted in seconds of firing. With an overheat time of 10 and a cooldown time of 5, each
/// second of cooling removes 2, so full heat is gone after 5 seconds.
/// </summary>
public sealed class MinigunAttackLocationActionDescription(string id, DataNode node)
    : WeaponAttackLocationActionDescription(id, node)
{
    /// <summary>Seconds of spin-up before the first shot.</summary>
    public double RotorStartTime { get; } = node.GetDouble("rotor_start_time");

    /// <summary>Seconds of firing until the weapon overheats.</summary>
    public double OverheatTime { get; } = node.GetDouble("overheat_time");

    /// <summary>Seconds in which an overheated weapon cools down; 0 for at once.</summary>
    public double CooldownTime { get; } = node.GetDouble("cooldown_time");

    /// <summary>Returns the heat lost in this time.</summary>
    public double GetCooling(double seconds) => CooldownTime > 0 ? seconds * OverheatTime / CooldownTime : OverheatTime;
}

/// <summary>Continuous fire while the button is held: the rotor spins up, then the weapon fires until it overheats.</summary>
public sealed class MinigunAttackLocationAction(
    MinigunAttackLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : WeaponAttackLocationAction<MinigunAttackLocationActionDescription>(description, context, owner, target)
{
    readonly bool startedWithTarget = target is not null;

    double sinceLastShot;
    bool isPressed = true;
    bool hasMisfired;

    /// <summary>Raised at every shot, before it is resolved.</summary>
    public event Action? OnShooting;

    /// <summary>Raised the first time that the weapon is too hot to fire.</summary>
    public event Action? OnMisfire;

    public OverheatInventoryStack? OverheatStack => WeaponStack as OverheatInventoryStack;

    double Now => Context.PlayClock.Now;

    /// <summary>
    /// Replaces the inherited timeline without calling it, so CastCompleted stays false and no
    /// recovery time ends the action.
    /// </summary>
    public override void Update(double deltaTime)
    {
        Character.ClearDpadSpeed();
        if (Character.EnemyTarget.Item is { } enemy)
            Character.Face(enemy.GetPosition());
        if (OverheatStack is not { } gun || ShouldStop())
            Complete();
        else if (!gun.CheckRotationMax(Description.RotorStartTime))
        {
            CoolDown(gun, deltaTime);
            gun.AddRotation(deltaTime, Description.RotorStartTime);
        }
        else if (gun.CurrentOverheatState)
        {
            CoolDown(gun, deltaTime);
            if (!hasMisfired)
                OnMisfire?.Invoke();
            hasMisfired = true;
        }
        else
            Fire(gun, deltaTime);
    }

    protected override void OnInit()
    {
        BeginAttack();
        if (OverheatStack is { } gun)
        {
            gun.CallRotorRotation();
            gun.AddHeat(-Description.GetCooling(Now - gun.LastShootingTime), Description.OverheatTime);
            // The difference is negative, so the rotor loses the time it stood idle: after a pause
            // of 0.5 seconds, -0.5 is added.
            gun.AddRotation(gun.LastRotationTime - Now, Description.RotorStartTime);
            (gun.LastShootingTime, gun.LastRotationTime, gun.AttackActionActive) = (Now, Now, true);
        }
        CompleteOnChange(StateIds.Auto);
        Observe(Character.States[StateIds.AttackPressed], () => isPressed = IsActive(StateIds.AttackPressed));
        Character.EnemyTarget.Selected += OnEnemySelected;
    }

    protected override void Completed()
    {
        Character.EnemyTarget.Selected -= OnEnemySelected;
        if (OverheatStack is { } gun)
            (gun.LastRotationTime, gun.AttackActionActive) = (Now, false);
        base.Completed();
    }

    /// <summary>
    /// The last condition ends an attack that began with a target and lost it, or began without one
    /// and gained one. A change from one enemy to another lets the fire go on.
    /// </summary>
    bool ShouldStop() =>
        Character.IsDead
        || Target is not null && !Target.IsWithin(GetAttackRange() + RangeTolerance, Character)
        || WeaponSwitchedState == WeaponState.Broken
        || Character.IsDefecateMaximum()
        || !isPressed
        || Target is not null != startedWithTarget;

    void CoolDown(OverheatInventoryStack gun, double deltaTime)
    {
        if (gun.CheckTemperatureMin())
        {
            // Overheating ends only here, at the minimum temperature, and not as soon as some heat
            // is lost.
            gun.SetCurrentOverheatState(false);
            return;
        }
        gun.AddHeat(-Description.GetCooling(deltaTime), Description.OverheatTime);
        // OnInit cools for the time since this stamp, so leaving it old would count the cooling
        // done here a second time.
        gun.LastShootingTime = Now;
    }

    void Fire(OverheatInventoryStack gun, double deltaTime)
    {
        // The attacker's modifier counts twice for this weapon.
        var speed = GetAttackSpeedModifier() * (float)Character.Stats["attack_speed_modifier"].GetAmount();
        sinceLastShot += deltaTime;
        if (
            sinceLastShot
            >= (Weapon.AttackDamageTime + Weapon.AttackEndingTime) / WeaponStrike.ValidSpeed(speed, Weapon.Id)
        )
        {
            // The excess is dropped, so an update fires at most one shot and intervals stretch to
            // whole frames: 0.1 seconds becomes 0.12 with frames of 0.04.
            sinceLastShot = 0;
            OnShooting?.Invoke();
            LandBlow();
        }
        if (WeaponSwitchedState == WeaponState.Broken)
            return;
        gun.LastShootingTime = Now;
        gun.AddHeat(deltaTime, Description.OverheatTime);
        if (gun.CheckTemperatureMax(Description.OverheatTime))
            gun.SetCurrentOverheatState(true);
    }

    /// <summary>
    /// Selecting nothing, or an object that is not a character, clears Target, and ShouldStop then
    /// ends an attack that began with one.
    /// </summary>
    void OnEnemySelected(Selection<ILocationObject> selection, ILocationObject? oldEnemy, ILocationObject? enemy) =>
        Target = enemy as CharacterModel;
}
