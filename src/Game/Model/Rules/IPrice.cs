using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Rules;

/// <summary>What something costs.</summary>
public interface IPrice : IRule
{
    /// <summary>Whether the entity can pay.</summary>
    bool Check(IEntity entity, IArguments arguments);

    /// <summary>Takes the payment and never checks. Gives what hands it back, if anything can.</summary>
    Action? Pay(IEntity entity, IArguments arguments);
}
