using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Amounts;

/// <summary>A number that can be changed for everybody while the game is out.</summary>
public sealed class RemoteConfigFloatAmount(DataNode node) : Amount(node)
{
    readonly string key = node.GetString("key");
    readonly float fallback = node.GetFloat("fallback");

    public override double Generate(IEntity entity, IArguments arguments) =>
        CloudServicesAdapter.Instance.RemoteConfigService?.GetFloat(key, fallback) ?? fallback;
}

/// <summary>
/// Sorts devices into so many groups, to give each something else. A device stays in its group; without a number of groups
/// each device has a number of its own.
/// </summary>
public sealed class StatsServiceIdAmount(DataNode node) : Amount(node)
{
    readonly int amount = node.GetInt("amount");

    public override double Generate(IEntity entity, IArguments arguments)
    {
        var device = Math.Abs((long)TextHash.Of(StatsServiceAdapter.DeviceIdIn(World.Current.Preferences)));
        return amount == 0 ? device : device % amount;
    }
}
