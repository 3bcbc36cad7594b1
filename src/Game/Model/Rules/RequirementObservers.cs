using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;

namespace Emberhold.Game.Model.Rules;

/// <summary>For what never changes, or whose changes nobody tells.</summary>
public sealed class EmptyRequirementObserver(IEntity player, IRequirement requirement)
    : RequirementObserver<IRequirement>(player, requirement)
{
    public override void Attach() { }

    public override void Detach() { }
}

/// <summary>Tells when all of its requirements have come to hold, or any of them, and when that ends.</summary>
public sealed class CompositeRequirementObserver : RequirementObserver<CompositeRequirement>
{
    readonly List<IRequirementObserver> observers;
    readonly HashSet<IRuleObserver> met = [];

    // How many of them have to hold.
    readonly int needed;

    public CompositeRequirementObserver(IEntity player, CompositeRequirement requirement)
        : base(player, requirement)
    {
        observers = requirement.Requirements.ConvertAll(inner => inner.Observe(player));
        needed = requirement is AndRequirement ? observers.Count : 1;
    }

    public override void Attach()
    {
        foreach (var observer in observers)
        {
            if (observer.Check())
                met.Add(observer);
            observer.Completed += OnCompleted;
            observer.Incompleted += OnIncompleted;
            observer.Attach();
        }
    }

    public override void Detach()
    {
        met.Clear();
        foreach (var observer in observers)
        {
            observer.Completed -= OnCompleted;
            observer.Incompleted -= OnIncompleted;
            observer.Detach();
        }
    }

    /// <summary>Each observer knows best whom to ask.</summary>
    public override bool Check() => observers.Count(observer => observer.Check()) >= needed;

    // Some repeat themselves, which changes nothing.

    void OnCompleted(IRuleObserver observer)
    {
        if (met.Add(observer) && met.Count == needed)
            Tell(true);
    }

    void OnIncompleted(IRuleObserver observer)
    {
        if (met.Remove(observer) && met.Count == needed - 1)
            Tell(false);
    }
}

/// <summary>Passes on what it hears about the requirement inside of another.</summary>
public sealed class InnerRequirementObserver : RequirementObserver<IRequirement>
{
    readonly IRequirementObserver inner;
    readonly bool inverted;

    public InnerRequirementObserver(IEntity player, NotRequirement requirement)
        : this(player, requirement, requirement.Requirement) => inverted = true;

    public InnerRequirementObserver(IEntity player, ExternalRequirement requirement)
        : this(player, requirement, requirement.Requirement) { }

    public InnerRequirementObserver(IEntity player, PlayerCharacterRequirement requirement)
        : this(player, requirement, requirement.Requirement) { }

    InnerRequirementObserver(IEntity player, IRequirement requirement, IRequirement inside)
        : base(player, requirement) => inner = inside.Observe(player);

    public override void Attach()
    {
        inner.Completed += OnCompleted;
        inner.Incompleted += OnIncompleted;
        inner.Attach();
    }

    public override void Detach()
    {
        inner.Completed -= OnCompleted;
        inner.Incompleted -= OnIncompleted;
        inner.Detach();
    }

    public override bool Check() =>
        Requirement is PlayerCharacterRequirement ? base.Check() : inner.Check() != inverted;

    void OnCompleted(IRuleObserver observer) => Tell(!inverted);

    void OnIncompleted(IRuleObserver observer) => Tell(inverted);
}

public sealed class OperationRequirementObserver(IEntity player, OperationRequirement requirement)
    : RequirementObserver<OperationRequirement>(player, requirement)
{
    readonly IAmountObserver first = requirement.First.Observe(player);
    readonly IAmountObserver second = requirement.Second.Observe(player);

    public override void Attach()
    {
        first.Changed += OnChanged;
        second.Changed += OnChanged;
        first.Attach();
        second.Attach();
        Remember();
    }

    public override void Detach()
    {
        first.Detach();
        second.Detach();
        first.Changed -= OnChanged;
        second.Changed -= OnChanged;
    }

    public override bool Check() => Requirement.Comprasion.Check(first.Get(), second.Get());

    void OnChanged(IAmountObserver observer, double amount) => TellChange();
}

/// <summary>A price that costs nothing stays that way.</summary>
public sealed class FreePriceObserver(IEntity player, FreePrice price) : PriceObserver<FreePrice>(player, price)
{
    public override void Attach() { }

    public override void Detach() { }
}

sealed class RequirementObserverTypes : TypeTable<IRequirementObserver>
{
    public RequirementObserverTypes()
    {
        Add<EmptyRequirementObserver>("", "true", "false", "ts_interval_amount", "rc_check");
        Add<CompositeRequirementObserver>("and", "or");
        Add<InnerRequirementObserver>("not", "external", "player_character");
        Add<OperationRequirementObserver>("operation");
    }
}

sealed class PriceObserverTypes : TypeTable<IPriceObserver>
{
    public PriceObserverTypes() => Add<FreePriceObserver>("free");
}
