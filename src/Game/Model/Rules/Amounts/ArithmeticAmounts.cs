using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules.Amounts;

public sealed class SingleAmount(DataNode node) : Amount(node)
{
    public double Amount { get; } = node.GetDouble("amount");

    public override double Generate(IEntity entity, IArguments arguments) => Amount;
}

public sealed class SumAmount(DataNode node) : Amount(node)
{
    public List<IAmount> Amounts { get; } = node.GetDescriptionList<IAmount>("amounts");

    public override double Generate(IEntity entity, IArguments arguments)
    {
        var sum = 0.0;
        foreach (var amount in Amounts)
            sum += amount.Generate(entity, arguments);
        return sum;
    }
}

/// <summary>Base class of binary operations. The first operand is evaluated first.</summary>
public abstract class PairAmount(DataNode node) : Amount(node)
{
    readonly IAmount first = node.GetAmount("first");
    readonly IAmount second = node.GetAmount("second");

    public override double Generate(IEntity entity, IArguments arguments) =>
        Combine(first.Generate(entity, arguments), second.Generate(entity, arguments));

    protected abstract double Combine(double first, double second);
}

public sealed class SubAmount(DataNode node) : PairAmount(node)
{
    protected override double Combine(double first, double second) => first - second;
}

public sealed class DivAmount(DataNode node) : PairAmount(node)
{
    protected override double Combine(double first, double second) => first / second;
}

// Unlike Math.Min and Math.Max, a NaN second operand does not propagate.
public sealed class MinAmount(DataNode node) : PairAmount(node)
{
    protected override double Combine(double first, double second) => first > second ? second : first;
}

public sealed class MaxAmount(DataNode node) : PairAmount(node)
{
    protected override double Combine(double first, double second) => first < second ? second : first;
}

public sealed class MultAmount(DataNode node) : Amount(node)
{
    [DslField("first")]
    public IAmount FirstAmount { get; } = node.GetAmount("first");

    [DslField("second")]
    public IAmount SecondAmount { get; } = node.GetAmount("second");

    public override double Generate(IEntity entity, IArguments arguments) =>
        FirstAmount.Generate(entity, arguments) * SecondAmount.Generate(entity, arguments);
}

/// <summary>The base raised to the power of the number.</summary>
public sealed class ExponentiationAmount(DataNode node) : Amount(node)
{
    [DslField("base")]
    readonly IAmount baseAmount = node.GetAmount("base", 1);

    readonly IAmount number = node.GetAmount("number", 1);

    public override double Generate(IEntity entity, IArguments arguments) =>
        MathF.Pow((float)baseAmount.Generate(entity, arguments), (float)number.Generate(entity, arguments));
}

/// <summary>The logarithm of the number; NaN if no base is given.</summary>
public sealed class LogarithmAmount(DataNode node) : Amount(node)
{
    readonly IAmount number = node.GetAmount("number", 1);

    [DslField("base")]
    readonly IAmount baseAmount = node.GetAmount("base", 1);

    public override double Generate(IEntity entity, IArguments arguments) =>
        (float)Math.Log((float)number.Generate(entity, arguments), (float)baseAmount.Generate(entity, arguments));
}

/// <summary>Base class of unary operations.</summary>
public abstract class InnerAmount(DataNode node) : Amount(node)
{
    public IAmount Amount { get; } = node.GetAmount("amount");
}

public sealed class NegativeAmount(DataNode node) : InnerAmount(node)
{
    public override double Generate(IEntity entity, IArguments arguments) => -Amount.Generate(entity, arguments);
}

public sealed class AroundUpAmount(DataNode node) : InnerAmount(node)
{
    public override double Generate(IEntity entity, IArguments arguments) =>
        MathF.Ceiling((float)Amount.Generate(entity, arguments));
}

/// <summary>Looks the amount up in a table.</summary>
public sealed class CalculatorAmount(DataNode node) : InnerAmount(node)
{
    readonly ICalculator calculator = node.GetDescription<ICalculator>("calculator");

    public override double Generate(IEntity entity, IArguments arguments) =>
        calculator.Number(Amount.Generate(entity, arguments));
}
