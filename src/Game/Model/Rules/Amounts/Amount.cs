using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules.Amounts;

/// <summary>A data-driven numeric expression, evaluated on demand. Many amounts nest other amounts.</summary>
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

/// <summary>A constant written as a plain number in the data.</summary>
public sealed class SimpleAmount(double amount) : IAmount
{
    public string Type => "simple";

    public double Generate(IEntity entity, IArguments arguments) => amount;
}

public static class AmountExtension
{
    /// <summary>Creates an observer of the amount for an entity. Throws for types that have no observer.</summary>
    public static IAmountObserver Observe(this IAmount amount, IEntity entity) =>
        FactoryManager.Factory.Build<IAmountObserver>(amount.Type, entity, amount);

    /// <summary>Reads a plain number or an amount node. The key is required unless a default is given.</summary>
    public static IAmount GetAmount(this DataNode node, string key, double? defaultValue = null) =>
        node.GetValue(key) is long or double or bool ? new SimpleAmount(node.GetDouble(key))
        : defaultValue is { } number && !node.ContainsKey(key) ? new SimpleAmount(number)
        : node.GetDescription<IAmount>(key);
}
