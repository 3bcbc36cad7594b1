/*
 * Runs a timed blast around a character or a target object. Updates add up time until the weapon's
 * damage time, when the blast goes off once, and the action then lingers for the weapon's ending
 * time. Until it completes, it also answers whether a point lies in the danger zone, using the
 * same radius as the blast.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Combat.Throwing;

public sealed class LocationObjectAttackActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField("weapon", "weapons", Required = true)]
    public string WeaponId { get; } = node.GetString("weapon");

    /// <summary>Centres the blast on the target, such as a thrown item, instead of the owner.</summary>
    public bool IsTargetAttacks { get; } = node.GetBool("is_target_attacks");
}

/// <summary>A blast that hits everyone within the weapon's "radius" whom no wall shields, including its owner.</summary>
public sealed class LocationObjectRadiusAttackAction(
    LocationObjectAttackActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<LocationObjectAttackActionDescription>(description, context, owner, target), IDangerZone
{
    double elapsed;

    public WeaponDescription Weapon { get; } = context.References.Weapons[description.WeaponId];

    /// <summary>
    /// Read afresh on each call, so the zone follows a moving centre. Centring on the target needs
    /// a target that is not null.
    /// </summary>
    public Vector3 Position => (Description.IsTargetAttacks ? Target! : Owner).GetPosition();

    public bool CastCompleted { get; private set; }

    /// <summary>
    /// A point exactly on the edge is outside: radius 5 with margin 1 covers distances below 6.
    /// </summary>
    public bool Endangers(Vector3 point, float margin = 0) =>
        Vector3.Distance(point, Position) < Weapon.GetStat("radius") + margin;

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        if (!CastCompleted && elapsed >= Weapon.AttackDamageTime)
            Blast();
        // Not an else branch, so an ending time of 0 completes the action in the update of the
        // blast.
        if (CastCompleted && elapsed >= Weapon.AttackDamageTime + Weapon.AttackEndingTime)
            Complete();
    }

    void Blast()
    {
        CastCompleted = true;
        // A target that is an object rather than a character becomes null here.
        var strike = new WeaponStrike(Context, Character, Weapon, Target as CharacterModel);
        // A failed check skips the victims only; the fatigue and attack rewards below are still
        // given, once per blast.
        if (Weapon.WeaponRoundRequirement.Check(Character, strike.Arguments))
            HitAll(strike, Position);
        Weapon.WeaponFatigueReward?.Award(Character, strike.Arguments);
        Character.AvatarDescription.AttackReward.Award(Character, strike.Arguments);
    }

    void HitAll(WeaponStrike strike, Vector3 center)
    {
        // Picked once, so all victims of a blast share it, while the critical roll below is made
        // for each victim.
        var hitState = Weapon.HitStateSelector.HitStates[Weapon.HitStateSelector.GetCurrentHitState()];
        foreach (var victim in strike.Explode(Weapon.GetStat("radius"), center))
        {
            if (victim.IsDead)
                continue;
            var isCritical = strike.RollCritical(victim, new Arguments { ["player"] = Context.Player });
            strike.Hit(
                victim,
                strike.CalculateDamage(strike.GetStatAmount("damage"), victim, isCritical),
                center,
                hitState,
                isDirect: false
            );
            Weapon.TargetReward.Award(victim);
            strike.ResolveKill(victim);
            strike.AwardSelfReward();
        }
    }
}
