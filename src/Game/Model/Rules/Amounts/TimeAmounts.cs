using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Rules.Amounts;

public sealed class TsNowAmount(DataNode node) : Amount(node)
{
    public override double Generate(IEntity entity, IArguments arguments) => entity.Context.TsNow.Now;
}

/// <summary>The number of periods, rounded up, in the time being skipped.</summary>
public sealed class WorkbenchSkipPriceAmount(DataNode node) : Amount(node)
{
    readonly string secondsArgument = node.GetString("seconds_argument");
    readonly int period = node.GetInt("period");

    public override double Generate(IEntity entity, IArguments arguments) =>
        Math.Ceiling(SecondsAmount(arguments) / Math.Max(period, 1));

    public double SecondsAmount(IArguments arguments) => arguments.GetDouble(secondsArgument);
}
