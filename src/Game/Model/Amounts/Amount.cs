using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Amounts;

/// <summary>A number of the data that is worked out when it is needed. Many hold further amounts.</summary>
public interface IAmount : IRule
{
    double Generate(IEntity entity, IArguments arguments);

    double Generate(IEntity entity) => Generate(entity, Arguments.None);
}

public abstract class Amount(DataNode node) : IAmount
{
    public string Type { get; } = node.GetString("type");

    public abstract double Generate(IEntity entity, IArguments arguments);
}

/// <summary>A number that stands in the data as it is.</summary>
public sealed class SimpleAmount(double amount) : IAmount
{
    public string Type => "simple";

    public double Generate(IEntity entity, IArguments arguments) => amount;
}

public static class AmountExtension
{
    /// <summary>Follows the amount for an entity, which not every kind of amount allows.</summary>
    public static IAmountObserver Observe(this IAmount amount, IEntity entity) =>
        FactoryManager.Factory.Build<IAmountObserver>(amount.Type, entity, amount);

    /// <summary>The number or the amount under the key, which must be there unless there is a default.</summary>
    public static IAmount GetAmount(this DataNode node, string key, double? defaultValue = null) =>
        node.GetValue(key) is long or double or bool ? new SimpleAmount(node.GetDouble(key))
        : defaultValue is { } number && !node.ContainsKey(key) ? new SimpleAmount(number)
        : node.GetDescription<IAmount>(key);
}
