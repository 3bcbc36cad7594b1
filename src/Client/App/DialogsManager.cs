using Emberhold.Client.Ui.Dialogs;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App;

/// <summary>
/// Hosts the full-screen dialogs that belong to no scene, such as the initial character customization.
/// </summary>
public sealed class DialogsManager : Component
{
    public const string TemplatePath = "Prefabs/GameDialogs";

    GameManager? manager;

    public DialogsController DialogsController { get; set; } = null!;

    public void Init(GameManager manager)
    {
        if (this.manager is null)
            DialogsController.Init(manager, null);
        this.manager = manager;
        manager.ModelView.ModalDialogModelView.SetDialogs(DialogsController);
    }

    public void Dispose()
    {
        manager?.ModelView.ModalDialogModelView.ClearDialogs();
        DialogsController.Dispose();
        manager = null;
    }
}
