using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;

namespace Emberhold.Game.Model.Rules;

/// <summary>For what never changes, or whose changes nobody tells.</summary>
public sealed class EmptyRequirementObserver(IEntity player, IRequirement requirement)
    : RequirementObserver<IRequirement>(player, requirement)
{
    protected override Action? Follow() => null;
}

/// <summary>Tells when all of several requirements begin to hold, or any of them, and when that ends.</summary>
public sealed class CompositeRequirementObserver : RequirementObserver<CompositeRequirement>
{
    // Each knows best whom to ask, and some repeat themselves.
    readonly List<IRequirementObserver> observers;
    readonly bool[] answers;

    public CompositeRequirementObserver(IEntity player, CompositeRequirement requirement)
        : base(player, requirement)
    {
        observers = requirement.Requirements.ConvertAll(inner => inner.Observe(player));
        answers = new bool[observers.Count];
        foreach (var (i, observer) in observers.Index())
        {
            observer.Completed += _ => Hear(i, true);
            observer.Incompleted += _ => Hear(i, false);
        }
    }

    public override bool Check() => Holds(observers.Select(observer => observer.Check()));

    protected override Action? Follow()
    {
        for (var i = 0; i < answers.Length; i++)
            answers[i] = observers[i].Check();
        observers.ForEach(observer => observer.Attach());
        return () => observers.ForEach(observer => observer.Detach());
    }

    void Hear(int i, bool answer)
    {
        answers[i] = answer;
        TellChange(Holds(answers));
    }

    bool Holds(IEnumerable<bool> answers) =>
        Requirement is AndRequirement ? !answers.Contains(false) : answers.Contains(true);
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
        : base(player, requirement)
    {
        inner = inside.Observe(player);
        inner.Completed += _ => Tell(!inverted);
        inner.Incompleted += _ => Tell(inverted);
    }

    public override bool Check() =>
        Requirement is PlayerCharacterRequirement ? base.Check() : inner.Check() != inverted;

    protected override Action? Follow()
    {
        inner.Attach();
        return inner.Detach;
    }
}

public sealed class OperationRequirementObserver : RequirementObserver<OperationRequirement>
{
    readonly IAmountObserver first;
    readonly IAmountObserver second;

    public OperationRequirementObserver(IEntity player, OperationRequirement requirement)
        : base(player, requirement)
    {
        first = requirement.First.Observe(player);
        second = requirement.Second.Observe(player);
        first.Changed += (_, _) => TellChange();
        second.Changed += (_, _) => TellChange();
    }

    public override bool Check() => Requirement.Comprasion.Check(first.Get(), second.Get());

    protected override Action? Follow()
    {
        first.Attach();
        second.Attach();
        return () =>
        {
            first.Detach();
            second.Detach();
        };
    }
}

/// <summary>A price that costs nothing stays that way.</summary>
public sealed class FreePriceObserver(IEntity player, FreePrice price) : PriceObserver<FreePrice>(player, price)
{
    protected override Action? Follow() => null;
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
