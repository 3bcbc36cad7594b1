/*
 * Lets static data trigger analytics as if it were granting a reward. Each reward reads its
 * settings from its data node when constructed, and Award passes them to the current
 * AnalyticsManager and returns an empty result. AnalyticsRewardTypes ties the type names to the
 * two classes.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Telemetry;

// Rewards that only send analytics events.

/// <summary>Sends a stats event. Arguments can override its texts and value.</summary>
public sealed class AnalyticsTrackReward(DataNode node) : Reward(node)
{
    readonly string category = node.GetString("category");
    readonly string action = node.GetString("action");
    readonly string label = node.GetString("label");
    readonly string sublabel = node.GetString("sublabel");
    readonly IAmount valueAmount = node.GetAmount("value_amount");
    /// <summary>
    /// When true, which is the default, the event is sent even if additional stats events are
    /// disabled.
    /// </summary>
    readonly bool sendToStats = node.GetBool("send_to_stats", true);

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // Without a manager nothing in this call is evaluated, so valueAmount generates nothing.
        // It is also left alone when the arguments hold a "value".
        GameRoot.Current.AnalyticsManager?.CustomTrack(
            sendToStats,
            Text("category", category),
            Text("action", action),
            Text("label", label),
            arguments.ContainsKey("value")
                ? (int)arguments.GetLong("value")
                : Numbers.ToInt(valueAmount.Generate(entity, arguments)),
            Text("sublabel", sublabel)
        );
        return EmptyResult();

        string Text(string key, string fallback) => arguments.ContainsKey(key) ? arguments.GetString(key) : fallback;
    }
}

public sealed class AnalyticsEventReward(DataNode node) : Reward(node)
{
    readonly AnalyticsEventName @event = AnalyticsManager.ParseAnalyticsEventName(node.GetString("event"));
    readonly OrderedDictionary<string, string> @params = node.TryGetNode("params")
        .ToMap(static (fields, name) => RawValue.ToText(fields.GetValue(name)));

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // Every award passes the same dictionary, so a receiver that changed it would alter later
        // awards.
        GameRoot.Current.AnalyticsManager?.LogAnalyticsEvent(@event, @params);
        return EmptyResult();
    }
}

sealed class AnalyticsRewardTypes : TypeTable<IReward>
{
    public AnalyticsRewardTypes()
    {
        Add<AnalyticsTrackReward>("analytics");
        Add<AnalyticsEventReward>("analytics_event");
    }
}
