using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Rules;

public delegate void RuleObserverHandler(IRuleObserver observer);

/// <summary>
/// Tells whoever shows a rule when it begins to hold for the player, and when it ends. Some kinds tell more often than the
/// answer changes. How it stands at the beginning is not told: ask.
/// </summary>
public interface IRuleObserver
{
    event RuleObserverHandler? Completed;

    event RuleObserverHandler? Incompleted;

    /// <summary>To be called again when the player has come back to life: he has another body and other bags then.</summary>
    void Attach();

    void Detach();

    /// <summary>The answer as it is now.</summary>
    bool Check();
}

/// <summary>Only requirements with a row in this family can be followed. It is built with the player and the requirement.</summary>
public interface IRequirementObserver : IRuleObserver;

/// <summary>The same for prices.</summary>
public interface IPriceObserver : IRuleObserver;

public abstract class RuleObserver : IRuleObserver
{
    Action? stopFollowing;
    bool lastAnswer;

    public event RuleObserverHandler? Completed;

    public event RuleObserverHandler? Incompleted;

    public void Attach()
    {
        Detach();
        lastAnswer = Check();
        stopFollowing = Follow();
    }

    public void Detach()
    {
        stopFollowing?.Invoke();
        stopFollowing = null;
    }

    public abstract bool Check();

    /// <summary>Subscribes to whatever changes the answer, and gives what ends that; none when nothing changes it.</summary>
    protected abstract Action? Follow();

    protected void Tell(bool answer) => (answer ? Completed : Incompleted)?.Invoke(this);

    /// <summary>For kinds that do not repeat themselves.</summary>
    protected void TellChange(bool answer)
    {
        if (answer == lastAnswer)
            return;
        lastAnswer = answer;
        Tell(answer);
    }

    protected void TellChange() => TellChange(Check());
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
    /// <summary>Follows the requirement for the player, which not every kind allows.</summary>
    public static IRequirementObserver Observe(this IRequirement requirement, IEntity player) =>
        FactoryManager.Factory.Build<IRequirementObserver>(requirement.Type, player, requirement);

    public static IPriceObserver Observe(this IPrice price, IEntity player) =>
        FactoryManager.Factory.Build<IPriceObserver>(price.Type, player, price);
}
