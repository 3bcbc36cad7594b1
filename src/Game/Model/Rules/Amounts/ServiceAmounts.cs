using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Rules.Amounts;

/// <summary>Reads a number from the remote configuration.</summary>
public sealed class RemoteConfigFloatAmount(DataNode node) : Amount(node)
{
    readonly string key = node.GetString("key");
    readonly float fallback = node.GetFloat("fallback");

    public override double Generate(IEntity entity, IArguments arguments) =>
        CloudServicesAdapter.Instance.RemoteConfigService?.GetFloat(key, fallback) ?? fallback;
}

/// <summary>
/// Assigns the device to a stable A/B test bucket. Without a bucket count, returns the hash of the device id.
/// </summary>
public sealed class StatsServiceIdAmount(DataNode node) : Amount(node)
{
    readonly int amount = node.GetInt("amount");

    public override double Generate(IEntity entity, IArguments arguments)
    {
        var device = Math.Abs((long)TextHash.Of(StatsServiceAdapter.GetOrCreateDeviceId(World.Current.Preferences)));
        return amount == 0 ? device : device % amount;
    }
}
