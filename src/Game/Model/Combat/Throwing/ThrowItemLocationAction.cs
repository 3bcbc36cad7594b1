using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Combat.Throwing;

public sealed class ThrowItemLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>The tag of the equipment cell, which is also the id of its d-pad.</summary>
    [DslField("slot")]
    public string SlotId { get; } = node.GetString("slot");

    /// <summary>Origin of the raycast for walls, in the thrower's space.</summary>
    public Vector3 ThrowPointCheck { get; } = node.GetVector3("throw_point_check");

    public float CheckDistance { get; } = node.GetFloat("check_distance", 2);
}

/// <summary>
/// Throws the item that was aimed. The thrower is busy until the follow-through; the action lasts until the item expires.
/// The view simulates the flight and reports where it ended.
/// </summary>
public sealed class ThrowItemLocationAction(
    ThrowItemLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<ThrowItemLocationActionDescription>(description, context, owner, target)
{
    double elapsed;
    bool holdsCharacter;
    bool hasSwung;
    bool isInFlight;

    /// <summary>Raised if the wind-up ends after the button was released.</summary>
    public event Action? OnReadyToThrow;

    public event Action? OnThrowItem;

    /// <summary>Asks the view to write the item's "position" before it takes effect.</summary>
    public event Action? OnUpdatePosition;

    public event Action? OnTotalThrowTimeExpired;

    /// <summary>Null if the slot holds nothing that can be thrown, in which case the action ends at once.</summary>
    public InventoryStackDescription? InventoryStackDescription { get; } = FindThrowable(owner, description.SlotId);

    public ThrowableItem Item { get; private set; } = null!;

    /// <summary>The d-pad's direction at the release.</summary>
    public Vector3 Direction { get; private set; }

    /// <summary>The d-pad's deflection at the release.</summary>
    public float Deflection { get; private set; }

    /// <summary>
    /// True if a wall is right in front, or between a quick throw and its target. The throw is then only animated, and the character
    /// keeps the item.
    /// </summary>
    public bool IsBlocked { get; private set; }

    public bool IsReadyToSneakThrow { get; private set; }

    public bool IsReadyToThrow { get; private set; }

    public bool IsTotalThrowTimeExpired => !holdsCharacter;

    public ThrowDataDescription ThrowData => InventoryStackDescription!.ThrowDataDescription!;

    PrepareToThrowItemLocationAction? Aim =>
        Context
            .LocationModel.Actions.Current.OfType<PrepareToThrowItemLocationAction>()
            .FirstOrDefault(aim =>
                aim.Character == Character && !aim.IsComplete && aim.Description.ItemSlotId == Description.SlotId
            );

    internal static InventoryStackDescription? FindThrowable(CharacterModel character, string slot) =>
        character.TaggedEquip.GetValueOrDefault(slot)?.Stack?.GetDescription()
            is { ThrowDataDescription: not null } item
            ? item
            : null;

    public override void Update(double deltaTime)
    {
        if (!IsReadyToSneakThrow && !IsReadyToThrow)
        {
            // A cancelled aim will never become ready.
            if (Aim is null)
                Complete();
            return;
        }
        elapsed += deltaTime;
        CallOnUpdate(deltaTime);
        if (!hasSwung)
        {
            if (elapsed > (IsReadyToSneakThrow ? ThrowData.SneakThrowingTime : ThrowData.ThrowingTime))
                Throw();
            return;
        }
        if (elapsed > ThrowData.TotalThrowTime)
            EndRecovery();
        if (elapsed >= ThrowData.LifeTime)
            Land();
    }

    protected override void OnInit()
    {
        if (InventoryStackDescription is null || Aim is not { IsWorkWithDpadComplete: false } aim)
        {
            Complete();
            return;
        }
        (Direction, Deflection) = (aim.Dpad.Direction, aim.Dpad.Speed);
        Item = new ThrowableItem(InventoryStackDescription.Id, Character.Context);
        Item.Events.Location = Context.LocationModel;
        holdsCharacter = true;
        // In a danger zone, the player throws on the run.
        if (!DangerZones.Contain(Context, Character, Character.Position))
        {
            Character.ClearDpadSpeed();
            Activate(StateIds.CancelMoveAction);
        }
        Deactivate(StateIds.Default);
        Activate(StateIds.StartQuickDpadAction, StateIds.Busy);
        (IsReadyToSneakThrow, IsReadyToThrow) = (IsActive(StateIds.SneakThrow), IsActive(StateIds.ReadyToThrow));

        if (Deflection >= ThrowArc.MinDeflection)
            Character.Face(Character.Position + Direction);
        else
        {
            FaceTarget();
            IsBlocked = Target is not null && WeaponStrike.IsBlocked(Character.Position, Target.GetPosition());
        }
        IsBlocked |= CheckWalls();

        Observe(Character.States[StateIds.ReadyToThrow], OnReadinessChanged);
        Observe(Character.States[StateIds.Stun], () => InterruptIf(IsActive(StateIds.Stun)));
        Observe(Character.States[StateIds.DisableActions], BreakOff);
        var need = Character.Stats[StatIds.Defecate];
        Observe(need, () => InterruptIf(need.IsNeedAtMaximum()));
    }

    protected override void Completed()
    {
        if (holdsCharacter)
            FreeCharacter();
    }

    bool CheckWalls()
    {
        var rotation = Angles.ToRotation(Character.Rotation);
        return World.Current.Physics.Raycast(
            Character.Position + Vector3.Transform(Description.ThrowPointCheck, rotation),
            Vector3.Transform(Vector3.UnitZ, rotation),
            Description.CheckDistance,
            Layers.Mask(Layers.Obstacle, Layers.AttackCollider),
            out _
        );
    }

    void OnReadinessChanged()
    {
        if (IsReadyToThrow || IsReadyToSneakThrow || !IsActive(StateIds.ReadyToThrow))
            return;
        IsReadyToThrow = true;
        OnReadyToThrow?.Invoke();
    }

    void InterruptIf(bool condition)
    {
        if (condition && !hasSwung)
            Complete();
    }

    /// <summary>Lets the character go. An item that is ready to be thrown leaves the hand at once.</summary>
    void BreakOff()
    {
        if (!hasSwung && !IsReadyToSneakThrow && !IsReadyToThrow)
        {
            Complete();
            return;
        }
        if (!hasSwung)
            Throw();
        EndRecovery();
    }

    void EndRecovery()
    {
        if (!holdsCharacter)
            return;
        FreeCharacter();
        OnTotalThrowTimeExpired?.Invoke();
    }

    void Throw()
    {
        hasSwung = true;

        // The stack may have been moved or replaced since the aim began.
        if (
            IsBlocked
            || Character.IsDead
            || Character.TaggedEquip[Description.SlotId].Stack is not { } stack
            || stack.Id != Item.Id
        )
            return;
        InventoryStackDescription!.UseBehaviour.Use(
            new ItemUse(Context.Player, Context.LocationModel, Character, Character.Equip, stack)
        );
        isInFlight = true;
        // The view replaces this rough guess with the place where the flight ends.
        Item.Get<Vector3Property>(PropertyKeys.Position).Value =
            Deflection < ThrowArc.MinDeflection && Target is not null
                ? Target.GetPosition()
                : Character.Position
                    + Character.Forward
                        * float.Lerp(ThrowData.ThrowMinDistance, ThrowData.ThrowMaxDistance, Deflection);
        OnThrowItem?.Invoke();
    }

    void Land()
    {
        if (isInFlight)
        {
            OnUpdatePosition?.Invoke();
            Item.Events.CallUse(Character);
        }
        Complete();
    }

    void FreeCharacter()
    {
        holdsCharacter = false;
        Deactivate(StateIds.ReadyToThrow, StateIds.SneakThrow, StateIds.Busy);
        Activate(StateIds.Default);
    }
}

/// <summary>A thrown item strikes a character with the "collision_damage" of the weapon of the same id. Armour does not help.</summary>
public sealed class ThrowItemCollisionLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    CharacterModel? target
) : LocationObjectAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    public override void Update(double deltaTime) => Complete();

    protected override void OnStart()
    {
        if (Target is not CharacterModel { IsDead: false } victim)
            return;
        var (weapon, thrower) = (Context.References.Weapons[Owner.LocationObjectId], Context.Player.Character);
        var damage = weapon.GetStat("collision_damage").ToInt();
        victim.Hit(
            damage,
            CharacterDamageHit.FromCharacterWithoutRetaliationTarget(
                thrower,
                thrower,
                DamageDeliveryKind.Weapon,
                weapon.Id,
                victim.Position,
                weapon,
                0
            )
        );
        var arguments = Context.CreateArguments();
        (arguments["damage"], arguments["target"], arguments["cleanliness_penalty"]) = (damage, victim, 0);
        // A pot that bounces off has yet to burst.
        if (!victim.States["block_hits"].Activated)
            victim.AvatarDescription.TakeDamageReward.Award(victim, arguments);
        new WeaponStrike(Context, thrower, weapon, victim).ResolveKill(victim);
    }
}

sealed class ThrowActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public ThrowActionTypes()
    {
        Add<PrepareToThrowItemLocationAction>("prepare_to_throw_item");
        Add<ThrowItemLocationAction>("throw_item", "empty_throw_item");
        Add<ThrowItemCollisionLocationAction>("throw_item_collision");
        Add<LocationObjectRadiusAttackAction>("object_radius_attack");
    }
}
