using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities.Events;

namespace Emberhold.Game.Model.Rules;

/// <summary>Publishes a <see cref="CustomEvent"/>.</summary>
public sealed class PublishEventReward(DataNode node) : Reward(node)
{
    readonly string eventId = node.GetString("event_id");
    readonly int amount = node.GetInt("amount", 1);

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        GameEventBus.Instance?.Publish(new CustomEvent(eventId, amount));
        return EmptyResult();
    }
}

sealed class EventRewardTypes : TypeTable<IReward>
{
    public EventRewardTypes() => Add<PublishEventReward>("publish_event");
}
