using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Client.Ui.Hud.Notices;

/// <summary>
/// Shows the notifications that rules raise on the player, the rewards that go straight into the bag, and those that find no room there.
/// </summary>
public sealed class PlayerNotificationController(GameManager manager, IUiController hud) : IDisposable
{
    Player? player;
    string lastTerm = "";

    public void Init()
    {
        player = manager.Player!;
        player.ShowNotification += Show;
        player.ShopInbox.Delivered += ShowDelivery;
    }

    public void Dispose()
    {
        player?.ShowNotification -= Show;
        player?.ShopInbox.Delivered -= ShowDelivery;
    }

    void ShowDelivery(string stackId, int taken, int left)
    {
        var (texts, term) = (manager.World.Texts, manager.References.InventoryStackViews[stackId].Name);
        if (taken > 0)
            hud.FollowNotify($"+ {taken} {texts.TranslateName(term, taken)}", NotifyHudType.Neutral, isLimited: false);
        if (left > 0)
            hud.Notify(texts.Translate("notify_no_room_inbox"), NotifyHudType.Good, isLimited: false);
    }

    /// <summary>Limits the rate of repetitions only, because a refusal in a fight must not suppress the notice of an attack.</summary>
    void Show(NotifyHudType type, string term)
    {
        if (manager.World.Texts.Translate(term) is { Length: > 0 } text)
            hud.FollowNotify(text, type, isLimited: term == lastTerm);
        lastTerm = term;
    }
}
