using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Model.Rules;

public sealed class TsIntervalAmountRequirement(DataNode node) : Requirement(node)
{
    [DslField("ts_start")]
    public IAmount TsStartAmount { get; } = node.GetAmount("ts_start");

    [DslField("ts_end")]
    public IAmount TsEndAmount { get; } = node.GetAmount("ts_end");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var start = TsStartAmount.Generate(entity, arguments);
        var end = TsEndAmount.Generate(entity, arguments);
        var now = entity.Context.TsNow.Now;
        return start <= now && now <= end;
    }
}

/// <summary>Met on the given platform.</summary>
public sealed class PlatformRequirement(DataNode node) : Requirement(node)
{
    readonly string platform = node.GetString("platform");

    public override bool Check(IEntity entity, IArguments arguments) => GameRoot.Current.Platform == platform;
}

/// <summary>Met during the phase of the day named by the type.</summary>
public sealed class DayRequirement(DataNode node) : Requirement(node)
{
    readonly DayNightState state = Enum.Parse<DayNightState>(node.GetString("type"), ignoreCase: true);

    public override bool Check(IEntity entity, IArguments arguments) => GameRoot.Current.DayState == state;
}

/// <summary>Met if a remote configuration flag has the given value.</summary>
public sealed class RemoteConfigBoolRequirement(DataNode node) : Requirement(node)
{
    readonly string key = node.GetString("key");
    readonly bool value = node.GetBool("value", true);
    readonly bool fallback = node.GetBool("fallback");

    public override bool Check(IEntity entity, IArguments arguments) => Evaluate(out _);

    /// <param name="fromRemote">False if the fallback was used.</param>
    public bool Evaluate(out bool fromRemote)
    {
        fromRemote = false;
        return (CloudServicesAdapter.Instance.RemoteConfigService?.GetBool(key, fallback, out fromRemote) ?? fallback)
            == value;
    }
}
