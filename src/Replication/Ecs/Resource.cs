using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Ecs;

public interface IResourceDescription : ITyped, IIdentified;

/// <summary>A replicated amount.</summary>
public interface IResource : IDescribedModel<IResourceDescription>
{
    /// <summary>Raised with the old and the new amount, for local and remote writes.</summary>
    event Action<IResource, double, double>? AmountChanged;

    double Amount { get; set; }
}

public abstract class Resource<T> : DescribedModel<T>, IResource
    where T : IResourceDescription
{
    double? amountBeforeUpdate;

    protected Resource(string id, IEntity entity, T description)
        : base(id, entity, description)
    {
        Stored = Data.AddProperty(new DoubleProperty("amount", 0));
        Stored.Updated += (old, _) => amountBeforeUpdate = old;
        Data.Updated += OnUpdated;
    }

    public event Action<IResource, double, double>? AmountChanged;

    public abstract double Amount { get; set; }

    IResourceDescription IDescribed<IResourceDescription>.Description => Description;

    protected DoubleProperty Stored { get; }

    protected long Now => Owner.Context.Timers.Now;

    public void CallAmountChanged(double oldAmount, double newAmount) =>
        AmountChanged?.Invoke(this, oldAmount, newAmount);

    protected void Store(double amount)
    {
        var old = Stored.Value;
        Stored.Value = amount;
        CallAmountChanged(old, amount);
    }

    // Waits for all children: a handler that reads the amount would otherwise recount it against the old timestamp.
    void OnUpdated()
    {
        if (amountBeforeUpdate is not { } old)
            return;
        amountBeforeUpdate = null;
        CallAmountChanged(old, Stored.Value);
    }
}
