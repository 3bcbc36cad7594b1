using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Vehicles;

public class ImpactReactionActionDescription(string id, DataNode node) : LocationActionDescriptionBase(id, node)
{
    /// <summary>The highest impact speed that does no damage.</summary>
    public float MinDamageSpeed { get; } = node.GetFloat("min_damage_speed");

    [DslField("angular_velocity_damage_divider")]
    public float AngularSpeedModifier { get; } = node.GetFloat("angular_velocity_damage_divider", 100);

    /// <summary>Returns the damaging part of the closing speed, between 0 and the vehicle's cap.</summary>
    public float GetImpactSpeed(TransportModel transport, Vector3 otherVelocity = default) =>
        Math.Min(GetExcessSpeed(transport, otherVelocity), GetSpeedCap(transport));

    /// <summary>Returns the force of an impact on something at rest, from 0 to 1.</summary>
    public float GetEnergy(TransportModel transport)
    {
        var (excess, range) = (GetExcessSpeed(transport, default), GetSpeedCap(transport) - MinDamageSpeed);
        return excess > 0 ? excess / Math.Max(excess, range) : 0;
    }

    static int GetSpeedCap(TransportModel transport) => transport.AmountOf("max_damage_speed").ToInt();

    float GetExcessSpeed(TransportModel transport, Vector3 otherVelocity)
    {
        var spin = AngularSpeedModifier == 0 ? 0 : transport.AngularVelocity / AngularSpeedModifier;
        return Math.Max(0, Vector3.Distance(transport.Velocity, otherVelocity) + spin - MinDamageSpeed);
    }
}

public class BuildingImpactReactionActionDescription(string id, DataNode node)
    : ImpactReactionActionDescription(id, node)
{
    [DslField(type: "amounts")]
    public string DamageAmountId { get; } = node.GetString("damage_amount_id");

    [DslField(type: "rewards")]
    public string LocationRewardId { get; } = node.GetString("location_reward_id");

    public virtual bool IsVulnerable(IBuilding building) => true;
}

public sealed class WallImpactReactionActionDescription(string id, DataNode node)
    : BuildingImpactReactionActionDescription(id, node)
{
    [DslField("max_vulnerable_grade")]
    public int MaximumVulnerableGrade { get; } = node.GetInt("max_vulnerable_grade");

    public override bool IsVulnerable(IBuilding building) =>
        building is GradeableBuilding wall && wall.GradeIndex <= MaximumVulnerableGrade;
}

/// <summary>A collision. It is resolved in OnInit and completes as soon as its view exists.</summary>
public abstract class ImpactLocationAction<TDescription>(TDescription description)
    : LocationActionBase<TDescription>(description)
    where TDescription : ImpactReactionActionDescription
{
    protected sealed override void OnStart() => Complete();

    /// <summary>The whole part of the reaction modifier applies here, and the modifier again in the vehicle.</summary>
    protected static void Damage(TransportModel transport, double damage) =>
        transport.HitTransport(damage.ToInt() * transport.AmountOf("damage_reaction_modifier").ToInt());
}

public sealed class TransportToCharacterImpactReactionLocationAction(
    ImpactReactionActionDescription description,
    BattleContext context,
    TransportModel owner,
    CharacterModel target
) : ImpactLocationAction<ImpactReactionActionDescription>(description)
{
    /// <summary>The victim reacts as if struck by this weapon.</summary>
    const string PresentationWeapon = "sledgehammer";

    public TransportModel TransportModel => owner;

    public CharacterModel Target => target;

    protected override void OnInit()
    {
        var speed = Description.GetImpactSpeed(owner, target.GetValue<Vector3>("speed"));
        var damage = WeaponStrike
            .ApplyArmor((owner.AmountOf("impact_attack_modifier") * speed).ToInt(), target)
            .ToInt();
        context.References.Weapons.TryGetValue(PresentationWeapon, out var weapon);
        target.Hit(
            damage,
            CharacterDamageHit.FromCharacter(
                owner.Driver,
                context.Player.Character,
                DamageDeliveryKind.Environment,
                owner.Id,
                owner.GetPosition(),
                weapon,
                hitState: 0
            )
        );
        WeaponStrike.WearArmor(target, 1);
        var arguments = context.CreateArguments();
        (arguments["character"], arguments["target"]) = (owner.Driver, target);
        (arguments["damage"], arguments["cleanliness_penalty"]) = (damage, 0);
        target.AvatarDescription.TakeDamageReward.Award(target, arguments);
        target.CheckAndMakeDrop();
    }
}

public sealed class CharacterToTransportImpactReactionLocationAction
    : ImpactLocationAction<ImpactReactionActionDescription>
{
    readonly CharacterModel owner;
    readonly TransportModel target;

    public CharacterToTransportImpactReactionLocationAction(
        ImpactReactionActionDescription description,
        BattleContext context,
        CharacterModel owner,
        TransportModel target
    )
        : base(description) => (this.owner, this.target) = (owner, target);

    protected override void OnInit()
    {
        var speed = Description.GetImpactSpeed(target, owner.GetValue<Vector3>("speed"));
        Damage(target, owner.Stats["impact_attack_modifier"].GetAmount() * speed);
    }
}

public sealed class StaticObjectToTransportImpactReactionLocationAction
    : ImpactLocationAction<ImpactReactionActionDescription>
{
    readonly TransportModel target;

    public StaticObjectToTransportImpactReactionLocationAction(
        ImpactReactionActionDescription description,
        BattleContext context,
        ILocationObject? owner,
        TransportModel target
    )
        : base(description) => this.target = target;

    protected override void OnInit() => Damage(target, Description.GetImpactSpeed(target));
}

/// <summary>A vehicle hits furniture or a wall. The location gets its reward even if the structure is too strong.</summary>
public sealed class TransportToBuildingImpactReactionLocationAction(
    BuildingImpactReactionActionDescription description,
    BattleContext context,
    TransportModel owner,
    IBuilding target
) : ImpactLocationAction<BuildingImpactReactionActionDescription>(description)
{
    protected override void OnInit()
    {
        var arguments = new Arguments
        {
            ["energy"] = (double)Description.GetEnergy(owner),
            ["transport"] = owner,
            ["building"] = target,
        };
        context.References.Rewards[Description.LocationRewardId].Award(context.LocationModel, arguments);
        var damage = context.References.Amounts[Description.DamageAmountId].Generate(owner, arguments).ToInt();
        if (Description.IsVulnerable(target))
            target.DamageBuilding(context.Player, context.LocationModel, damage, awardSiegeReward: true);
    }
}

public sealed class TransportDriverLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField(type: "location_actions")]
    public string InnerActionId { get; } = node.GetString("inner_action_id");
}

/// <summary>Hands an action from a vehicle to its driver, if it has one.</summary>
public sealed class TransportDriverLocationAction(
    TransportDriverLocationActionDescription description,
    BattleContext context,
    TransportModel owner,
    ILocationObject? target
) : LocationActionBase<TransportDriverLocationActionDescription>(description)
{
    protected override void OnInit()
    {
        if (owner.Driver is { } driver)
            context.AddAction(Description.InnerActionId, driver, target);
    }

    protected override void OnStart() => Complete();
}

sealed class TransportActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public TransportActionTypes()
    {
        Add<TransportToCharacterImpactReactionLocationAction>("transport_to_character_impact");
        Add<CharacterToTransportImpactReactionLocationAction>("character_to_transport_impact");
        Add<StaticObjectToTransportImpactReactionLocationAction>("static_object_to_transport_impact");
        Add<TransportToBuildingImpactReactionLocationAction>("transport_to_building_impact");
        Add<TransportToBuildingImpactReactionLocationAction, WallImpactReactionActionDescription>(
            "transport_to_wall_impact"
        );
        Add<TransportDriverLocationAction>("transport_driver");
        AddRecord<ImpactReactionActionDescription>("transport_to_loot_object_impact");
        AddRecord<SimpleLocationActionDescription>("impact_with_bike");
    }
}
