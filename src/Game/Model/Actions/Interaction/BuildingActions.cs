/*
 * Runs character actions that work on structures or open collections. The timed ones share a base
 * class that adds up frame time until the described duration has passed, then calls OnWorkDone,
 * where a subclass demolishes or repairs the building. Their completion switches the Default state
 * back on. The collection actions have no work phase and complete as soon as they start; the one
 * for a player's collection opens its dialog itself. A type table at the end ties the action
 * classes to type names.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Actions.Interaction;

/// <summary>Works on a structure for a duration. A cancel ends it without any effect.</summary>
public abstract class BuildingWorkLocationAction(
    DurationLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    IBuilding target
) : CharacterLocationAction<DurationLocationActionDescription>(description, context, owner, target)
{
    double elapsed;

    public IBuilding Building => (IBuilding)Target!;

    public override ILocationObject? WorkTarget => Target;

    /// <summary>
    /// With a duration of 3 and ticks of 1, the first two calls return early and the third does the
    /// work, since 3 is not below 3. OnWorkDone runs before Complete, so subclasses act while the
    /// action is still running.
    /// </summary>
    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        if (elapsed < Description.Duration)
            return;
        OnWorkDone();
        Complete();
    }

    /// <summary>
    /// Called once the duration has elapsed. A cancel completes the action without passing through
    /// here, so lasting effects belong in this method and not in Completed.
    /// </summary>
    protected abstract void OnWorkDone();

    protected override void OnInit()
    {
        Character.ClearDpadSpeed();
        FaceTarget();
        Deactivate(StateIds.Stealth);
        CompleteOnChange(StateIds.CancelAction);
    }

    protected override void Completed() => Activate(StateIds.Default);
}

/// <summary>Takes a structure apart and awards the player its remove reward.</summary>
public sealed class DisassembleBuildingLocationAction(
    DurationLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    IBuilding target
) : BuildingWorkLocationAction(description, context, owner, target)
{
    /// <summary>Raised just before the structure is removed.</summary>
    public event Action? OnDisassemble;

    public event Action<IRewardResult>? OnDisassembled;

    /// <summary>
    /// Default stays off while the structure is taken apart; the inherited Completed switches it on
    /// again, after a cancel as well.
    /// </summary>
    protected override void OnInit()
    {
        Deactivate(StateIds.Default);
        base.OnInit();
    }

    /// <summary>
    /// The builder is asked three times because the structure can vanish or persist at each step.
    /// If it is already gone when the time is up, there is neither event nor reward. An
    /// OnDisassemble handler may remove it, in which case Demolish is skipped but the reward still
    /// follows. If it is still registered after Demolish, nothing is awarded.
    /// </summary>
    protected override void OnWorkDone()
    {
        var builder = Context.LocationModel.Builder;
        if (!builder.Contains(Building))
            return;
        OnDisassemble?.Invoke();
        if (builder.Contains(Building))
            builder.Demolish(Building);
        if (builder.Contains(Building))
            return;
        var arguments = CreateRuleArguments();
        arguments["building"] = Building;
        var result = Building.Description.RemoveReward.Award(Context.Player, arguments);
        OnDisassembled?.Invoke(result);
    }
}

public sealed class RepairFurnitureLocationAction(
    DurationLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    IBuilding target
) : BuildingWorkLocationAction(description, context, owner, target)
{
    protected override void OnWorkDone() => Building.Repair();
}

/// <summary>Completes immediately; the view opens the dialog of the structure's collection.</summary>
public class UseCollectionLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    IBuilding target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    public IBuilding Building => (IBuilding)Target!;

    protected override void OnInit()
    {
        FaceTarget();
        Deactivate(StateIds.Stealth);
    }

    protected override void OnStart() => Complete();
}

/// <summary>The collection of a bunker door, which can be used while sneaking.</summary>
public sealed class UseBunkerDoorCollectionLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    IBuilding target
) : UseCollectionLocationAction(description, context, owner, target)
{
    /// <summary>
    /// Leaves out the base call on purpose of the rule above: the base would switch Stealth off.
    /// </summary>
    protected override void OnInit() => FaceTarget();
}

public sealed class PlayerCollectionActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>
    /// Key into the player's Collections, looked up when the action starts.
    /// </summary>
    [DslField(type: "player_collections")]
    public string CollectionId { get; } = node.GetString("collection_id");
}

/// <summary>Opens the dialog of one of the player's collections.</summary>
public sealed class PlayerCollectionDialogLocationAction(
    PlayerCollectionActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<PlayerCollectionActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// The collection is passed to the dialog as an argument, so the dialog does not depend on this
    /// action, which completes right after opening it.
    /// </summary>
    protected override void OnStart()
    {
        FaceTarget();
        Deactivate(StateIds.Stealth);
        Context.DialogModelView.Open(
            "collection",
            new Dictionary<string, object?> { ["collection"] = Context.Player.Collections[Description.CollectionId] }
        );
        Complete();
    }
}

sealed class BuildingActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public BuildingActionTypes()
    {
        Add<DisassembleBuildingLocationAction>("disassemble_building");
        Add<RepairFurnitureLocationAction>("repair_furniture");
        Add<UseCollectionLocationAction>("use_collection");
        Add<UseBunkerDoorCollectionLocationAction>("use_bunker_door_collection");
        Add<PlayerCollectionDialogLocationAction>("player_collection");
    }
}
