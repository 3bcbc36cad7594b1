namespace Emberhold.Game.Model.Rules;

public abstract record RewardResult(string Type) : IRewardResult;

public sealed record EmptyRewardResult(string Type) : RewardResult(Type)
{
    public static readonly EmptyRewardResult Instance = new("");
}

/// <summary>The results of several rewards, in award order.</summary>
public sealed record CompositeRewardResult(string Type, IReadOnlyList<IRewardResult> RewardResults)
    : RewardResult(Type);
