using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Rules.Amounts;

public delegate void AmountObserverHandler(IAmountObserver observer, double amount);

/// <summary>
/// Observes an amount for an entity. Only the types listed in <see cref="AmountObserverTypes"/> can be observed.
/// </summary>
public interface IAmountObserver
{
    event AmountObserverHandler? Changed;

    void Attach();

    void Detach();

    /// <summary>Returns the current value.</summary>
    double Get();
}

public abstract class AmountObserver(IEntity entity, IAmount amount) : IAmountObserver
{
    public event AmountObserverHandler? Changed;

    public abstract void Attach();

    public abstract void Detach();

    public double Get() => amount.Generate(entity);

    protected void CallChanged() => Changed?.Invoke(this, Get());
}

/// <summary>Observer for amounts that are constant or raise no change events; callers poll those.</summary>
public sealed class EmptyAmountObserver(IEntity entity, IAmount amount) : AmountObserver(entity, amount)
{
    public override void Attach() { }

    public override void Detach() { }
}

/// <summary>Observer for amounts that change when their operands do.</summary>
public sealed class CompositeAmountObserver : AmountObserver
{
    readonly List<IAmountObserver> inner;

    public CompositeAmountObserver(IEntity entity, SumAmount amount)
        : this(entity, amount, amount.Amounts) { }

    public CompositeAmountObserver(IEntity entity, MultAmount amount)
        : this(entity, amount, [amount.FirstAmount, amount.SecondAmount]) { }

    public CompositeAmountObserver(IEntity entity, NegativeAmount amount)
        : this(entity, amount, [amount.Amount]) { }

    public CompositeAmountObserver(IEntity entity, ExternalAmount amount)
        : this(entity, amount, [amount.AmountFor(entity)]) { }

    CompositeAmountObserver(IEntity entity, IAmount amount, List<IAmount> parts)
        : base(entity, amount) => inner = parts.ConvertAll(part => part.Observe(entity));

    public override void Attach()
    {
        foreach (var observer in inner)
        {
            observer.Changed += OnChanged;
            observer.Attach();
        }
    }

    public override void Detach()
    {
        foreach (var observer in inner)
        {
            observer.Changed -= OnChanged;
            observer.Detach();
        }
    }

    void OnChanged(IAmountObserver observer, double amount) => CallChanged();
}
