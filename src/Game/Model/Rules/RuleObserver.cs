using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules;

public delegate void RuleObserverHandler(IRuleObserver observer);

/// <summary>
/// Notifies when a rule becomes met or unmet for the player. Some types also notify when the result is unchanged. The
/// initial state is not raised; call <see cref="Check"/>.
/// </summary>
public interface IRuleObserver
{
    event RuleObserverHandler? Completed;

    event RuleObserverHandler? Incompleted;

    /// <summary>
    /// Starts observing. Call again after a respawn, which replaces the character and its inventories.
    /// </summary>
    void Attach();

    void Detach();

    /// <summary>Returns the current result.</summary>
    bool Check();
}

/// <summary>
/// Observer of a requirement, constructed from the player and the requirement. Only registered types can be observed.
/// </summary>
public interface IRequirementObserver : IRuleObserver;

/// <summary>Observer of a price, constructed from the player and the price.</summary>
public interface IPriceObserver : IRuleObserver;

public abstract class RuleObserver : IRuleObserver
{
    Action? unsubscribe;
    bool lastResult;

    public event RuleObserverHandler? Completed;

    public event RuleObserverHandler? Incompleted;

    public void Attach()
    {
        Detach();
        lastResult = Check();
        unsubscribe = Subscribe();
    }

    public void Detach()
    {
        unsubscribe?.Invoke();
        unsubscribe = null;
    }

    public abstract bool Check();

    /// <summary>
    /// Subscribes to the events that affect the result. Returns the unsubscribe action, or null if there are none.
    /// </summary>
    protected abstract Action? Subscribe();

    protected void Notify(bool result) => (result ? Completed : Incompleted)?.Invoke(this);

    /// <summary>Notifies only if the result differs from the previous one.</summary>
    protected void NotifyIfChanged(bool result)
    {
        if (result == lastResult)
            return;
        lastResult = result;
        Notify(result);
    }

    protected void NotifyIfChanged() => NotifyIfChanged(Check());
}

public abstract class RequirementObserver<T>(IEntity player, T requirement) : RuleObserver, IRequirementObserver
    where T : IRequirement
{
    protected IEntity Player => player;

    protected T Requirement => requirement;

    public override bool Check() => requirement.Check(player);
}

public abstract class PriceObserver<T>(IEntity player, T price) : RuleObserver, IPriceObserver
    where T : IPrice
{
    protected IEntity Player => player;

    protected T Price => price;

    public override bool Check() => price.Check(player, Arguments.None);
}

public static class RuleObserverExtension
{
    /// <summary>
    /// Creates an observer of the requirement for the player. Throws for types that have no observer.
    /// </summary>
    public static IRequirementObserver Observe(this IRequirement requirement, IEntity player) =>
        FactoryManager.Factory.Build<IRequirementObserver>(requirement.Type, player, requirement);

    public static IPriceObserver Observe(this IPrice price, IEntity player) =>
        FactoryManager.Factory.Build<IPriceObserver>(price is FreePrice ? "free" : price.Type, player, price);
}
