using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Collections;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Gathering;

/// <summary>
/// A tree, rock or similar resource in a location. Its position is regenerated on every load, not saved.
/// </summary>
public sealed class ResourceObjectModel(ResourceObjectDescription description, DataNode saved)
    : ILocationObject,
        IIndexed
{
    readonly IntProperty amount = new(saved.GetInt("amount", description.Health));
    readonly Vector3Property position = new(default);
    readonly BoundsProperty bounds = new(default);

    public event Action<int, int>? OnAmountChanged;

    /// <summary>Asks the view to recompute the bounds.</summary>
    public event Action? OnBoundsUpdate;

    public string UId { get; private set; } = "";

    public string LocationObjectId => description.Id;

    public ResourceObjectDescription Description => description;

    public LocationObjectEvents Events => field ??= new(this);

    /// <summary>Remaining gathering hits. Every write raises <see cref="OnAmountChanged"/>.</summary>
    public int Amount
    {
        get => amount.Value;
        set
        {
            var old = amount.Value;
            amount.Value = value;
            OnAmountChanged?.Invoke(old, value);
            SavedFields.MarkChanged();
        }
    }

    public bool CanUse => Amount > 0;

    /// <summary>Y is always 0.</summary>
    public Vector3 Position => position.Value;

    public Bounds Bounds
    {
        get => bounds.Value;
        set => bounds.Value = value;
    }

    public void SetPosition(Vector3 value) => position.Value = value with { Y = 0 };

    public void UpdateBounds() => OnBoundsUpdate?.Invoke();

    public T GetProperty<T>(string key)
        where T : class, IModel =>
        (T)(
            key switch
            {
                "amount" => (IModel)amount,
                "position" => position,
                "bounds" => bounds,
                _ => throw new KeyNotFoundException($"A resource object has no \"{key}\"."),
            }
        );

    public void SetUId(string uid) => UId = uid;

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("amount", Amount);
        writer.WriteDictionaryEnd();
    }
}

public sealed class ResourceObjects(IEntity location, DataNode saved)
    : IndexedCollection<ResourceObjectModel>(location, saved)
{
    protected override ResourceObjectModel? BuildItem(string uid, string descriptionId, DataNode saved) =>
        Location.Context.References.ResourceObjects.TryGetValue(descriptionId, out var description)
            ? new ResourceObjectModel(description, saved)
            : null;

    protected override string GetItemId(ResourceObjectModel item) => item.LocationObjectId;

    protected override string GetDescriptionId(ResourceObjectModel item) => item.LocationObjectId;
}
