using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Client.Ui.Hud.Notices;

/// <summary>Shows the notifications that rules raise on the player.</summary>
public sealed class PlayerNotificationController(GameManager manager, IUiController hud) : IDisposable
{
    Player? player;

    public void Init()
    {
        player = manager.Player!;
        player.ShowNotification += Show;
    }

    public void Dispose() => player?.ShowNotification -= Show;

    void Show(NotifyHudType type, string term)
    {
        if (manager.World.Texts.Translate(term) is { Length: > 0 } text)
            hud.FollowNotify(text, type, isLimited: true);
    }
}
