/*
 * Lets characters break structures, by a direct blow or with a planted charge. Both start from a
 * shared tool action that finds a fitting tool, winds up, uses it once and recovers; the subclass
 * decides what the use does. A blow damages the structure at once. Planting instead queues a
 * separate charge action, which burns on its own time, hits structures first and characters after
 * a further delay. The charge marks its structure as bombed and records the pending damage for as
 * long as the fuse burns.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Items.Tools;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Combat.Sieges;

/// <summary>Applies a destruct tool to a structure: a wind-up, one use of the tool, and a recovery.</summary>
public abstract class SiegeToolLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    IBuilding target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    double elapsed;
    float recoveryTime;
    /// <summary>
    /// Set at the single use of the tool; from then on changes to the tool's cell no longer end the
    /// action.
    /// </summary>
    bool isUsed;

    public IBuilding Building => (IBuilding)Target!;

    /// <summary>Null if the character carries none of the structure's destruct tools; the action then does nothing.</summary>
    public ITool? Tool { get; private set; }

    /// <summary>Seconds from the start to the use of the tool.</summary>
    public float WindUpTime { get; private set; }

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        Character.ClearDpadSpeed();
        if (!isUsed && elapsed >= WindUpTime)
        {
            // Set before the use, because using the tool may change its cell, and OnCellChanged
            // would then end the action without its recovery.
            isUsed = true;
            // Something else may have broken the structure during the wind-up. The tool is then
            // not spent, but the recovery still runs.
            if (!Building.IsBroken)
            {
                Tool!.Use(
                    Character,
                    Context.CreateArguments(),
                    Building.Description.DestructTools[Tool.Description.Id]
                );
                OnToolUsed(Tool);
                // Comes after OnToolUsed, so that IsBroken already reflects this blow and picks
                // the louder-named Crash over Blow.
                if (IsPlayer)
                    Context.LocationModel.MakePlayerNoise(
                        Context.LocationModel.GetWorldPosition(Building),
                        Building.IsBroken ? PlayerNoise.Crash : PlayerNoise.Blow
                    );
            }
        }
        // Tested in the same update as the use, so a recovery of 0 ends the action at once. A
        // wind-up of 0.8 and a recovery of 0.4 end it at 1.2 seconds.
        if (isUsed && elapsed >= WindUpTime + recoveryTime)
            Complete();
    }

    protected abstract ITool CreateTool(ToolDescription tool, IInventoryStack stack);

    /// <summary>
    /// Runs after the tool has been used and before the noise is made.
    /// </summary>
    protected abstract void OnToolUsed(ITool tool);

    /// <summary>Returns the seconds added to the wind-up (X) and the recovery (Y).</summary>
    protected virtual Vector2 GetTimeOffsets(string toolId) => default;

    protected override void OnInit()
    {
        // Ends before any state is touched; Completed relies on Tool still being null in this
        // case.
        if (!Building.FindDestructTool(Character, out var stack, out var cell))
        {
            Complete();
            return;
        }
        var tool = Context.References.Tools[stack.Id];
        Tool = CreateTool(tool, stack);
        var speed = WeaponStrike.ValidSpeed(
            tool.SpeedModifier * (float)Character.Stats["gathering_speed_modifier"].GetAmount(),
            tool.Id
        );
        // Speed shortens the tool's own times but not the offsets: an offset of 0.2 and a start
        // time of 1 at speed 2 give 0.2 + 0.5 = 0.7 seconds.
        var offsets = GetTimeOffsets(tool.Id);
        (WindUpTime, recoveryTime) = (offsets.X + tool.StartTime / speed, offsets.Y + tool.EndingTime / speed);

        FaceTarget();
        CompleteOnChange(StateIds.DisableActions);
        Activate(StateIds.Busy);
        Deactivate(StateIds.Default, StateIds.Stealth);
        // Taking the tool away or swapping it during the wind-up ends the action. A change that
        // leaves the same stack object in the cell does not.
        cell.Changed += OnCellChanged;
        UnsubscribeLater(() => cell.Changed -= OnCellChanged);

        void OnCellChanged(IInventoryCell changed)
        {
            if (!isUsed && changed.Stack != stack)
                Complete();
        }
    }

    protected override void Completed()
    {
        // Without a tool OnInit never set the busy state, so there is nothing to undo.
        if (Tool is null)
            return;
        Deactivate(StateIds.Busy);
        Activate(StateIds.Default);
    }
}

/// <summary>One blow against a structure with a tool that wears.</summary>
public sealed class SiegeLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    IBuilding target
) : SiegeToolLocationAction(description, context, owner, target)
{
    /// <summary>Raised after the blow, with whether the structure broke.</summary>
    public event Action<bool, ITool>? OnDamaged;

    /// <summary>
    /// The stack must be one with durability, or the cast throws.
    /// </summary>
    protected override ITool CreateTool(ToolDescription tool, IInventoryStack stack) =>
        new TagDurabilityTool(tool, (IDurabilityInventoryStack)stack);

    /// <summary>
    /// Tools that the structure does not list get a zero vector, which leaves their times
    /// unchanged.
    /// </summary>
    protected override Vector2 GetTimeOffsets(string toolId) =>
        Building.Description.SiegeTimeOffsets.GetValueOrDefault(toolId);

    protected override void OnToolUsed(ITool tool)
    {
        // Damage comes before the event, whose first argument is the state after the blow.
        Building.DamageBuilding(Context.Player, Context.LocationModel, tool.Description.ToolDamage, IsPlayer);
        OnDamaged?.Invoke(Building.IsBroken, tool);
    }
}

/// <summary>Plants a blasting charge on a structure.</summary>
public sealed class StartSiegeC4LocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    IBuilding target
) : SiegeToolLocationAction(description, context, owner, target)
{
    protected override ITool CreateTool(ToolDescription tool, IInventoryStack stack) => new TagTool(tool, stack);

    protected override void OnStart() => Deactivate(StateIds.Pressed);

    protected override void OnToolUsed(ITool tool)
    {
        var blast = (SiegeC4LocationAction)Context.BuildAction("siege_c4", Owner, Building);
        // Must be set before the charge is added, because lighting the fuse copies it into the
        // structure's pending damage.
        blast.ToolDamage = tool.Description.ToolDamage;
        Context.LocationModel.Actions.AddAction(blast);
    }
}

public sealed class SiegeC4LocationActionDescription(string id, DataNode node) : LocationActionDescriptionBase(id, node)
{
    /// <summary>The length of the fuse in seconds.</summary>
    public float BuildingDamageDelay { get; } = node.GetFloat("building_damage_delay");

    /// <summary>Seconds after the structure is hit.</summary>
    public float CharactersDamageDelay { get; } = node.GetFloat("characters_damage_delay");

    /// <summary>
    /// Supplies the range, damage and hit states used against characters; structures take
    /// ToolDamage instead.
    /// </summary>
    [DslField(type: "weapons", Required = true)]
    public string WeaponId { get; } = node.GetString("weapon_id");

    [DslEntityScope(EntityScope.Location)]
    public IReward MakeReward { get; } = node.TryGetDescription<IReward>("make_reward");
}

/// <summary>A burning charge. It hits its structure and the furniture beside a wall, then everyone in range whom no wall shields.</summary>
public sealed class SiegeC4LocationAction(
    SiegeC4LocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    IBuilding target
) : CharacterLocationAction<SiegeC4LocationActionDescription>(description, context, owner, target), IDangerZone
{
    double elapsed;
    /// <summary>
    /// True until the structures are hit. It separates the two phases and keeps the structures from
    /// being hit twice.
    /// </summary>
    bool isBurning;

    /// <summary>Raised at the blast, with whether it will break the structure.</summary>
    public event Action<bool>? OnBeforeHit;

    public IBuilding Building => (IBuilding)Target!;

    /// <summary>
    /// Stored at creation, so the centre of the blast does not depend on the structure still
    /// standing.
    /// </summary>
    public Vector3 Position { get; } = context.LocationModel.GetWorldPosition(target);

    /// <summary>The damage to structures.</summary>
    public int ToolDamage { get; set; }

    /// <summary>Metres within which the blast hits characters.</summary>
    public float Radius => Context.References.WeaponStatAmounts["attack_range"].Generate(Weapon, null);

    /// <summary>Seconds from the start until characters are hit.</summary>
    public float BlastDelay => Description.BuildingDamageDelay + Description.CharactersDamageDelay;

    public bool CastCompleted { get; private set; }

    WeaponDescription Weapon => Context.References.Weapons[Description.WeaponId];

    public bool Endangers(Vector3 point, float margin = 0) => Vector3.Distance(point, Position) <= Radius + margin;

    /// <summary>
    /// With delays of 3 and 0.5, structures are hit just after second 3 and characters just after
    /// 3.5. If the second delay is 0, both happen in one update.
    /// </summary>
    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        if (isBurning && elapsed > Description.BuildingDamageDelay)
        {
            // Raised before the damage, while Health is still the old value: 50 damage against 40
            // health gives true.
            OnBeforeHit?.Invoke(ToolDamage >= Building.Health);
            HitBuildings();
        }
        if (isBurning || elapsed <= BlastDelay)
            return;
        HitCharacters();
        Complete();
    }

    protected override void OnInit()
    {
        Deactivate(StateIds.Stealth);
        SetBurning(true);
    }

    /// <summary>A charge that is left behind still breaks its wall.</summary>
    protected override void Completed()
    {
        // Only a charge that ends before its fuse runs out gets here still burning; after a normal
        // blast the flag is already false. Characters are not hit on this path.
        if (isBurning)
            HitBuildings();
    }

    /// <summary>
    /// Keeps the flag, the structure's bombed property and its pending damage in step, so change
    /// them only through here.
    /// </summary>
    void SetBurning(bool value)
    {
        Building.GetProperty<BoolProperty>(PropertyKeys.IsBombed).Value = isBurning = value;
        Building.PendingDamage = value ? ToolDamage : 0;
    }

    void HitBuildings()
    {
        var location = Context.LocationModel;
        // Put out first, so that the pending damage is cleared before the real damage lands and
        // Completed does not repeat the hit.
        SetBurning(false);
        Description.MakeReward.Award(location);
        List<IBuilding> victims = [Building];
        // A wall has a cell on either side, and each adds at most one piece of furniture, so a
        // wall charge hits up to three structures. Any other target is hit alone.
        if (location.Builder.Walls.ContainsBuilding(Building))
            for (var side = 0; side < 2; side++)
            {
                var cell = WallLattice.WallToFoundamentCoords(Building.X, Building.Y, side);
                victims.AddRange(location.Builder.Furnitures.Where(piece => (piece.X, piece.Y) == cell).Take(1));
            }
        foreach (var victim in victims)
            victim.DamageBuilding(Context.Player, location, ToolDamage, IsPlayer);
    }

    void HitCharacters()
    {
        CastCompleted = true;
        // Built with no single target, since the victims come from Explode.
        var strike = new WeaponStrike(Context, Character, Weapon, null) { WearsArmor = false };
        var hitState = Weapon.HitStateSelector.HitStates[Weapon.HitStateSelector.GetCurrentHitState()];
        foreach (var victim in strike.Explode(Radius, Position))
        {
            // Dead characters in range are passed over, so they are neither hit nor resolved as
            // kills again.
            if (victim.IsDead)
                continue;
            strike.Hit(
                victim,
                strike.CalculateDamage(strike.GetStatAmount("damage"), victim, critical: false),
                Position,
                hitState,
                isDirect: false
            );
            strike.ResolveKill(victim);
        }
    }
}

/// <summary>
/// Ties the ids in data to these actions; "siege_c4" must stay the same as the id that planting
/// passes to BuildAction.
/// </summary>
sealed class SiegeActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public SiegeActionTypes()
    {
        Add<SiegeLocationAction>("siege");
        Add<StartSiegeC4LocationAction>("start_siege_c4");
        Add<SiegeC4LocationAction>("siege_c4");
    }
}
