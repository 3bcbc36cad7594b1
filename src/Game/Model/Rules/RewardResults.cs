namespace Emberhold.Game.Model.Rules;

public abstract record RewardResult(string Type) : IRewardResult;

public sealed record EmptyRewardResult(string Type) : RewardResult(Type)
{
    public static readonly EmptyRewardResult Instance = new("");
}

/// <summary>What came of several rewards, in the order in which they were awarded.</summary>
public sealed record CompositeRewardResult(string Type, IReadOnlyList<IRewardResult> RewardResults)
    : RewardResult(Type);
