using Emberhold.Framework.Core;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Resources;

public delegate void ResourceAmountHandler(IResource resource, double oldValue, double newValue);

/// <summary>One number of an entity: a currency of the player, the hunger of a character, the fuel of a vehicle.</summary>
public interface IResource : IIdentified, ITyped, IModel
{
    event ResourceAmountHandler? AmountChanged;

    /// <summary>It holds nothing that is worth saving.</summary>
    bool IsDefault { get; }

    /// <summary>Takes the amount as far as the kind of resource allows it.</summary>
    void SetAmount(double value);

    double GetAmount();
}

public interface IResourceDescription : ITypedDescription
{
    /// <summary>A change of the amount is worth saving.</summary>
    bool IsCallChange { get; }
}

/// <summary>All numbers of an entity by their ids, in the order of the data.</summary>
public interface IResourceCollection : IDictionary<string, IResource>, IModel
{
    /// <summary>The key must be new.</summary>
    void AddItem(string key, IResource resource);

    /// <summary>The resource, which has to be there and of this kind.</summary>
    T Get<T>(string key)
        where T : IResource;
}
