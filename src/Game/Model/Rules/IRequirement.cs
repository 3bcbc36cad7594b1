using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Rules;

/// <summary>A question about an entity that the data asks. Asking changes nothing but the draws of saved random sources.</summary>
public interface IRequirement : IRule
{
    bool Check(IEntity entity, IArguments arguments);

    bool Check(IEntity entity) => Check(entity, Arguments.None);
}
