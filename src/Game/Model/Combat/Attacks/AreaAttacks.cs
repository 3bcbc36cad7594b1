using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Combat.Attacks;

/// <summary>A blow that hits every character in an area, each with its own critical roll.</summary>
public abstract class AoeWeaponAttackLocationAction<TDescription>(
    TDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : WeaponAttackLocationAction<TDescription>(description, context, owner, target)
    where TDescription : WeaponAttackLocationActionDescription
{
    public override bool HitsTarget => Target is not null && FindEnemies().Contains(Target);

    /// <summary>The victims of the current blow.</summary>
    protected List<CharacterModel> Enemies { get; } = [];

    /// <summary>False to turn towards the target only once, at the start.</summary>
    protected virtual bool FollowsTarget => false;

    /// <summary>Returns the victims of a blow. A character listed twice is hit twice.</summary>
    protected abstract IEnumerable<CharacterModel> FindEnemies();

    protected override void OnInit()
    {
        LookAtTarget();
        Follow = FollowsTarget;
        base.OnInit();
    }

    protected override void HitBehaviour(bool critical) => HitAll(FindEnemies());

    protected void HitAll(IEnumerable<CharacterModel> enemies)
    {
        Enemies.AddRange(enemies);
        foreach (var enemy in Enemies)
            HitEnemy(enemy);
    }

    protected virtual void HitEnemy(CharacterModel enemy) =>
        HitTarget(enemy, HitState, Strike.RollCritical(enemy, new Arguments { ["player"] = Context.Player }));

    protected override void HitOverBehaviour()
    {
        foreach (var enemy in Enemies)
            Strike.ResolveKill(enemy);
        Enemies.Clear();
        Strike.Arguments["is_lethal_kill"] = false;
    }

    /// <summary>The player's character, followed by those of the location.</summary>
    protected IEnumerable<CharacterModel> AllCharacters() =>
        Context.LocationModel.Characters.Prepend(Context.Player.Character);

    /// <summary>Returns the enemies within a radius of the attacker that no wall shields.</summary>
    protected IEnumerable<CharacterModel> EnemiesInReach(float radius) =>
        Strike.ExposedWithin(radius, Character.Position).Where(IsEnemy);

    protected bool IsEnemy(CharacterModel character) => character != Character && !character.IsDead;
}

public class RadiusWeaponAttackLocationActionDescription(string id, DataNode node)
    : WeaponAttackLocationActionDescription(id, node)
{
    public float Radius { get; } = node.GetFloat("radius");
}

public class RadiusWeaponAttackLocationAction(
    RadiusWeaponAttackLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : AoeWeaponAttackLocationAction<RadiusWeaponAttackLocationActionDescription>(description, context, owner, target)
{
    public override bool Endangers(Vector3 point, float margin = 0) =>
        Vector3.Distance(point, Character.Position) < Description.Radius + margin;

    protected override IEnumerable<CharacterModel> FindEnemies() => EnemiesInReach(Description.Radius);
}

/// <summary>A burst that hits only the player. The self reward, such as dying, is awarded even on a miss.</summary>
public sealed class SelfRadiusWeaponAttackLocationAction(
    RadiusWeaponAttackLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : RadiusWeaponAttackLocationAction(description, context, owner, target)
{
    protected override IEnumerable<CharacterModel> FindEnemies() =>
        base.FindEnemies().Where(enemy => enemy == Context.Player.Character);

    protected override void HitBehaviour(bool critical)
    {
        Strike.AwardSelfReward();
        base.HitBehaviour(critical);
    }

    protected override void HitAttackSelfReward() { }
}

public sealed class BombardierWeaponAttackLocationActionDescription(string id, DataNode node)
    : WeaponAttackLocationActionDescription(id, node)
{
    /// <summary>Minimum and maximum distance of a shell from the target.</summary>
    [DslField(Required = true)]
    public List<float> DistanceRange { get; } = node.GetFloatList("distance_range");

    public int Amount { get; } = node.GetInt("amount");

    public float ShellRadius { get; } = node.GetFloat("shell_radius");

    /// <summary>Whether the shells come down from above. Others burst at the first wall in their way.</summary>
    [DslField("lobbed")]
    public bool IsLobbed { get; } = node.GetBool("lobbed");
}

/// <summary>
/// Shells that fall in a ring around where the target stood at the start. Walls matter only then: the impact hits every enemy in a
/// marked zone.
/// </summary>
public sealed class BombardierWeaponAttackLocationAction(
    BombardierWeaponAttackLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : AoeWeaponAttackLocationAction<BombardierWeaponAttackLocationActionDescription>(description, context, owner, target)
{
    readonly List<Vector3> zones = [];

    /// <summary>The points of impact.</summary>
    public IReadOnlyList<Vector3> Zones => zones;

    public override bool Endangers(Vector3 point, float margin = 0) =>
        zones.Exists(zone => zone.GroundDistance(point) < Description.ShellRadius + margin);

    protected override void OnInit()
    {
        var center = GetTargetPosition();
        if (!Description.IsLobbed && WeaponStrike.IsBlocked(Character.Position, center, out var hit))
            center = hit.Point.OnGround();
        for (var i = 0; i < Description.Amount; i++)
        {
            var distance = RandomSource.World.Range(Description.DistanceRange[0], Description.DistanceRange[1]);
            zones.Add(center + Angles.Direction(90 + 360 / Description.Amount * i) * distance);
        }
        base.OnInit();
    }

    protected override bool IsAimBlocked() => false;

    protected override IEnumerable<CharacterModel> FindEnemies() =>
        zones.SelectMany(zone =>
            AllCharacters()
                .Where(IsEnemy)
                .Where(enemy => Vector3.Distance(enemy.Position, zone) <= Description.ShellRadius)
        );
}
