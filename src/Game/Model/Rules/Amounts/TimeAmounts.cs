using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Rules.Amounts;

public static class RecordClocks
{
    /// <param name="playClock">Reads the clock that stands still while the game is paused or closed.</param>
    public static double GetNow(this IEntity entity, bool playClock) =>
        playClock ? entity.Context.TsNow.PlayClock.Now : entity.Context.TsNow.Now;
}

public sealed class TsNowAmount(DataNode node) : Amount(node)
{
    readonly bool playClock = node.GetBool("play_clock");

    public override double Generate(IEntity entity, IArguments arguments) => entity.GetNow(playClock);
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
