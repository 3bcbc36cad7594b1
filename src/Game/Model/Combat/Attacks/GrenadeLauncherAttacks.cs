using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Combat.Attacks;

/// <summary>
/// Hits everyone around the aim point who is not behind a wall, including the shooter. At a wall of a raided camp the shell bursts
/// early and also damages the wall.
/// </summary>
public class GrenadeLauncherWeaponAttackLocationAction(
    RadiusWeaponAttackLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : AoeWeaponAttackLocationAction<RadiusWeaponAttackLocationActionDescription>(description, context, owner, target)
{
    /// <summary>The aim point when there is no target.</summary>
    public Vector3 StartPoint { get; private set; }

    /// <summary>True if a wall was in the line of fire at the start.</summary>
    public bool BlankShot { get; private set; }

    /// <summary>The wall that a blank shot damages.</summary>
    public GradeableBuilding? StruckWall { get; private set; }

    /// <summary>The point just in front of <see cref="StruckWall"/> at which the shell bursts.</summary>
    public Vector3 WallImpact { get; private set; }

    public override bool SparesAttacker => false;

    public override bool IsBlocked => base.IsBlocked && StruckWall is null;

    protected override bool FollowsTarget => true;

    public override Vector3 GetTargetPosition() => Target?.Position ?? StartPoint;

    protected override void OnInit()
    {
        StartPoint = Character.Position + Character.Forward * GetAttackRange();
        BlankShot = WeaponStrike.IsBlocked(Character.Position, GetTargetPosition(), out var hit);
        if (BlankShot && Context.LocationModel.IsSiege)
            StruckWall = Context.LocationModel.Builder.Walls.FirstOrDefault(wall =>
                !wall.IsBroken
                && !wall.WithstandsWeapons
                && wall.GetBounds().Nearest(hit.Point).GroundDistance(hit.Point) < 0.1f
            );
        // Slightly in front of the wall, which would otherwise shield everyone.
        WallImpact = hit.Point.OnGround() - 0.1f * (GetTargetPosition() - Character.Position).Normalized();
        base.OnInit();
    }

    protected override void BlankShotBehaviour()
    {
        if (StruckWall is null)
            return;
        // Before the damage, so that a wall that falls has shielded those behind it.
        HitAll(Strike.Explode(Description.Radius, WallImpact));
        StruckWall.DamageBuilding(Context.Player, Context.LocationModel, (int)Weapon.GetStat("wall_damage"), IsPlayer);
        DecreaseDurability();
        HitOverBehaviour();
    }

    protected override void HitBehaviour(bool critical) =>
        HitAll(Strike.Explode(Description.Radius, GetTargetPosition()));

    protected override bool HasTarget() => Context.LocationModel.Actions.IsRunning;

    /// <summary>The shell also hurts the shooter, so it falls only where its zone is marked.</summary>
    protected override bool CanSwitchTo(CharacterModel enemy) => false;

    protected override bool HasCritical() => false;

    protected override IEnumerable<CharacterModel> FindEnemies() =>
        Strike.ExposedWithin(Description.Radius, GetTargetPosition());

    protected override void HitEnemy(CharacterModel enemy)
    {
        var selector = Weapon.HitStateSelector;
        HitTarget(enemy, selector.HitStates[selector.GetCurrentHitState()], critical: false);
    }
}

public sealed class GrenadeLauncherAttackPerkLocationActionDescription(string id, DataNode node)
    : RadiusWeaponAttackLocationActionDescription(id, node)
{
    // These replace the weapon's own values.
    public float Damage { get; } = node.GetFloat("damage");

    public int DurabilityPrice { get; } = node.GetInt("durability_price");

    public double DangerLevel { get; } = node.GetInt("danger_level");

    public float Delay { get; } = node.GetFloat("delay");
}

public sealed class GrenadeLauncherAttackPerkLocationAction(
    GrenadeLauncherAttackPerkLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : GrenadeLauncherWeaponAttackLocationAction(description, context, owner, target)
{
    GrenadeLauncherAttackPerkLocationActionDescription Perk =>
        (GrenadeLauncherAttackPerkLocationActionDescription)Description;

    protected override float Delay => Perk.Delay;

    protected override int DurabilityPrice => Perk.DurabilityPrice;

    public override void Update(double deltaTime)
    {
        base.Update(deltaTime);
        CallOnUpdate(deltaTime);
    }

    protected override void OnInit()
    {
        Strike.Arguments["danger_level"] = Perk.DangerLevel;
        base.OnInit();
    }

    protected override float GetWeaponDamage() => Perk.Damage;
}
