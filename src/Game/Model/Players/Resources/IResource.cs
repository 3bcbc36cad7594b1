using Emberhold.Framework.Core;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Players.Resources;

public delegate void ResourceAmountHandler(IResource resource, double oldValue, double newValue);

/// <summary>A numeric value of an entity, such as a currency, hunger or vehicle fuel.</summary>
public interface IResource : IIdentified, ITyped, IModel
{
    event ResourceAmountHandler? AmountChanged;

    /// <summary>True if the resource has its default value and need not be saved.</summary>
    bool IsDefault { get; }

    /// <summary>Sets the amount, clamped as the resource type requires.</summary>
    void SetAmount(double value);

    double GetAmount();
}

public interface IResourceDescription : ITypedDescription
{
    /// <summary>True if a change marks the save dirty.</summary>
    bool IsCallChange { get; }
}

/// <summary>An entity's resources by id, in static data order.</summary>
public interface IResourceCollection : IDictionary<string, IResource>, IModel
{
    /// <summary>Adds a resource; throws for a duplicate key.</summary>
    void AddItem(string key, IResource resource);

    /// <summary>Returns the resource; throws if it is missing or of another type.</summary>
    T Get<T>(string key)
        where T : IResource;
}
