using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Combat.Projectiles;

public sealed class FlyProjectileLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>Metres per second.</summary>
    public double FlySpeed { get; } = node.GetDouble("fly_speed");

    /// <summary>Accepted in data but unused: the view record names the pool.</summary>
    public string Projectile { get; } = node.GetString("projectile");

    /// <summary>Started on arrival, with the same owner and target.</summary>
    [DslField(type: "location_actions")]
    public string DamageAction { get; } = node.GetString("damage_action");
}

/// <summary>Moves a lying weapon to a body part of the target, wherever that goes.</summary>
public sealed class FlyProjectileLocationAction(
    FlyProjectileLocationActionDescription description,
    BattleContext context,
    LyingObjectModel owner,
    CharacterModel target
) : LocationActionBase<FlyProjectileLocationActionDescription>(description)
{
    const float ArrivalDistance = 0.1f;

    public LyingObjectModel LyingObjectModel => owner;

    public CharacterModel Target => target;

    public int PartIndex { get; private set; }

    public Vector3 CurrentPosition => owner.Position;

    public Vector3 TargetPosition => target.GetPartPosition(PartIndex);

    public bool HasArrived { get; private set; }

    public override void Update(double deltaTime)
    {
        // Picked up in flight.
        if (!context.LocationModel.LocationObjects.TryGetIndex(owner, out _))
        {
            Complete();
            return;
        }
        var goal = TargetPosition;
        var speed = WeaponStrike.ValidSpeed((float)Description.FlySpeed, Description.Id);
        owner.Place(CurrentPosition.MoveTowards(goal, (float)(speed * deltaTime)), owner.Rotation);
        HasArrived = Vector3.Distance(goal, CurrentPosition) <= ArrivalDistance;
        CallOnUpdate(deltaTime);
        if (!HasArrived)
            return;
        context.AddAction(Description.DamageAction, owner, target);
        Complete();
    }

    protected override void OnInit() => PartIndex = WeaponStrike.ChooseBodyPart(target);
}

public sealed class ProjectileDamageLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>Flat: neither armour nor modifiers apply.</summary>
    public int Damage { get; } = node.GetInt("damage");
}

/// <summary>Hits the target with a lying weapon and removes the weapon. The hit is always credited to the player.</summary>
public sealed class ProjectileDamageLocationAction(
    ProjectileDamageLocationActionDescription description,
    BattleContext context,
    LyingObjectModel owner,
    CharacterModel target
) : LocationActionBase<ProjectileDamageLocationActionDescription>(description)
{
    /// <summary>Returns the weapon that a lying object holds in its "stack" component.</summary>
    public static WeaponDescription WeaponOf(LocationObjectModel projectile)
    {
        var stack =
            ((StackComponent)projectile.Description.GetComponent("stack")).GetStack()
            ?? throw new InvalidOperationException($"The projectile '{projectile.Id}' holds no weapon.");
        return projectile.Context.References.Items.Get<WeaponItemDescription>(stack.Id).WeaponDescription;
    }

    protected override void OnStart()
    {
        var weapon = WeaponOf(owner);
        var hitState = weapon.HitStateSelector.HitStates[weapon.HitStateSelector.GetCurrentHitState()];
        var strike = new WeaponStrike(context, context.Player.Character, weapon, target)
        {
            ProvokesRetaliation = false,
        };
        strike.Hit(target, Description.Damage, owner.Position, hitState, isDirect: false);
        strike.ResolveKill(target);
        context.LocationModel.LocationObjects.RemoveItem(owner);
        Complete();
    }
}
