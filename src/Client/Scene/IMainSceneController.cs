using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Scene;

/// <summary>Leads the scene that the player is in: a place, or the map.</summary>
public interface IMainSceneController : ISceneController
{
    IUiController? UiController { get; }

    bool IsHome { get; }

    void SetEnableFog(bool enable);

    /// <summary>The game begins anew: until the scene goes, nothing can be played in it.</summary>
    void Stop() { }
}

/// <summary>What a scene shows on top of itself beside dialogs, and how it tells the player something.</summary>
public interface IUiController
{
    event Action<bool>? UiEnableChanged;

    Canvas MainCanvas { get; }

    Camera MainCamera { get; }

    void EnableUi(bool enable);

    /// <summary>Beside the survivor, wherever he goes.</summary>
    void FollowNotify(string text, NotifyHudType type, bool isLimited);

    void Notify(string text, NotifyHudType type, bool isLimited);
}

public enum NotifyHudType
{
    Bad = 0,
    Good = 1,
    Neutral = 2,
}
