using Emberhold.Game.Shop.Inbox;

namespace Emberhold.Client.App.Notifications;

/// <summary>Fires at the next payout of a deferred set.</summary>
public sealed record DeferredSetInboxNotification(GameManager Manager)
    : Notification(
        "deffered_set",
        "deferred_set",
        "notifications_deferred_set_title",
        "notifications_deferred_set_text"
    )
{
    IEnumerable<double> Delays =>
        from item in Manager.Player!.ShopInbox.Items.OfType<ShopInboxDeferredSetItem>()
        let now = Manager.TsNow.Now
        where item.EndTs > now
        select item.GetRewardsTs(now).Values.Append(item.EndTs).Min() - now;

    public override bool Check() => Delays.Any();

    public override TimeSpan GetDelay() => TimeSpan.FromSeconds(Delays.Min());
}
