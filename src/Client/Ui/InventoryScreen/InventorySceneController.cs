using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene;
using Emberhold.Client.Ui.Dialogs;

namespace Emberhold.Client.Ui.InventoryScreen;

/// <summary>The child scene that gives the play scene and the map their inventory, station and crafting dialogs.</summary>
public sealed class InventorySceneController : ControllerBase, ISceneController
{
    public const string SceneName = "inventory";

    // A child scene is ready when Init returns, so there is nothing to announce.
    event Action? ISceneController.OnInited
    {
        add { }
        remove { }
    }

    public InventoryUiController InventoryUiController { get; set; } = null!;

    public List<DialogController> Dialogs { get; set; } = [];

    /// <summary>The main scene must have bound its dialogs controller already.</summary>
    public void Init(GameManager manager)
    {
        var host = (DialogsController)manager.ModelView.DialogsModel.Dialogs!;
        CallInited();
        UntilDisposed.Add(InventoryUiController).Init(manager);
        foreach (var dialog in Dialogs)
            dialog.Init(manager, host);
        host.AddExternalDialogs(Dialogs);
    }

    protected override void OnDispose()
    {
        foreach (var dialog in Dialogs)
        {
            if (dialog.IsShow)
                dialog.Hide();
            dialog.Dispose();
        }
    }

    public void AddChild(string id, ISceneController controller) =>
        throw new InvalidOperationException("In the Inventory scene there can not be child scenes.");

    public void OnSceneLoad(GameManager manager) { }

    public void OnSceneUnload() { }
}
