using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Scene;

/// <summary>Controller of the scene the player is in: a location or the map.</summary>
public interface IMainSceneController : ISceneController
{
    IUiController? UiController { get; }

    bool IsHome { get; }

    void SetEnableFog(bool enable);

    /// <summary>Stops gameplay before a restart; the scene stays frozen until it is unloaded.</summary>
    void Stop() { }
}

/// <summary>A scene's HUD and its notifications.</summary>
public interface IUiController
{
    event Action<bool>? UiEnableChanged;

    Canvas MainCanvas { get; }

    Camera MainCamera { get; }

    ITooltipService? TooltipService { get; }

    UiLightController UiLightController { get; }

    void EnableUi(bool enable);

    /// <summary>Shows a notification that follows the player character.</summary>
    void FollowNotify(string text, NotifyHudType type, bool isLimited);

    void Notify(string text, NotifyHudType type, bool isLimited);
}
