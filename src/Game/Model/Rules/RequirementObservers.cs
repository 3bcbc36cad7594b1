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

/// <summary>Counts what it hears about its requirements, a repetition too.</summary>
public abstract class CompositeRequirementObserver<T>(IEntity player, T requirement)
    : RequirementObserver<T>(player, requirement)
    where T : CompositeRequirement
{
    protected int CheckCount { get; set; }

    protected List<IRequirementObserver> Observers { get; private set; } = [];

    public override void Attach()
    {
        Observers = Requirement.Requirements.ConvertAll(inner => inner.Observe(Player));
        // Each observer knows best whom to ask.
        CheckCount += Observers.Count(observer => observer.Check());
        foreach (var observer in Observers)
        {
            observer.Completed += OnCompleted;
            observer.Incompleted += OnIncompleted;
            observer.Attach();
        }
    }

    public override void Detach()
    {
        CheckCount = 0;
        foreach (var observer in Observers)
        {
            observer.Completed -= OnCompleted;
            observer.Incompleted -= OnIncompleted;
            observer.Detach();
        }
    }

    protected abstract void OnCompleted(IRuleObserver observer);

    protected abstract void OnIncompleted(IRuleObserver observer);
}

public sealed class AndRequirementObserver(IEntity player, AndRequirement requirement)
    : CompositeRequirementObserver<AndRequirement>(player, requirement)
{
    public override bool Check() => Requirement.Requirements.TrueForAll(inner => inner.Observe(Player).Check());

    protected override void OnCompleted(IRuleObserver observer)
    {
        CheckCount++;
        if (CheckCount == Observers.Count)
            Tell(true);
    }

    protected override void OnIncompleted(IRuleObserver observer)
    {
        if (CheckCount == Observers.Count)
            Tell(false);
        CheckCount--;
    }
}

public sealed class OrRequirementObserver(IEntity player, OrRequirement requirement)
    : CompositeRequirementObserver<OrRequirement>(player, requirement)
{
    public override bool Check() => Requirement.Requirements.Exists(inner => inner.Observe(Player).Check());

    protected override void OnCompleted(IRuleObserver observer)
    {
        if (CheckCount == 0)
            Tell(true);
        CheckCount++;
    }

    protected override void OnIncompleted(IRuleObserver observer)
    {
        if (CheckCount == 1)
            Tell(false);
        CheckCount--;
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
        Add<AndRequirementObserver>("and");
        Add<OrRequirementObserver>("or");
        Add<InnerRequirementObserver>("not", "external", "player_character");
        Add<OperationRequirementObserver>("operation");
    }
}

sealed class PriceObserverTypes : TypeTable<IPriceObserver>
{
    public PriceObserverTypes() => Add<FreePriceObserver>("free");
}
