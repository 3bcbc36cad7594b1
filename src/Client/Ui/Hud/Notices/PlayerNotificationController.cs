using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Client.Ui.Hud.Notices;

/// <summary>Shows the notifications that rules raise on the player, and the rewards that go straight into the bag.</summary>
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

    void ShowDelivery(string stackId, int amount)
    {
        var name = manager.World.Texts.TranslateName(manager.References.InventoryStackViews[stackId].Name, amount);
        hud.FollowNotify($"+ {amount} {name}", NotifyHudType.Neutral, isLimited: false);
    }

    /// <summary>Limits only repetitions, so that no refusal in a fight suppresses the news of an attack.</summary>
    void Show(NotifyHudType type, string term)
    {
        if (manager.World.Texts.Translate(term) is { Length: > 0 } text)
            hud.FollowNotify(text, type, isLimited: term == lastTerm);
        lastTerm = term;
    }
}
