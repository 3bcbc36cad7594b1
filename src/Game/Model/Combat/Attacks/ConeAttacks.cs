using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Projectiles;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Combat.Attacks;

public class ConeWeaponAttackLocationActionDescription(string id, DataNode node)
    : RadiusWeaponAttackLocationActionDescription(id, node)
{
    /// <summary>The full opening angle in degrees.</summary>
    public float Angle { get; } = node.GetFloat("angle");

    /// <summary>False to hit only the player.</summary>
    public bool AllCharacter { get; } = node.GetBool("all_character", true);

    /// <summary>True if the attacker may move or act before the attack is over.</summary>
    public bool Interrupted { get; } = node.GetBool("interrupted");
}

/// <summary>Hits the characters in a cone in front of the attacker, except behind walls.</summary>
public class ConeWeaponAttackLocationAction<TDescription>(
    TDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : AoeWeaponAttackLocationAction<TDescription>(description, context, owner, target)
    where TDescription : ConeWeaponAttackLocationActionDescription
{
    /// <summary>Degrees beside the cone that also count as dangerous, because characters have a width.</summary>
    const float SideMargin = 10;

    protected virtual bool HoldsBusy => !Description.Interrupted;

    public override bool Endangers(Vector3 point, float margin = 0)
    {
        var offset = point - Character.Position;
        return offset.Length() < Description.Radius + margin
            && Angles.Between(Character.Forward, offset) < Description.Angle / 2 + SideMargin;
    }

    protected override void OnInit()
    {
        if (HoldsBusy)
            Activate(StateIds.Busy);
        base.OnInit();
    }

    protected override void Completed()
    {
        // Released here and not on disposal, which would clear the flag of an attack that has started in between.
        if (HoldsBusy)
            Deactivate(StateIds.Busy);
        base.Completed();
    }

    protected override IEnumerable<CharacterModel> FindEnemies() =>
        EnemiesInReach(Description.Radius)
            .Where(enemy =>
                (Description.AllCharacter || enemy == Context.Player.Character)
                && Angles.Between(Character.Forward, enemy.Position - Character.Position) <= Description.Angle / 2
            );
}

public sealed class ConeWeaponAttackPerkLocationActionDescription(string id, DataNode node)
    : ConeWeaponAttackLocationActionDescription(id, node)
{
    /// <summary>Extra damage as a fraction of the normal damage.</summary>
    public float DamageModifier { get; } = node.GetFloat("damage_modifier");

    public float Delay { get; } = node.GetFloat("delay");

    /// <summary>Replaces the weapon's durability price.</summary>
    public int DurabilityPrice { get; } = node.GetInt("durability_price");
}

public sealed class ConeWeaponAttackPerkLocationAction(
    ConeWeaponAttackPerkLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : ConeWeaponAttackLocationAction<ConeWeaponAttackPerkLocationActionDescription>(description, context, owner, target)
{
    protected override float Delay => Description.Delay;

    protected override int DurabilityPrice => Description.DurabilityPrice;

    protected override int CalculateDamage(CharacterModel target, bool critical) =>
        AddBonus(base.CalculateDamage(target, critical), Description.DamageModifier);

    protected override void DecreaseDurability()
    {
        base.DecreaseDurability();
        if (WeaponSwitchedState == WeaponState.Broken)
            Deactivate(StateIds.Busy);
    }
}

public sealed class ConeSpawnLocationActionDescription(string id, DataNode node)
    : ConeWeaponAttackLocationActionDescription(id, node)
{
    /// <summary>Seconds from the start of the attack to the follow-up action.</summary>
    public float Delay { get; } = node.GetFloat("delay");

    [DslField(type: "location_actions", Required = true)]
    public string ActionId { get; } = node.GetString("action_id");
}

/// <summary>A cone attack that also starts another action, such as a damage area.</summary>
public sealed class ConeSpawnLocationAction(
    ConeSpawnLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : ConeWeaponAttackLocationAction<ConeSpawnLocationActionDescription>(description, context, owner, target)
{
    double elapsed;
    bool hasSpawned;

    protected override bool HoldsBusy => true;

    public override void Update(double deltaTime)
    {
        base.Update(deltaTime);
        elapsed += deltaTime;
        if (hasSpawned || elapsed <= Description.Delay)
            return;
        hasSpawned = true;
        Context.AddAction(Description.ActionId, Character, Target);
    }
}

public sealed class AimedShotLocationActionDescription(string id, DataNode node)
    : ConeWeaponAttackLocationActionDescription(id, node)
{
    public float ArrowSpeed { get; } = node.GetFloat("arrow_speed");
}

/// <summary>A shot along a line that is marked on the ground and can be left in time.</summary>
public sealed class AimedShotLocationAction(
    AimedShotLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    CharacterModel? target
) : ConeWeaponAttackLocationAction<AimedShotLocationActionDescription>(description, context, owner, target)
{
    protected override void HitBehaviour(bool critical)
    {
        Context.LocationModel.Actions.AddAction(
            new MissArrowLocationAction(Context, Character, Description.ArrowSpeed, CharacterModel.RightHandPart)
        );
        base.HitBehaviour(critical);
    }
}
