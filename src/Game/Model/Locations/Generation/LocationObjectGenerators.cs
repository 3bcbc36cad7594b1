/*
 * Turns the location object entries of a location's data into objects when the location is first
 * populated. LocationModel.Init calls Generate on each description in turn; Generate creates an
 * object from the description's own id, gives it a position and yaw, and then writes the item's
 * settings into its properties. One generator takes an amount and a list of places, while the
 * others work through a list of items that each carry their own position and trigger. The
 * descriptions hold only values read from data, so the results go into the LocationObjects passed
 * in and, for rewards, to the player.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Locations.Generation;

/// <summary>Places location objects in a new location. Its id is the id of the objects' description.</summary>
public abstract class LocationObjectGenerateDescription(string id) : Description(id)
{
    /// <summary>
    /// Init runs this after resource and bush objects are added and before loot is created, so an
    /// implementation can't count on loot being there. The arguments hold the new location under
    /// "location".
    /// </summary>
    public abstract void Generate(LocationObjects objects, IEntity player, IArguments arguments);

    /// <summary>
    /// AddItem yields a uid rather than the object, hence the second lookup. The result is null if
    /// either step gives nothing, and callers must handle that.
    /// </summary>
    protected LocationObjectModel? Create(LocationObjects objects) =>
        objects.AddItem(Id) is { } uid ? objects.GetItem(uid) : null;

    /// <param name="place">(x, yaw, z).</param>
    protected static void Place(LocationObjectModel created, Vector3 place) =>
        created.Place(place with { Y = 0 }, new Vector3(0, place.Y, 0));
}

/// <summary>Plain objects at fixed places, with a reward for each.</summary>
public sealed class DefaultLocationObjectGenerateDescription(string id, DataNode node)
    : LocationObjectGenerateDescription(id)
{
    /// <summary>Rounded up, and limited by the number of places.</summary>
    public IAmount Amount { get; } = node.GetAmount("amount", 0);

    /// <summary>
    /// Awarded once per created object, not once per run: three objects mean three awards.
    /// </summary>
    public IReward Reward { get; } = node.TryGetDescription<IReward>("reward");

    public List<Vector3> Places { get; } = LocationViewDescription.ReadVector3s(node, "places");

    public override void Generate(LocationObjects objects, IEntity player, IArguments arguments)
    {
        var count = Amount.Generate(player, arguments);
        // Comparing the index with the unrounded count does the rounding up: 2.3 admits 0, 1 and
        // 2, so three objects if there are enough places. Zero or a negative count creates none.
        for (var i = 0; i < count && i < Places.Count; i++)
        {
            // A failed creation uses up its place and gives no reward; the next object still goes
            // to the next place.
            if (Create(objects) is not { } created)
                continue;
            Reward.Award(player, arguments);
            // An entry of (3, 90, 7) puts the object at (3, 0, 7) with rotation (0, 90, 0).
            Place(created, Places[i]);
        }
    }
}

/// <summary>One object to generate, bound to a location trigger.</summary>
public abstract class TriggerGeneratorItem(DataNode node)
{
    public string TriggerId { get; } = node.GetString("trigger_id");

    /// <summary>(x, yaw, z).</summary>
    public Vector3 Position { get; } = node.GetVector3("position");

    /// <summary>
    /// Runs after the object is placed. Overrides call the base first, so the trigger id is set for
    /// every kind of item.
    /// </summary>
    internal virtual void Configure(LocationObjectModel created) => SetText(created, "trigger_id", TriggerId);

    protected static void SetText(LocationObjectModel created, string key, string value) =>
        created.Get<StringProperty>(key).Value = value;
}

public class DoorGeneratorDescription(DataNode node) : TriggerGeneratorItem(node)
{
    [DslField(type: "location_object_components")]
    public string RoofId { get; } = node.GetString("roof_id");

    internal override void Configure(LocationObjectModel created)
    {
        base.Configure(created);
        SetText(created, "roof_id", RoofId);
    }
}

public sealed class LockedDoorGeneratorDescription(DataNode node) : DoorGeneratorDescription(node)
{
    [DslField(type: "prices")]
    public string PriceId { get; } = node.GetString("price_id");

    internal override void Configure(LocationObjectModel created)
    {
        base.Configure(created);
        // The generator for these items accepts any TriggerDoorObjectModel, so the door may be of
        // another kind. It then gets its trigger and roof but no price.
        if (created is LockedTriggerDoorObjectModel)
            SetText(created, "price_id", PriceId);
    }
}

public sealed class TrapGeneratorDescription(DataNode node) : TriggerGeneratorItem(node)
{
    [DslField("trap_id", "traps")]
    public string TrapDescriptionId { get; } = node.GetString("trap_id");

    [DslField("collider")]
    public Vector2 ColliderSize { get; } = node.GetVector2("collider");

    [DslField("effect")]
    public Vector2 EffectSize { get; } = node.GetVector2("effect");

    internal override void Configure(LocationObjectModel created)
    {
        base.Configure(created);
        SetText(created, "trap_id", TrapDescriptionId);
        // Set directly, since SetText handles only string properties.
        created.Get<Vector2Property>("collider").Value = ColliderSize;
        created.Get<Vector2Property>("effect").Value = EffectSize;
    }
}

/// <summary>Creates one object per item. An object of the wrong model type stops the generator.</summary>
public abstract class ItemsGenerateDescription<TModel, TItem>(string id, DataNode node, Func<DataNode, TItem> read)
    : LocationObjectGenerateDescription(id)
    where TModel : LocationObjectModel
    where TItem : TriggerGeneratorItem
{
    public List<TItem> Items { get; } = [.. node.GetNodeList("items").Select(read)];

    public override void Generate(LocationObjects objects, IEntity player, IArguments arguments)
    {
        foreach (var item in Items)
        {
            // A null result fails this test too and ends the loop, whereas the generator with
            // fixed places carries on. Objects from earlier items remain.
            if (Create(objects) is not TModel created)
                return;
            Place(created, item.Position);
            item.Configure(created);
        }
    }
}

public sealed class TriggerDoorLocationObjectGenerateDescription(string id, DataNode node)
    : ItemsGenerateDescription<TriggerDoorObjectModel, DoorGeneratorDescription>(id, node, static item => new(item));

public sealed class LockedTriggerDoorLocationObjectGenerateDescription(string id, DataNode node)
    : ItemsGenerateDescription<TriggerDoorObjectModel, LockedDoorGeneratorDescription>(
        id,
        node,
        static item => new(item)
    );

public sealed class TrapLocationObjectGenerateDescription(string id, DataNode node)
    : ItemsGenerateDescription<TrapLocationObjectModel, TrapGeneratorDescription>(id, node, static item => new(item));

/// <summary>
/// Links the type keys used in data to generator classes. The keys follow no common pattern, so
/// take them exactly as written here.
/// </summary>
sealed class LocationObjectGeneratorTypes : TypeTable<LocationObjectGenerateDescription>
{
    public LocationObjectGeneratorTypes()
    {
        Add<DefaultLocationObjectGenerateDescription>("");
        Add<TriggerDoorLocationObjectGenerateDescription>("trigger_door");
        Add<LockedTriggerDoorLocationObjectGenerateDescription>("locked_trigger_door_generator");
        Add<TrapLocationObjectGenerateDescription>("trap_lo_generator");
    }
}
