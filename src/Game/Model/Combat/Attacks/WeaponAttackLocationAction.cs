using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Combat.Attacks;

public class WeaponAttackLocationActionDescription(string id, DataNode node) : LocationActionDescriptionBase(id, node);

/// <summary>One swing or shot: a wind-up, the blow, and a recovery, timed by the weapon and the attack speed.</summary>
public abstract class WeaponAttackLocationAction<TDescription>
    : CharacterLocationAction<TDescription>,
        IWeaponAttackLocationAction
    where TDescription : WeaponAttackLocationActionDescription
{
    /// <summary>Distance beyond its range within which a weapon keeps its target.</summary>
    protected const float RangeTolerance = 0.5f;

    // An attack that starts within two frames of the previous one makes up the gap, so a low frame rate does not
    // slow down attacks.
    const double CatchUpWindow = 0.066;

    double elapsed;

    /// <param name="weapon">Set to attack with something other than the held weapon.</param>
    protected WeaponAttackLocationAction(
        TDescription description,
        BattleContext context,
        CharacterModel owner,
        CharacterModel? target,
        WeaponDescription? weapon = null
    )
        : base(description, context, owner, target)
    {
        WeaponStack = weapon is null ? owner.WeaponStack : null;
        Strike = new WeaponStrike(context, owner, weapon ?? owner.Weapon, target);
        Target = target;
    }

    public event Action? OnCancelled;

    public event Action? OnMissRound;

    public event WeaponAttackActionHandler? OnHit;

    public event Action? OnBreakWeapon;

    public new CharacterModel? Target
    {
        get;
        protected set
        {
            field = value;
            Strike.Arguments["target"] = value;
        }
    }

    public WeaponDescription Weapon => Strike.Weapon;

    public WeaponInventoryStack? WeaponStack { get; }

    public int HitState { get; private set; }

    public int CurrentIndexState { get; private set; }

    public WeaponState WeaponSwitchedState { get; private set; }

    public bool CastCompleted { get; private set; }

    /// <summary>Seconds from the start to the blow.</summary>
    public float AttackDamageSpeed { get; private set; }

    /// <summary>Seconds from the blow to the end.</summary>
    public float AttackEndingSpeed { get; private set; }

    public virtual bool SparesAttacker => true;

    public virtual bool HitsTarget => true;

    public virtual bool IsBlocked { get; protected set; }

    protected WeaponStrike Strike { get; }

    /// <summary>True while the attacker keeps turning towards the target.</summary>
    protected bool Follow { get; set; } = true;

    /// <summary>Additional wind-up in seconds. It does not push back the next attack.</summary>
    protected virtual float Delay => 0;

    protected virtual int DurabilityPrice => Weapon.DurabilityPrice;

    public float GetAttackRange() => Character.GetAttackRange();

    public float GetAttackSpeedModifier() =>
        WeaponStrike.ValidSpeed(
            (float)(GetWeaponStat("attack_speed") * Character.Stats["attack_speed_modifier"].GetAmount()),
            Weapon.Id
        );

    public virtual bool Endangers(Vector3 point, float margin = 0) => false;

    /// <summary>The point aimed at.</summary>
    public virtual Vector3 GetTargetPosition() => Target?.Position ?? Character.Position + Character.Forward;

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        if (!CastCompleted)
            ReplaceLostTarget();
        if (Weapon.LookAtTarget)
            LookAtTarget();
        if (!CastCompleted)
        {
            if (elapsed < AttackDamageSpeed)
                return;
            LandBlow();
            CastCompleted = true;
            elapsed -= AttackDamageSpeed;
        }
        if (elapsed < AttackEndingSpeed)
            return;
        // The game clock can lag the summed frame times slightly, which must not interrupt a held attack.
        Character.NextAttackTs = Math.Min(
            Character.NextAttackTs - (elapsed - AttackEndingSpeed),
            Context.PlayClock.Now
        );
        Complete();
    }

    protected override void OnInit()
    {
        BeginAttack();
        CurrentIndexState = Weapon.HitStateSelector.GetCurrentHitState();
        HitState = Weapon.HitStateSelector.HitStates[CurrentIndexState];
        var now = Context.PlayClock.Now;
        var gap = Math.Max(0, now - Character.NextAttackTs);
        Character.NextAttackTs = now + (AttackDamageSpeed + AttackEndingSpeed);
        AttackDamageSpeed += Delay;
        if (gap > CatchUpWindow)
            return;
        Character.NextAttackTs -= gap;
        Update(gap);
    }

    protected override void Completed() => Activate(StateIds.Default);

    /// <summary>Occupies the attacker until the action is cancelled or the weapon is changed.</summary>
    /// <param name="isOffHand">True for an attack that goes on when the player begins to walk or changes the weapon.</param>
    protected void BeginAttack(bool isOffHand = false)
    {
        Deactivate(StateIds.Default);
        var speed = GetAttackSpeedModifier();
        (AttackDamageSpeed, AttackEndingSpeed) = (Weapon.AttackDamageTime / speed, Weapon.AttackEndingTime / speed);
        Observe(
            Character.States[StateIds.CancelAction],
            () =>
            {
                if (!isOffHand || !Context.ManagerModelView.DpadModelView.IsStartingMove)
                    Cancel();
            }
        );
        if (isOffHand || Character.WeaponCell is not { } cell)
            return;
        cell.StackAdded += OnWeaponSwitched;
        cell.StackRemoved += OnWeaponSwitched;
        UnsubscribeLater(() =>
        {
            cell.StackAdded -= OnWeaponSwitched;
            cell.StackRemoved -= OnWeaponSwitched;
        });
    }

    protected float GetWeaponStat(string stat) =>
        Context.References.WeaponStatAmounts[stat].Generate(Weapon, WeaponStack);

    protected virtual bool HasTarget() => Target is { IsDead: false } && Context.LocationModel.Actions.IsRunning;

    /// <summary>Until the blow or shot, aims at the marked enemy instead of a target that has died or gone behind a wall.</summary>
    protected void ReplaceLostTarget()
    {
        if (
            Target is not null
            && Character.EnemyTarget.Item is CharacterModel { Attitude: Attitude.Aggressive, IsDead: false } enemy
            && enemy != Target
            && (Target.IsDead || IsAimBlocked())
            && CanSwitchTo(enemy)
        )
            Target = enemy;
    }

    protected virtual bool CanSwitchTo(CharacterModel enemy) => WeaponStrike.CanHit(Context, Character, enemy);

    protected virtual bool HasCritical() => Target is not null && Strike.RollCritical(Target, Strike.Arguments);

    protected virtual float GetWeaponDamage() => GetWeaponStat("damage");

    protected virtual int CalculateDamage(CharacterModel target, bool critical) =>
        Strike.CalculateDamage(GetWeaponDamage(), target, critical);

    /// <summary>Applies the damage of a blow that connects.</summary>
    protected virtual void HitBehaviour(bool critical) => HitTarget(Target!, HitState, critical);

    /// <summary>Called after a blow without a target, or one that a wall has stopped.</summary>
    protected virtual void BlankShotBehaviour() { }

    /// <summary>Processes the kills of a blow, after the weapon's wear.</summary>
    protected virtual void HitOverBehaviour() => Strike.ResolveKill(Target!);

    protected virtual void HitAttackSelfReward() => Strike.AwardSelfReward();

    protected void HitTarget(CharacterModel target, int hitState, bool critical)
    {
        Strike.Arguments["target"] = target;
        Strike.Hit(target, CalculateDamage(target, critical), Character.Position, hitState, isDirect: true);
        HitAttackSelfReward();
    }

    /// <summary>Resolves one blow as a hit, a miss or a blank shot.</summary>
    protected void LandBlow()
    {
        var hasTarget = HasTarget();
        var isAimBlocked = hasTarget && IsAimBlocked();
        IsBlocked = isAimBlocked && Target is not null;
        if (!hasTarget || isAimBlocked)
        {
            CallHit(false, true);
            BlankShotBehaviour();
        }
        else if (Weapon.WeaponRoundRequirement.Check(Character, Strike.Arguments))
        {
            var critical = HasCritical();
            CallHit(critical, false);
            HitBehaviour(critical);
            DecreaseDurability();
            HitOverBehaviour();
            ApplyFatigue();
            Follow = false;
        }
        else
        {
            DecreaseDurability();
            ApplyFatigue();
            CallMissRound();
            CallHit(false, true);
        }
        Character.AvatarDescription.AttackReward.Award(Character, Strike.Arguments);
        Strike.Arguments["is_lethal_kill"] = false;
    }

    protected virtual bool IsAimBlocked() => WeaponStrike.IsBlocked(Character.Position, GetTargetPosition());

    protected virtual void DecreaseDurability()
    {
        if (WeaponStack is not IDurabilityInventoryStack stack)
            return;
        stack.AddDurability(-DurabilityPrice);
        if (!stack.IsBroken)
            return;
        // Set first, so that the removal does not count as a weapon switch.
        WeaponSwitchedState = WeaponState.Broken;
        Character.Equip.RemoveStack(stack);
        OnBreakWeapon?.Invoke();
    }

    protected void LookAtTarget()
    {
        Character.ClearDpadSpeed();
        if (Follow && Target is not null)
            Character.Face(GetTargetPosition());
    }

    protected void CallHit(bool critical, bool blankShot) => OnHit?.Invoke(critical, blankShot);

    protected void CallMissRound() => OnMissRound?.Invoke();

    /// <summary>Adds a fraction of the damage to it, rounding towards zero.</summary>
    protected static int AddBonus(int damage, float fraction) => (damage * fraction + damage).ToInt();

    void ApplyFatigue() => Weapon.WeaponFatigueReward?.Award(Character, Strike.Arguments);

    void Cancel()
    {
        OnCancelled?.Invoke();
        Complete();
    }

    void OnWeaponSwitched(IInventoryCell cell, IInventoryStack stack)
    {
        if (WeaponSwitchedState == WeaponState.Broken)
            return;
        WeaponSwitchedState = WeaponState.Switched;
        Complete();
    }
}
