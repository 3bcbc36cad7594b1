using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>
/// Routes the back key (Escape): each press closes an open dropdown or the topmost dialog, or offers to quit when none is open.
/// </summary>
public sealed class InputKeyListener(GameManager manager)
{
    /// <summary>Seconds for which the key does not offer to quit after something else has closed a dialog or build mode.</summary>
    const double SelfCloseGrace = 0.5;

    double pressTime;
    bool wasOpen;

    /// <summary>False while the game asks whether to quit: after the answer, the key may ask again at once.</summary>
    bool IsAnythingOpen =>
        (manager.ModelView.IsAnyDialogOpen || manager.ModelView.BuilderModeModelView.IsBuilderMode)
        && manager.ModalDialogsManager?.CloseAppDialog.IsShow != true;

    public void Update()
    {
        if (wasOpen && !IsAnythingOpen)
            manager.ModelView.DialogsModel.LastSelfClose = manager.World.Time.RealNow;
        if (manager.World.Input.Pressed.Contains(Key.Escape))
            pressTime = manager.World.Time.RealNow;
        if (manager.World.Input.Released.Contains(Key.Escape))
            GoBack();
        wasOpen = IsAnythingOpen;
    }

    /// <summary>All that the key does while the game loads.</summary>
    public void UpdateWhileLoading()
    {
        if (manager.World.Input.Released.Contains(Key.Escape))
            TryReturnFromOverlay();
    }

    void GoBack()
    {
        if (TryReturnFromOverlay())
            return;
        var dialogs = manager.ModelView.DialogsModel;
        // The manager's own screens, such as the appearance, cover those of the scene.
        var screen = manager.ModelView.ModalDialogModelView.Dialogs?.CurrentDialog ?? dialogs.Dialogs?.CurrentDialog;
        if (dialogs.TryHandleInstantiatedDialogBack())
            return;
        else if (screen is not null && screen.Exists())
            screen.NativeReturn();
        else if (manager.ModelView.BuilderModeModelView.IsBuilderMode)
            manager.ModelView.BuilderModeModelView.CallCloseBuilderMode();
        else if (pressTime > dialogs.LastSelfClose + SelfCloseGrace)
            manager.ModalDialogsManager?.CloseAppDialog.Show();
    }

    bool TryReturnFromOverlay()
    {
        if (manager.World.Interface.OpenDropdown is { } dropdown)
        {
            dropdown.Close();
            return true;
        }
        if (manager.ModelView.DialogsModel.CurrentOverlayDialogs is not [.., var top])
            return false;
        top.NativeReturn();
        return true;
    }
}
