/*
 * Fires a flare gun and runs the flare as a location action of its own. The attack's hit step
 * queues the flare with the strike, target, hit state and critical flag, and plays no further part
 * in the damage. The flare starts at the muzzle and flies on each update; on arrival it deals one
 * impact hit and switches for good to burning, which repeats a smaller hit until the count is used
 * up. With no target it goes through the same phases at a point on the ground and hurts nobody.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Combat.Projectiles;

public sealed class FlaregunWeaponAttackLocationActionDescription(string id, DataNode node)
    : WeaponAttackLocationActionDescription(id, node)
{
    /// <summary>Distance of the aim point when there is no target.</summary>
    [DslField("miss_distance")]
    public float MissShotDistance { get; } = node.GetFloat("miss_distance");
}

/// <summary>Launches a flare, which delivers the damage. A shot without a target costs no durability.</summary>
public sealed class FlaregunAttackLocationAction(
    FlaregunWeaponAttackLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : WeaponAttackLocationAction<FlaregunWeaponAttackLocationActionDescription>(description, context, owner, target)
{
    protected override int DurabilityPrice => Target is null ? 0 : base.DurabilityPrice;

    /// <summary>
    /// The fallback is the whole sum, because ?? binds more loosely than +: with a distance of 10
    /// it lies 10 ahead of the character.
    /// </summary>
    public override Vector3 GetTargetPosition() =>
        Target?.Position ?? Character.Position + Character.Forward * Description.MissShotDistance;

    /// <summary>
    /// Does not look at Target, so a shot at nothing still counts as having one while the
    /// location's actions run.
    /// </summary>
    protected override bool HasTarget() => Context.LocationModel.Actions.IsRunning;

    /// <summary>
    /// Passes a null Target on as it is; the flare then heads for the ground. The "flare" entry
    /// must be a flare description, or the cast throws.
    /// </summary>
    protected override void HitBehaviour(bool critical) =>
        Context.LocationModel.Actions.AddAction(
            new FlareLocationAction(
                (FlareLocationActionDescription)Context.References.LocationActions["flare"],
                Strike,
                Target,
                HitState,
                critical
            )
        );

    protected override void HitOverBehaviour() { }
}

/// <summary>
/// The miss distance here sets where an untargeted flare lands, measured from the muzzle; the flare
/// gun's own setting only places the aim point.
/// </summary>
public sealed class FlareLocationActionDescription(string id, DataNode node) : LocationActionDescriptionBase(id, node)
{
    /// <summary>Replaces the usual armour factor.</summary>
    public float Modifier { get; } = node.GetFloat("modifier");

    public float FlySpeed { get; } = node.GetFloat("fly_speed");

    /// <summary>Seconds between burns.</summary>
    public float PeriodTime { get; } = node.GetFloat("period_time");

    [DslField("miss_distance")]
    public float MissShotDistance { get; } = node.GetFloat("miss_distance");

    /// <summary>The damage of each burn.</summary>
    [DslField("damage")]
    public int AfterDamage { get; } = node.GetInt("damage");

    /// <summary>The number of burns.</summary>
    public int Count { get; } = node.GetInt("count");
}

/// <summary>Flies to the target, sticks to it and burns it. Without a target it burns out on the ground.</summary>
public sealed class FlareLocationAction(
    FlareLocationActionDescription description,
    WeaponStrike strike,
    CharacterModel? target,
    int hitState,
    bool critical
) : LocationActionBase<FlareLocationActionDescription>(description)
{
    const float ArrivalDistance = 0.1f;

    /// <summary>
    /// Taken once at creation, so later burns still name the launch position as their source after
    /// the attacker moves.
    /// </summary>
    readonly Vector3 source = strike.Attacker.Position;
    /// <summary>
    /// Chosen once, so that the flare flies to and sticks to the same part. The 0 is not read
    /// without a target.
    /// </summary>
    readonly int partIndex = target is null ? 0 : WeaponStrike.ChooseBodyPart(target);

    Vector3 groundPoint;
    double sinceLastBurn;
    int burns;
    bool hasArrived;

    public event Action<Vector3>? OnChangePosition;

    /// <summary>Raised on arrival.</summary>
    public event WeaponAttackActionHandler? OnHit;

    public CharacterModel Owner => strike.Attacker;

    public CharacterModel? Target => target;

    public Vector3 CurrentPosition { get; private set; } = strike.Attacker.GetPartPosition(CharacterModel.MuzzlePart);

    public Vector3 TargetPosition => target?.GetPartPosition(partIndex) ?? groundPoint;

    public override void Update(double deltaTime)
    {
        if (hasArrived)
            Burn(deltaTime);
        else
            Fly(deltaTime);
    }

    protected override void OnInit()
    {
        // Worked out before the first move, while CurrentPosition is still the muzzle.
        groundPoint = (CurrentPosition + Owner.Forward * Description.MissShotDistance).OnGround();
        if (target is not null)
            Observe(target.States[StateIds.LeaveLocation], Complete);
    }

    void Fly(double deltaTime)
    {
        // Read again on each update, so the flare follows a moving target.
        var goal = TargetPosition;
        var speed = WeaponStrike.ValidSpeed(Description.FlySpeed, Description.Id);
        MoveTo(CurrentPosition.MoveTowards(goal, speed * (float)deltaTime));
        if (Vector3.Distance(CurrentPosition, goal) > ArrivalDistance)
            return;
        hasArrived = true;
        if (target is not null)
        {
            // Rolled on arrival rather than at launch.
            var damage = Owner.Context.References.WeaponStatAmounts["damage"].Generate(Owner.Weapon, Owner.WeaponStack);
            Hit(target, strike.CalculateDamage(damage.ToInt(), target, critical, Description.Modifier));
        }
        OnHit?.Invoke(critical, target is null);
    }

    void Burn(double deltaTime)
    {
        // With a period of 1 and a count of 3, hits come just after seconds 1, 2 and 3, and the
        // fourth expiry only ends the flare. A count of 0 ends it at the first expiry with no
        // burn.
        if (sinceLastBurn > Description.PeriodTime)
        {
            sinceLastBurn = 0;
            if (burns++ >= Description.Count)
            {
                Complete();
                return;
            }
            if (target is not null)
                Hit(target, WeaponStrike.ApplyArmor(Description.AfterDamage, target, Description.Modifier).ToInt());
        }
        sinceLastBurn += deltaTime;
        MoveTo(TargetPosition);
    }

    void Hit(CharacterModel victim, int damage)
    {
        strike.Hit(victim, damage, source, hitState, isDirect: false);
        strike.ResolveKill(victim);
    }

    void MoveTo(Vector3 position)
    {
        CurrentPosition = position;
        OnChangePosition?.Invoke(position);
    }
}
