/*
 * Keeps numbers and vectors for single location objects, such as health, in stores that belong to
 * the location. The component is shared by the objects of a type and holds only the item id and
 * the initial amount; subclasses choose the store. Reads and writes go through
 * GetLocationResource, which finds or creates the stored item. Fillers overwrite the initial
 * amount of a new object through the component in the matching slot.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities.Collections;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>A per-object value, stored with the location and created on first use.</summary>
public abstract class LocationDataItemObjectComponent<T>(string id, DataNode node, T amount) : ObjectComponent(id, node)
    where T : struct
{
    readonly string itemId = node.GetString("item_id");

    /// <summary>The initial value.</summary>
    readonly T amount = amount;

    public DataItem<T> GetLocationResource(LocationModel location, LocationObjectModel locationObject)
    {
        var (store, key) = (GetStore(location), GetPropertyId(locationObject, itemId));
        // The initial amount is worked out only while the key is missing, so an override of
        // GetInitialAmount is not run for a stored value; the default passed in that case is just
        // a filler.
        return store.GetItem(key, store.Contains(key) ? default : GetInitialAmount(location));
    }

    /// <summary>
    /// Even this read creates the item if it is missing.
    /// </summary>
    public T GetAmount(LocationModel location, LocationObjectModel locationObject) =>
        GetLocationResource(location, locationObject).Value;

    public void SetAmount(LocationModel location, LocationObjectModel locationObject, T value) =>
        GetLocationResource(location, locationObject).Value = value;

    /// <summary>
    /// Removes the item instead of zeroing it, so a later read under the same key starts again from
    /// the initial amount.
    /// </summary>
    public override void ClearData(IEntity location, LocationObjectModel locationObject) =>
        GetStore((LocationModel)location).Remove(GetPropertyId(locationObject, itemId));

    protected abstract DataItemsBase<T> GetStore(LocationModel location);

    /// <summary>
    /// Override this to make the starting value depend on the location.
    /// </summary>
    protected virtual T GetInitialAmount(LocationModel location) => amount;
}

public class LocationIntObjectComponent(string id, DataNode node)
    : LocationDataItemObjectComponent<int>(id, node, node.GetInt("amount"))
{
    protected override DataItemsBase<int> GetStore(LocationModel location) => location.IntDataItems;
}

public sealed class ObjectHealthComponent(string id, DataNode node) : LocationIntObjectComponent(id, node)
{
    /// <summary>Adds to the health, clamping it at 0, and returns the new value.</summary>
    public int Change(LocationModel location, LocationObjectModel locationObject, int difference)
    {
        var health = GetLocationResource(location, locationObject);
        // Only the lower end is limited: 30 changed by -50 gives 0, while healing may exceed the
        // initial amount.
        return health.Value = Math.Max(health.Value + difference, 0);
    }
}

public class LocationSbyteObjectComponent(string id, DataNode node)
    : LocationDataItemObjectComponent<sbyte>(id, node, unchecked((sbyte)node.GetInt("amount")))
{
    protected override DataItemsBase<sbyte> GetStore(LocationModel location) => location.SbyteDataItems;
}

public sealed class LocationVectorObjectComponent(string id, DataNode node)
    : LocationDataItemObjectComponent<Vector3>(id, node, node.GetVector3("amount", Vector3.Zero))
{
    protected override DataItemsBase<Vector3> GetStore(LocationModel location) => location.VectorDataItems;
}

/// <summary>Sets a component value of a newly created object. Its "type" is also the name of the component's slot.</summary>
public interface IObjectComponentFiller
{
    /// <summary>
    /// The description must have a component of the matching class in that slot; otherwise the
    /// lookup or the cast throws.
    /// </summary>
    void FillFromData(LocationModel location, LocationObjectModel locationObject);
}

public sealed class ObjectHealthComponentFiller(DataNode node) : IObjectComponentFiller
{
    readonly string type = node.GetString("type");
    readonly int amount = node.GetInt("amount");

    public void FillFromData(LocationModel location, LocationObjectModel locationObject) =>
        ((ObjectHealthComponent)locationObject.Description.GetComponent(type)).SetAmount(
            location,
            locationObject,
            amount
        );
}

public sealed class VectorComponentFiller(DataNode node) : IObjectComponentFiller
{
    readonly string type = node.GetString("type");
    readonly Vector3 amount = node.GetVector3("amount", Vector3.Zero);

    public void FillFromData(LocationModel location, LocationObjectModel locationObject) =>
        ((LocationVectorObjectComponent)locationObject.Description.GetComponent(type)).SetAmount(
            location,
            locationObject,
            amount
        );
}

sealed class ObjectComponentFillerTypes : TypeTable<IObjectComponentFiller>
{
    public ObjectComponentFillerTypes()
    {
        // These keys double as slot names, so a "health" filler writes to the component in the
        // "health" slot.
        Add<ObjectHealthComponentFiller>("health");
        Add<VectorComponentFiller>("vector");
    }
}
