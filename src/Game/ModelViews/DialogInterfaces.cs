using Emberhold.Platform.Scenes;

namespace Emberhold.Game.ModelViews;

/// <summary>Shows full-screen dialogs, one at a time.</summary>
public interface IScreenDialogs
{
    event Action<IScreenDialog>? OnDialogShow;
    event Action<IScreenDialog>? OnDialogHide;

    /// <summary>Parent object of the dialogs.</summary>
    SceneObject? DialogsCanvas { get; }

    /// <summary>The open dialog, or null.</summary>
    IScreenDialog? CurrentDialog { get; }

    void ShowDialog(string nameDialog, IReadOnlyDictionary<string, object?>? param);

    /// <summary>Shows or hides all of the scene's UI except dialogs.</summary>
    void SetMainUiVisibility(bool visibility);
}

public interface IScreenDialog
{
    string DialogId { get; }

    bool IsShow { get; }

    /// <summary>Handles the back key.</summary>
    void NativeReturn();
}
