/*
 * Adds data-driven content to a location: events, a spawn position, decor views, object
 * components, an amount, and rewards that create, fill or remove objects. Rewards change the
 * location's collections in Award and return an empty result. Components are reached through an
 * object's description, so their methods take the location and the object as arguments to know
 * whose value is meant. FakeTriggerComponent and RepeatAmountLocationEvent are the exceptions that
 * keep changing state in their own fields. The type tables at the end bind names in data to these
 * classes.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities.Collections;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Events;
using Emberhold.Game.Model.Locations.Generation;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Model.Rules.Randoms;

namespace Emberhold.Game.Unused;

/// <summary>
/// Amount is a level that RepeatAmountLocationEvent evaluates again on each update and compares
/// with the last one, not a fixed number of repetitions.
/// </summary>
public sealed class RepeatAmountLocationEventDescription(string id, DataNode node)
    : SingleLocationEventDescription(id, node)
{
    public IAmount Amount { get; } = node.GetAmount("amount");
}

public sealed class PeriodCountRequirementLocationEventDescription(string id, DataNode node)
    : PeriodLocationEventDescription(id, node)
{
    /// <summary>
    /// Defaults to 0, with which AllowsMore refuses from the start, because 0 &gt; 0 is false.
    /// </summary>
    public IAmount Count { get; } = node.GetAmount("count", 0);

    /// <summary>
    /// The limit is exclusive: with Count at 3, counts of 0, 1 and 2 allow one more and 3 does not.
    /// Count is generated on each call, so the limit can move as the player's state changes.
    /// </summary>
    public override bool AllowsMore(Player player, int count) => Count.Generate(player) > count;
}

/// <summary>Fires once for each unit by which its amount grows after the delay.</summary>
public sealed class RepeatAmountLocationEvent(RepeatAmountLocationEventDescription description)
    : LocationEvent<RepeatAmountLocationEventDescription>(description)
{
    /// <summary>
    /// Sum of all time steps; it is not reset after the event fires.
    /// </summary>
    double elapsed;
    /// <summary>
    /// The level of the amount already dealt with, not the number of times the event has fired.
    /// </summary>
    double count;

    public override void Update(Player player, LocationModel location, double deltaTime)
    {
        // Example with a delay of 10: at 4 the amount is 5, so count becomes 5 and nothing fires.
        // After the delay the amount rises to 7, and two successful updates fire, taking count to
        // 6 and then 7. If the amount later falls to 3, count follows it down, and growth is
        // measured from 3.
        elapsed += deltaTime;
        var amount = Description.Amount.Generate(player);
        // Up to and including the delay, count simply follows the amount, so growth in that time
        // never fires. Afterwards this branch only lets count follow a falling amount.
        if (elapsed <= Description.Delay || count >= amount)
            count = amount;
        else if (Description.Check(player, location) && Roll(player))
        {
            // Rises by one per update, so a jump of several units is spread over several updates.
            // When the check or the roll fails, count stays behind the amount and the next update
            // tries again.
            count++;
            MakeAction(player, location);
        }
    }
}

/// <summary>Anywhere on a circle around the player.</summary>
public sealed class NearPlayerSpawnPosition(DataNode node) : LocationSpawnPosition(node)
{
    readonly float radius = node.GetFloat("radius");

    /// <summary>
    /// The character's position is read on each call, so the circle moves with the player.
    /// </summary>
    public override Vector3 Generate(Player player, LocationModel location) =>
        player.Character.Position + RandomDirection() * radius;
}

/// <summary>
/// Adds only data to the decor view: the id of a trigger and the id of a sound.
/// </summary>
public sealed class FarmBarnGateView(string id, DataNode node) : LocationDecorObjectView(id, node)
{
    public string OpenTriggerId { get; } = node.GetString("open_trigger_id");

    [DslField(type: "audio_views")]
    public string SoundDoubleHit { get; } = node.GetString("sound_double_hit");
}

/// <summary>Several boxes that feed one trigger.</summary>
public sealed class LocationMultiTriggerView(string id, DataNode node) : LocationDecorObjectView(id, node)
{
    /// <summary>
    /// Built once, one item per node and in the order of the data; an empty list gives no boxes.
    /// </summary>
    public List<LocationMultiTriggerItemView> Colliders { get; } =
        node.GetNodeList("colliders").ConvertAll(static box => new LocationMultiTriggerItemView(box));
}

/// <summary>A box in the decor's local space.</summary>
public sealed class LocationMultiTriggerItemView(DataNode node)
{
    public Vector3 Center { get; } = node.GetVector3("center");

    public Vector3 Size { get; } = node.GetVector3("size");
}

/// <summary>
/// Award casts the entity to LocationModel, so the reward has to be given to a location; any other
/// entity makes the cast throw.
/// </summary>
[DslEntityScope(EntityScope.Location)]
public sealed class CreateLootObject(DataNode node) : Reward(node)
{
    [DslField(type: "loot_objects")]
    readonly string lootObject = node.GetString("loot_object");

    /// <summary>Prevents a second container with the same id.</summary>
    readonly bool unique = node.GetBool("unique");

    /// <summary>Initial state in save format, such as the position.</summary>
    readonly DataNode initData = node.TryGetNode("init_data");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var containers = ((LocationModel)entity).LootObjects;
        // Without unique, each award adds another container under the same id. With it, an
        // existing one is left as it is and initData is not applied to it.
        if (!unique || !containers.ContainsKey(lootObject))
            containers.Create(lootObject, initData);
        return EmptyResult();
    }
}

/// <summary>Removes the first container with the id.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class RemoveLootObjectReward(DataNode node) : Reward(node)
{
    [DslField(type: "loot_objects")]
    readonly string lootObject = node.GetString("loot_object");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var containers = ((LocationModel)entity).LootObjects;
        // The pattern fails on an empty list, so a missing container is no error. With three
        // containers under the id, one award leaves two.
        if (containers[lootObject] is [var first, ..])
            containers.RemoveItem(first);
        return EmptyResult();
    }
}

/// <summary>
/// Moves everything that the "character" argument carries and wears into the location's first container with the id.
/// Items that do not fit are destroyed.
/// </summary>
[DslRequiresArgument("location")]
public sealed class PutInventoryToLootObjectReward(DataNode node) : Reward(node)
{
    [DslField(type: "loot_objects")]
    readonly string lootObject = node.GetString("loot_object");

    /// <summary>
    /// Works only from the arguments and ignores the entity it is awarded to. The "location"
    /// argument must be present, as it is read before anything is tested.
    /// </summary>
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var containers = ((LocationModel)arguments.GetEntity("location")!).LootObjects;
        // Without a container or a "character" argument the reward stops here, before the
        // character's items are touched.
        if (containers[lootObject] is not [var container, ..] || !arguments.ContainsKey("character"))
            return EmptyResult();
        var character = arguments.GetEntity("character")!;
        // The bag goes first, so when room is short its items take the space ahead of the
        // equipment.
        foreach (var source in new[] { character.Bag(), character.Equipment() })
        {
            // Clones are added, so the container shares no stack object with the source that is
            // cleared next.
            foreach (var stack in source.GetLoot(new HashSet<string>()))
                container.Inventories.Add(stack.Clone());
            // Must follow the inner loop, which still reads the source. It runs whatever Add
            // achieved.
            source.ClearCells();
        }
        return EmptyResult();
    }
}

/// <summary>Takes its initial value from a named amount, evaluated on the player.</summary>
public sealed class LocationSbyteAmountObjectComponent(string id, DataNode node)
    : LocationSbyteObjectComponent(id, node)
{
    /// <summary>
    /// Evaluated on the player alone, so the object that carries the component has no influence on
    /// its initial value.
    /// </summary>
    [DslField(type: "amounts"), DslEntityScope(EntityScope.Player)]
    readonly string amountId = node.GetString("amount_id");

    /// <summary>
    /// Values from -128 to 127 are kept. Others wrap around without an exception, so 200 becomes
    /// -56.
    /// </summary>
    protected override sbyte GetInitialAmount(LocationModel location) =>
        unchecked((sbyte)location.Context.References.Amounts[amountId].Generate(location.Context.Player).ToInt());
}

/// <summary>
/// The initial value is a constant from the data, unlike the computed one of
/// LocationSbyteAmountObjectComponent. Current values are kept in the location's FloatDataItems,
/// not in the component.
/// </summary>
public sealed class LocationFloatObjectComponent(string id, DataNode node)
    : LocationDataItemObjectComponent<float>(id, node, node.GetFloat("amount"))
{
    protected override DataItemsBase<float> GetStore(LocationModel location) => location.FloatDataItems;
}

/// <summary>The value of an sbyte component of the "location_object" argument.</summary>
[DslRequiresArgument("location", "location_object")]
public sealed class ComponentSbyteAmount(DataNode node) : Amount(node)
{
    [DslField(type: "location_object_component_slots")]
    readonly string componentId = node.GetString("component_id");

    /// <summary>
    /// Reads from the two arguments and ignores the entity. The slot must hold a
    /// LocationSbyteObjectComponent or a subclass such as LocationSbyteAmountObjectComponent, or
    /// the cast throws.
    /// </summary>
    public override double Generate(IEntity entity, IArguments arguments)
    {
        var locationObject = (LocationObjectModel)arguments.GetObject("location_object")!;
        var component = (LocationSbyteObjectComponent)locationObject.Description.GetComponent(componentId);
        return component.GetAmount((LocationModel)arguments.GetEntity("location")!, locationObject);
    }
}

/// <summary>Places an object, such as a letter, in the location.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class CreateLyingObjectReward(DataNode node) : Reward(node)
{
    [DslField(type: "location_objects")]
    readonly string objectId = node.GetString("object_id");

    /// <summary>Initial state in save format, such as the position.</summary>
    [DslField("set", Required = true)]
    readonly DataNode state = node.GetNode("set");

    /// <summary>Prevents a second object with the same id.</summary>
    readonly bool unique = node.GetBool("unique");

    /// <summary>
    /// Run in list order on the new object, after it has joined the collection.
    /// </summary>
    readonly List<IObjectComponentFiller> fillers = node.GetDescriptionList<IObjectComponentFiller>("fillers");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var objects = entity.LocationObjects();
        // A duplicate under unique is reported as a client error and nothing is placed, whereas
        // CreateLootObject skips it silently. Without unique, the existing objects are not looked
        // at.
        if (unique && objects.ContainsKey(objectId))
            AnalyticsService.TrackClientError($"CreateLyingObjectReward::OnAward Object {objectId} already exists");
        else
        {
            var description = entity.Context.References.LocationObjectDescriptions[objectId];
            // The description's ModelType decides the class that is built, and the next free index
            // becomes the new object's key, so several objects can share one description.
            var created = FactoryManager.Factory.Build<LocationObjectModel>(
                description.ModelType,
                objects.GetNextStringIndex(),
                entity.Context,
                description,
                state
            );
            // Added before the fillers run, so they work on an object that the location already
            // contains.
            objects.AddItem(created);
            foreach (var filler in fillers)
                filler.FillFromData((LocationModel)entity, created);
        }
        return EmptyResult();
    }
}

/// <summary>Removes the first object with the id.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class RemoveLyingObjectReward(DataNode node) : Reward(node)
{
    [DslField(type: "location_objects")]
    readonly string objectId = node.GetString("object_id");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var objects = entity.LocationObjects();
        // Does nothing when no object has the id. Further objects with the same id stay and need
        // one award each.
        if (objects[objectId] is [var first, ..])
            objects.RemoveItem(first);
        return EmptyResult();
    }
}

/// <summary>A reference to a resource of the location.</summary>
public sealed class LocationResourceComponent(string id, DataNode node) : ObjectComponent(id, node)
{
    /// <summary>
    /// Only the id is kept here; the caller has to look the resource up itself.
    /// </summary>
    [DslField(type: "resources")]
    readonly string resourceId = node.GetString("resource_id");

    public string GetLocationResourceId() => resourceId;
}

/// <summary>A trigger per object, removed with the object.</summary>
public class LocationObjectTriggerComponent(string id, DataNode node) : LocationTriggerComponent(id, node)
{
    /// <summary>
    /// The id is derived from the object as well as from TriggerId, so objects that share this
    /// component do not share a trigger.
    /// </summary>
    public override string GetTriggerId(LocationObjectModel locationObject) => GetPropertyId(locationObject, TriggerId);

    /// <summary>
    /// Uses the same id as reading and setting do. If GetTriggerId gave a different result here,
    /// the trigger would stay behind in the location.
    /// </summary>
    public override void ClearData(IEntity location, LocationObjectModel locationObject) =>
        ((LocationModel)location).RemoveTrigger(GetTriggerId(locationObject));
}

/// <summary>An unsaved flag shared by all objects that use the component.</summary>
public sealed class FakeTriggerComponent(string id, DataNode node) : ObjectComponent(id, node), ITriggerComponent
{
    bool trigger;

    /// <summary>
    /// Raised on each SetTrigger, even when the value stays the same.
    /// </summary>
    public event Action<bool>? TriggerChanged;

    public string GetTriggerId(LocationObjectModel locationObject) => "";

    /// <summary>
    /// Both arguments are ignored, which is why all objects with this component get the same
    /// answer.
    /// </summary>
    public bool CheckTrigger(LocationModel location, LocationObjectModel locationObject) => trigger;

    public void SetTrigger(LocationModel location, LocationObjectModel locationObject, bool value)
    {
        // Stored before the event is raised, so a handler that calls CheckTrigger sees the new
        // value.
        trigger = value;
        TriggerChanged?.Invoke(value);
    }

    /// <summary>Clears the flag without raising <see cref="TriggerChanged"/>.</summary>
    public void Reset() => trigger = false;
}

/// <summary>A weighted table of ids.</summary>
public sealed class RandomIdObjectComponent(string id, DataNode node) : LocationObjectTriggerComponent(id, node)
{
    /// <summary>
    /// Ids with their weights. The order matters, because GetRandomId gets an index from
    /// Weights.Pick and reads the id back at that index. A negative index means that nothing was
    /// picked.
    /// </summary>
    readonly OrderedDictionary<string, int> items = node.GetIntDictionary("items");

    /// <summary>Returns an empty string for an empty table.</summary>
    public string GetRandomId() =>
        Weights.Pick(items, item => item.Value, RandomSource.World.Value) is >= 0 and var index
            ? items.GetAt(index).Key
            : "";
}

/// <summary>Places further objects. The scene sets the trigger once it has done so.</summary>
public sealed class InsertLocationObjectsComponent(string id, DataNode node) : LocationObjectTriggerComponent(id, node)
{
    /// <summary>
    /// Awarded to the player as the last step, when the new object is already in the location.
    /// </summary>
    [DslField(type: "rewards"), DslEntityScope(EntityScope.Player), DslGivesArgument("location")]
    readonly string rewardId = node.GetString("reward_id");

    /// <summary>
    /// Tested before anything is built, so a refusal changes nothing.
    /// </summary>
    [DslField(type: "requirements"), DslEntityScope(EntityScope.Player), DslGivesArgument("location")]
    readonly string requirementId = node.GetString("requirement_id");

    [DslField(type: "location_objects")]
    readonly string locationObjectId = node.GetString("location_object_id");

    /// <summary>Adds one object and awards the reward, unless the requirement fails.</summary>
    /// <param name="rotation">Euler angles in degrees.</param>
    public bool TryPlaceLocationObject(BattleContext context, Vector3 position, Vector3 rotation)
    {
        // One set of arguments serves both the requirement and the reward.
        var arguments = new Arguments { ["location"] = context.LocationModel };
        if (!context.References.Requirements[requirementId].Check(context.Player, arguments))
            return false;
        var objects = context.LocationModel.LocationObjects;
        var description = context.References.LocationObjectDescriptions[locationObjectId];
        // Built by model type, as on load, so that the object has the same class after a reload.
        var placed = FactoryManager.Factory.Build<LocationObjectModel>(
            description.ModelType,
            objects.GetNextStringIndex(),
            context.LocationModel.Context,
            description,
            EmptyRaw.Default
        );
        // Init and Place come before AddItem, so the object is never in the collection without its
        // position.
        placed.Init(context.LocationModel);
        // Build was given an empty state, so position and rotation come from here, while
        // CreateLyingObjectReward takes them from its data.
        placed.Place(position, rotation);
        objects.AddItem(placed);
        context.References.Rewards[rewardId].Award(context.Player, arguments);
        return true;
    }
}

sealed class UnusedLyingObjectRewardTypes : TypeTable<IReward>
{
    public UnusedLyingObjectRewardTypes()
    {
        Add<CreateLyingObjectReward>("create_lying_object");
        Add<RemoveLyingObjectReward>("remove_lying_object");
    }
}

sealed class UnusedComponentAmountTypes : TypeTable<IAmount>
{
    public UnusedComponentAmountTypes()
    {
        Add<ComponentSbyteAmount>("component_sbyte_amount");
    }
}

sealed class UnusedObjectComponentTypes : TypeTable<IObjectComponent>
{
    public UnusedObjectComponentTypes()
    {
        Add<LocationObjectTriggerComponent>("location_object_trigger");
        Add<FakeTriggerComponent>("fake_trigger");
        Add<RandomIdObjectComponent>("random_id");
        Add<InsertLocationObjectsComponent>("insert_location_objects");
        Add<LocationSbyteAmountObjectComponent>("location_sbyte_amount");
        Add<LocationFloatObjectComponent>("location_float");
        Add<LocationResourceComponent>("location_resource");
    }
}

sealed class UnusedLocationEventTypes : TypeTable<LocationEvent, LocationEventDescription>
{
    public UnusedLocationEventTypes()
    {
        // Names only the event, because its base class already fixes the description type.
        Add<RepeatAmountLocationEvent>("repeat_amount");
        // Pairs the ordinary period event with the counting description, so the only new behaviour
        // comes from AllowsMore.
        Add<PeriodLocationEvent, PeriodCountRequirementLocationEventDescription>("period_requirement_count");
    }
}

sealed class UnusedSpawnPositionTypes : TypeTable<LocationSpawnPosition>
{
    public UnusedSpawnPositionTypes()
    {
        Add<NearPlayerSpawnPosition>("near_player");
    }
}

sealed class UnusedLootRewardTypes : TypeTable<IReward>
{
    public UnusedLootRewardTypes()
    {
        Add<CreateLootObject>("create_loot_object");
        Add<RemoveLootObjectReward>("remove_loot_object");
        Add<PutInventoryToLootObjectReward>("put_inventory_to_loot_object");
    }
}

sealed class UnusedDecorViewTypes : TypeTable<LocationDecorObjectView>
{
    public UnusedDecorViewTypes()
    {
        Add<FarmBarnGateView>("farm_barn_gate");
        Add<LocationMultiTriggerView>("multi_trigger");
    }
}
