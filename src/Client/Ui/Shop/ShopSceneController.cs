using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Game.Shop.Views;

namespace Emberhold.Client.Ui.Shop;

/// <summary>The child scene that gives the play scene and the map the shop and its box screens.</summary>
public sealed class ShopSceneController : ControllerBase, ISceneController
{
    public const string SceneName = "shop";

    OverlayDialogsController? overlays;

    // The main scene waits for the shop model view instead.
    event Action? ISceneController.OnInited
    {
        add { }
        remove { }
    }

    public List<DialogController> Dialogs { get; set; } = [];

    /// <summary>The main scene waits for this, so a broken shop is reported and left out.</summary>
    public void Init(GameManager manager)
    {
        CallInited();
        ShopUtility.Isolate(() =>
        {
            var model = manager.ModelView.DialogsModel;
            if (model.Dialogs is not DialogsController host || ShopViewDescription.GetActive(manager.Player!) is null)
                return;
            overlays = (OverlayDialogsController)model.OverlayDialogsController!;
            overlays.Shop = new ShopOverlayDialogs(manager, overlays.DialogsCanvas!);
            foreach (var dialog in Dialogs)
                dialog.Init(manager, host);
            host.AddExternalDialogs(Dialogs);
        });
        manager.ModelView.ShopModelView.SetShopInited();
    }

    protected override void OnDispose()
    {
        foreach (var dialog in Dialogs)
            dialog.Dispose();
        overlays?.Shop?.Dispose();
        overlays?.Shop = null;
    }

    public void AddChild(string id, ISceneController controller) =>
        throw new InvalidOperationException("In the Shop scene there can not be child scenes.");

    public void OnSceneLoad(GameManager manager) { }

    public void OnSceneUnload() { }
}
