/*
 * Creates one vehicle for each known kind and runs bulk operations and lookups over them. The same
 * vehicles are registered as properties, which serve saving, and kept in a list, which serves the
 * loops.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Vehicles;

/// <summary>An owner's vehicles, one of each kind. Rules look for it in the entity part "transport".</summary>
public sealed class TransportModels : Entity
{
    public const string Key = "transport";

    readonly List<TransportModel> vehicles = [];
    readonly PreservedEntries unknown;

    public TransportModels(EntityContext context, Descriptions<TransportDescription> kinds, DataNode saved)
        : base(Key, context)
    {
        foreach (var (id, kind) in kinds)
            vehicles.Add(AddProperty(id, new TransportModel(id, context, kind, saved.TryGetNode(id))));
        // Created after the loop, when the known ids are registered, so that it can tell saved
        // entries of other ids apart and Serialize can write them back.
        unknown = new PreservedEntries(saved, Parts.ContainsKey);
    }

    public void ResetRide() => vehicles.ForEach(vehicle => vehicle.Reset());

    /// <summary>
    /// Needed before a save that should hold exact values, because cached dirt and the last
    /// fraction of a fuel step are not in the resources yet.
    /// </summary>
    public void StoreAll() => vehicles.ForEach(vehicle => vehicle.StoreFuelResource());

    /// <summary>Resets every cached fuel amount to the saved one.</summary>
    public void RestoreAll() => vehicles.ForEach(vehicle => vehicle.FuelCached = vehicle.Fuel.GetAmount());

    /// <summary>
    /// Returns the first match in the order of the kinds, or null if no vehicle is out.
    /// </summary>
    public TransportModel? GetGlobalMapTransport() => vehicles.Find(vehicle => vehicle.CheckRide());

    public TransportModel? GetCurrentSelectedTransport() => vehicles.Find(vehicle => vehicle.CurrentSelected());

    public bool Contains(TransportModel vehicle) => vehicles.Contains(vehicle);

    public override void Serialize(ISerializeWriter writer) => unknown.Write(writer, Parts);
}
