using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Rules;

/// <summary>Observer for requirements that are constant or raise no change events.</summary>
public sealed class EmptyRequirementObserver(IEntity player, IRequirement requirement)
    : RequirementObserver<IRequirement>(player, requirement)
{
    protected override Action? Subscribe() => null;
}

/// <summary>Checks the whole condition whenever a part notifies, and raises only if its result has changed.</summary>
public abstract class CompositeRequirementObserver : RequirementObserver<CompositeRequirement>
{
    protected CompositeRequirementObserver(IEntity player, CompositeRequirement requirement)
        : base(player, requirement)
    {
        // Each child observer resolves its own target entity.
        Observers = requirement.Requirements.ConvertAll(inner => inner.Observe(player));
        foreach (var observer in Observers)
        {
            observer.Completed += _ => NotifyIfChanged();
            observer.Incompleted += _ => NotifyIfChanged();
        }
    }

    protected List<IRequirementObserver> Observers { get; }

    protected override Action? Subscribe()
    {
        Observers.ForEach(observer => observer.Attach());
        return () => Observers.ForEach(observer => observer.Detach());
    }
}

public sealed class AndRequirementObserver(IEntity player, AndRequirement requirement)
    : CompositeRequirementObserver(player, requirement)
{
    public override bool Check() => Observers.TrueForAll(observer => observer.Check());
}

public sealed class OrRequirementObserver(IEntity player, OrRequirement requirement)
    : CompositeRequirementObserver(player, requirement)
{
    public override bool Check() => Observers.Exists(observer => observer.Check());
}

/// <summary>Forwards the notifications of a wrapped requirement, optionally inverted.</summary>
public sealed class InnerRequirementObserver : RequirementObserver<IRequirement>
{
    readonly IRequirementObserver inner;
    readonly bool inverted;

    public InnerRequirementObserver(IEntity player, NotRequirement requirement)
        : this(player, requirement, requirement.Requirement) => inverted = true;

    public InnerRequirementObserver(IEntity player, ExternalRequirement requirement)
        : this(player, requirement, requirement.RequirementFor(player)) { }

    public InnerRequirementObserver(IEntity player, PlayerCharacterRequirement requirement)
        : this(player, requirement, requirement.Requirement) { }

    InnerRequirementObserver(IEntity player, IRequirement requirement, IRequirement wrapped)
        : base(player, requirement)
    {
        inner = wrapped.Observe(player);
        inner.Completed += _ => Notify(!inverted);
        inner.Incompleted += _ => Notify(inverted);
    }

    public override bool Check() =>
        Requirement is PlayerCharacterRequirement ? base.Check() : inner.Check() != inverted;

    protected override Action? Subscribe()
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
        first.Changed += (_, _) => NotifyIfChanged();
        second.Changed += (_, _) => NotifyIfChanged();
    }

    public override bool Check() => Requirement.Comprasion.Check(first.Get(), second.Get());

    protected override Action? Subscribe()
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

/// <summary>Observer for a free price, which never changes.</summary>
public sealed class FreePriceObserver(IEntity player, FreePrice price) : PriceObserver<FreePrice>(player, price)
{
    protected override Action? Subscribe() => null;
}

sealed class RequirementObserverTypes : TypeTable<IRequirementObserver>
{
    public RequirementObserverTypes()
    {
        Add<EmptyRequirementObserver>(
            "",
            "true",
            "false",
            "ts_interval_amount",
            "sync_allow",
            "rc_check",
            "code_location"
        );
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
