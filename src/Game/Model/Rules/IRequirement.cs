using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules;

/// <summary>
/// A data-driven predicate on an entity. Its only side effect is advancing persistent random generators.
/// </summary>
public interface IRequirement : IRule
{
    bool Check(IEntity entity, IArguments arguments);

    bool Check(IEntity entity) => Check(entity, Arguments.None);
}
