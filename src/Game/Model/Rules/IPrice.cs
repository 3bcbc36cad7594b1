using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules;

/// <summary>A data-driven cost.</summary>
public interface IPrice : IRule
{
    /// <summary>Checks whether the entity can pay.</summary>
    bool Check(IEntity entity, IArguments arguments);

    /// <summary>
    /// Takes the payment without checking. Returns a refund action, or null if there is nothing to refund.
    /// </summary>
    Action? Pay(IEntity entity, IArguments arguments);
}
