using Emberhold.Framework.Core;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Rules;

/// <summary>What the data gives to an entity or does to it. It may be awarded any number of times.</summary>
public interface IReward : IRule
{
    IRewardResult Award(IEntity entity, IArguments arguments);

    IRewardResult Award(IEntity entity) => Award(entity, Arguments.None);
}

/// <summary>What came of a reward, for whoever shows it. Its type is that of the reward.</summary>
public interface IRewardResult : ITyped;
