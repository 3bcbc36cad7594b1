/*
 * Supplies combat pieces: location actions, a thrown weapon's flight and hit, a reward that
 * spreads loot over furniture, a trap record and a weapon stat view. An action begins its work in
 * OnInit or OnStart, may go on in Update, and ends by calling Complete; cleanup belongs in
 * Completed. A thrown weapon takes two actions in turn, the first moving the lying object and the
 * second dealing damage and removing it. The tables at the end link text ids to these types.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Combat.Traps;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Unused;

public sealed class ApplyEffectLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField(type: "effects", Required = true)]
    public string EffectId { get; } = node.GetString("effect_id");

    /// <summary>
    /// In the unit of the deltaTime passed to Update, which is summed and compared with it.
    /// </summary>
    public double Delay { get; } = node.GetDouble("delay");
}

/// <summary>Applies an effect to the owner after a delay, unless it is cancelled first.</summary>
public sealed class ApplyEffectLocationAction(
    ApplyEffectLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<ApplyEffectLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Time summed over the updates so far; the effect is due once it exceeds Delay.
    /// </summary>
    double elapsed;

    /// <summary>
    /// Raised only when the cancel state ends the action, not when the effect has been applied.
    /// </summary>
    public event Action? OnCancelled;

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        // The delay must be exceeded, not just reached. With a Delay of 1 and steps of 0.5, the
        // second update stands at 1.0 and still waits, and the third applies the effect at 1.5.
        // Even a Delay of 0 needs one update with a positive step.
        if (elapsed <= Description.Delay)
            return;
        // The attribution names no attacker and no weapon and gives no side credit, so harm done
        // by the effect counts as coming from the environment.
        Character.AddEffect(
            Description.EffectId,
            new DamageAttribution(
                null,
                DamageCreditSide.None,
                DamageActorKind.None,
                DamageDeliveryKind.Environment,
                null
            )
        );
        Complete();
    }

    /// <summary>
    /// Watches the cancel state from the outset, so the action can end at any point of the delay.
    /// Listeners hear of the cancellation before Complete is called, while the action has not yet
    /// ended.
    /// </summary>
    protected override void OnInit() =>
        Observe(
            Character.States[StateIds.CancelAction],
            () =>
            {
                OnCancelled?.Invoke();
                Complete();
            }
        );

    /// <summary>
    /// Puts the character in the default state however the action ended, after the effect as well
    /// as after a cancellation.
    /// </summary>
    protected override void Completed() => Activate(StateIds.Default);
}

public sealed class NoMissPlayerLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField(type: "states", Required = true)]
    public string NoMissStateId { get; } = node.GetString("no_miss_state_id");
}

/// <summary>Gives the player a state for weapon rules to test, until they move or change weapon.</summary>
public sealed class NoMissPlayerLocationAction(
    NoMissPlayerLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
)
    : CharacterLocationAction<NoMissPlayerLocationActionDescription>(
        description,
        context,
        context.Player.Character,
        target ?? owner
    )
{
    /// <summary>
    /// Whatever is set up here must be undone in Completed. The character needs a weapon cell,
    /// since the code relies on it not being null.
    /// </summary>
    protected override void OnInit()
    {
        // The character is the player's own, whoever owns the action, because the constructor
        // passes it to the base class. The given owner serves only as the target when none is
        // supplied.
        Activate(Description.NoMissStateId);
        Character.OnChangePosition += OnMoved;
        Character.WeaponCell!.StackAdded += OnWeaponChanged;
        Character.WeaponCell.StackRemoved += OnWeaponChanged;
    }

    /// <summary>
    /// Mirrors OnInit step by step. A handler left attached would call Complete on an action that
    /// has ended, and a state left active would keep its benefit after the player has moved.
    /// </summary>
    protected override void Completed()
    {
        Character.OnChangePosition -= OnMoved;
        Character.WeaponCell!.StackAdded -= OnWeaponChanged;
        Character.WeaponCell.StackRemoved -= OnWeaponChanged;
        Deactivate(Description.NoMissStateId);
    }

    void OnMoved(Vector3 from, Vector3 to, bool sendEvent, bool strictConfirm)
    {
        // Position events whose two ends are equal are ignored, so an update that does not move
        // the player keeps the state.
        if (from != to)
            Complete();
    }

    /// <summary>
    /// Serves both cell events, so either putting a weapon in or taking one out ends the action.
    /// </summary>
    void OnWeaponChanged(IInventoryCell cell, IInventoryStack stack) => Complete();
}

public sealed class IncSpeedTrapLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>The amount that gives the speed factor.</summary>
    [DslField(type: "amounts", Required = true)]
    public string SlowAmountId { get; } = node.GetString("slow_amount_id");
}

public sealed class IncSpeedTrapLocationAction(
    IncSpeedTrapLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<IncSpeedTrapLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Does its work at once and completes, so the action itself measures no time. What it changes
    /// on the character lasts beyond it; DecSpeedTrapLocationAction makes the opposite call.
    /// </summary>
    protected override void OnStart()
    {
        // The amount is generated for the player, even when the character slowed is someone else,
        // so it must make sense with the player as its entity.
        Character.IncSpeedTrapState(
            (float)Context.References.Amounts[Description.SlowAmountId].Generate(Context.Player)
        );
        Complete();
    }
}

public sealed class DecSpeedTrapLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Needs no amount, unlike its counterpart, and therefore makes do with the simple description.
    /// </summary>
    protected override void OnStart()
    {
        Character.DecSpeedTrapState();
        Complete();
    }
}

/// <summary>An attack that closes in on its target. No action is registered under its type.</summary>
public sealed class FollowWeaponAttackLocationActionDescription(string id, DataNode node)
    : WeaponAttackLocationActionDescription(id, node)
{
    public float FollowDistance { get; } = node.GetFloat("follow_distance");
}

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
    /// <summary>
    /// Distance to the goal, bounds included, at which the weapon counts as having arrived.
    /// </summary>
    const float ArrivalDistance = 0.1f;

    public LyingObjectModel LyingObjectModel => owner;

    public CharacterModel Target => target;

    /// <summary>
    /// Chosen once, in OnInit, so the weapon keeps heading for the same body part throughout the
    /// flight.
    /// </summary>
    public int PartIndex { get; private set; }

    public Vector3 CurrentPosition => owner.Position;

    /// <summary>
    /// Worked out anew on each read, so it follows the target's movements.
    /// </summary>
    public Vector3 TargetPosition => target.GetPartPosition(PartIndex);

    /// <summary>
    /// Updated before the update event is raised, so listeners can already see the arrival during
    /// the last call.
    /// </summary>
    public bool HasArrived { get; private set; }

    /// <summary>
    /// Moves the weapon by speed times deltaTime towards the body part. At a speed of 20 and a step
    /// of 0.05 it covers 1; starting 1.05 away, it ends 0.05 from the goal, which is within the
    /// arrival distance.
    /// </summary>
    public override void Update(double deltaTime)
    {
        // Picked up in flight.
        if (!context.LocationModel.LocationObjects.TryGetIndex(owner, out _))
        {
            // Ends the flight without starting the damage action, so a weapon that has left the
            // location hits nobody.
            Complete();
            return;
        }
        // Read once per update, so the move and the arrival test use the same point.
        var goal = TargetPosition;
        var speed = WeaponStrike.ValidSpeed((float)Description.FlySpeed, Description.Id);
        owner.Place(CurrentPosition.MoveTowards(goal, (float)(speed * deltaTime)), owner.Rotation);
        HasArrived = Vector3.Distance(goal, CurrentPosition) <= ArrivalDistance;
        CallOnUpdate(deltaTime);
        if (!HasArrived)
            return;
        // Started only after listeners have been told of the arrival, and before this action
        // completes. The weapon is still in the location at this point, as the damage action needs
        // its position and its stack.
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
        // The description must have a "stack" component of type StackComponent, and the stack must
        // name a weapon item. A missing stack is reported with the projectile's id.
        var stack =
            ((StackComponent)projectile.Description.GetComponent("stack")).GetStack()
            ?? throw new InvalidOperationException($"The projectile '{projectile.Id}' holds no weapon.");
        return projectile.Context.References.Items.Get<WeaponItemDescription>(stack.Id).WeaponDescription;
    }

    protected override void OnStart()
    {
        var weapon = WeaponOf(owner);
        // The selector gives both the list of hit states and the index of the current one.
        var hitState = weapon.HitStateSelector.HitStates[weapon.HitStateSelector.GetCurrentHitState()];
        // The strike is made in the name of the player's character, not of whoever threw the
        // weapon, and is marked so as not to provoke retaliation.
        var strike = new WeaponStrike(context, context.Player.Character, weapon, target)
        {
            ProvokesRetaliation = false,
        };
        // Order matters here: the hit uses the weapon's position, the kill is resolved once the
        // damage has been dealt, and only then is the weapon removed.
        strike.Hit(target, Description.Damage, owner.Position, hitState, isDirect: false);
        strike.ResolveKill(target);
        context.LocationModel.LocationObjects.RemoveItem(owner);
        Complete();
    }
}

/// <summary>
/// Scatters one of the player's named inventories over random empty cells of a base's furniture, and empties it.
/// </summary>
[DslEntityScope(EntityScope.Player), DslRequiresArgument("location")]
public sealed class ShareRevengeInventoryReward(DataNode node) : Reward(node)
{
    [DslField(type: "player_inventories")]
    readonly string inventoryId = node.GetString("inventory_id");

    /// <summary>
    /// Description ids of the furniture that may receive items; pieces of other kinds are passed
    /// over.
    /// </summary>
    [DslField(type: "builder_furnitures")]
    readonly List<string> buildingsId = node.GetStringList("buildings_id");

    /// <summary>
    /// Moves stacks one by one into cells drawn at random. With five stacks and three empty cells,
    /// the first three stacks in cell order are handed to drawn cells, and the other two go when
    /// the inventory is cleared.
    /// </summary>
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var source = entity.PlayerInventory(inventoryId);
        // Collects the cells that are empty before anything moves. The "location" argument must be
        // present, as its absence is not handled.
        var candidates = arguments
            .GetEntity("location")!
            .Builder()
            .Furnitures.Where(piece => buildingsId.Contains(piece.Description.Id))
            .SelectMany(piece => Slots(piece.Bag()))
            .Where(slot => slot.Inventories.InventoryParts[slot.Part].Cells[slot.Cell].IsEmpty)
            .ToList();
        // Take limits the stacks to the number of free cells, so the draw below always has a cell
        // to choose from. ToList fixes the selection first, because dragging changes the very
        // cells that the filter reads.
        foreach (
            var from in Slots(source)
                .Where(slot => !source.InventoryParts[slot.Part].Cells[slot.Cell].IsEmpty)
                .Take(candidates.Count)
                .ToList()
        )
        {
            var index = RandomSource.World.Range(0, candidates.Count);
            var to = candidates[index];
            // A drawn cell leaves the list, so no later stack can be sent to it.
            candidates.RemoveAt(index);
            source.DragItemTo(from.Part, from.Cell, to.Inventories, to.Part, to.Cell, create: false);
        }
        // Runs even if no furniture had room, so the inventory is emptied in every case and the
        // reward cannot hand out the same items twice.
        source.ClearCells();
        return EmptyRewardResult.Instance;
    }

    /// <summary>
    /// Flattens an inventory into addresses of part index and cell index, part by part. The
    /// sequence is lazy, so the callers' ToList calls decide when the cells are really read.
    /// </summary>
    static IEnumerable<(IInventories Inventories, int Part, int Cell)> Slots(IInventories inventories) =>
        inventories.InventoryParts.SelectMany(
            (part, index) => part.Cells.Select((_, cell) => (inventories, index, cell))
        );
}

/// <summary>A trap that activates a state on characters.</summary>
public sealed class StateActivatorDescription(string id, DataNode node) : TrapDescription(id, node)
{
    [DslField(type: "states")]
    public string State { get; } = node.GetString("state");

    /// <summary>The avatars that are affected.</summary>
    [DslField("avatars", "avatars")]
    public HashSet<string> AvatarsFilter { get; } = node.GetHashSetList("avatars");
}

public sealed class InverseWeaponStatAmountView(string id, DataNode node) : SimpleWeaponStatAmountView(id, node)
{
    /// <summary>
    /// Changes just this flag; the data fields and the rest of the view are inherited.
    /// </summary>
    public override bool Inverse => true;
}

/// <summary>
/// The two types fit together: projectile_damage takes the same kinds of owner and target as
/// fly_projectile, so an action of that type can be named in DamageAction.
/// </summary>
sealed class UnusedProjectileTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public UnusedProjectileTypes()
    {
        Add<FlyProjectileLocationAction>("fly_projectile");
        Add<ProjectileDamageLocationAction>("projectile_damage");
    }
}

sealed class UnusedAttackTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public UnusedAttackTypes()
    {
        // Registers a description on its own, whereas Add in the neighbouring tables names an
        // action type.
        AddRecord<FollowWeaponAttackLocationActionDescription>("follow_attack");
    }
}

sealed class UnusedSiegeRewardTypes : TypeTable<IReward>
{
    public UnusedSiegeRewardTypes()
    {
        Add<ShareRevengeInventoryReward>("share_revenge_inventory");
    }
}

sealed class UnusedAbilityTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public UnusedAbilityTypes()
    {
        Add<ApplyEffectLocationAction>("apply_effect");
        Add<NoMissPlayerLocationAction>("no_miss_player");
        Add<IncSpeedTrapLocationAction>("inc_speed_trap");
        Add<DecSpeedTrapLocationAction>("dec_speed_trap");
    }
}

sealed class UnusedTrapDescriptionTypes : TypeTable<TrapDescription>
{
    public UnusedTrapDescriptionTypes()
    {
        Add<StateActivatorDescription>("state_activator");
    }
}

sealed class UnusedWeaponStatAmountViewTypes : TypeTable<IWeaponStatAmountView>
{
    public UnusedWeaponStatAmountViewTypes()
    {
        Add<InverseWeaponStatAmountView>("inverse");
    }
}
