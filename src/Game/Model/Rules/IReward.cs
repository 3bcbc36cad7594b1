using Emberhold.Framework.Core;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules;

/// <summary>A data-driven effect on an entity. It can be awarded any number of times.</summary>
public interface IReward : IRule
{
    IRewardResult Award(IEntity entity, IArguments arguments);

    IRewardResult Award(IEntity entity) => Award(entity, Arguments.None);
}

/// <summary>The outcome of a reward, for display. Its type is the reward's type.</summary>
public interface IRewardResult : ITyped;
