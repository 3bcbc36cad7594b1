using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>The key that leads back. Each press closes one thing, the topmost; with nothing left it offers to quit.</summary>
public sealed class InputKeyListener(GameManager manager)
{
    public void Update()
    {
        if (!manager.World.Input.Released.Contains(Key.Escape))
            return;
        var dialogs = manager.ModelView.DialogsModel;
        if (dialogs.CurrentOverlayDialogs is [.., var top])
            top.NativeReturn();
        else if (dialogs.TryHandleInstantiatedDialogBack())
            return;
        else if (dialogs.Dialogs?.CurrentDialog is { } screen && screen.Exists())
            screen.NativeReturn();
        else
            manager.ModalDialogsManager?.CloseAppDialog.Show();
    }
}
