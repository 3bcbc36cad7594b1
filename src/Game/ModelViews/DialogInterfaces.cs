using Emberhold.Platform.Scenes;

namespace Emberhold.Game.ModelViews;

/// <summary>Shows dialogs that fill the screen, one at a time.</summary>
public interface IScreenDialogs
{
    event Action<IScreenDialog>? OnDialogShow;
    event Action<IScreenDialog>? OnDialogHide;

    /// <summary>What its dialogs hang below.</summary>
    SceneObject? DialogsCanvas { get; }

    /// <summary>The one that is shown.</summary>
    IScreenDialog? CurrentDialog { get; }

    void ShowDialog(string nameDialog, IReadOnlyDictionary<string, object?>? param);

    /// <summary>Of everything that the scene shows beside dialogs.</summary>
    void SetMainUiVisibility(bool visibility);
}

public interface IScreenDialog
{
    string DialogId { get; }

    bool IsShow { get; }

    /// <summary>The player wants to go back.</summary>
    void NativeReturn();
}

/// <summary>Holds the small dialogs that a scene shows on top of everything.</summary>
public interface IOverlayDialogs
{
    SceneObject? DialogsCanvas { get; }
}

public interface IOverlayDialog
{
    bool IsShow { get; }

    /// <summary>Off for what the player has to answer.</summary>
    bool CanBeDismissedExternally { get; }

    void Hide();

    /// <summary>The player wants to go back.</summary>
    void NativeReturn();
}
