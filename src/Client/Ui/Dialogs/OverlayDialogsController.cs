using Emberhold.Client.App;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Kit;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>Holds a scene's modal dialogs. Each is optional.</summary>
public sealed class OverlayDialogsController : ControllerBase, IOverlayDialogs
{
    public const string TemplatePath = "Ui/SceneDialogs";

    public SceneObject? DialogsCanvas { get; set; }

    public CustomNotifyDialog? CustomNotifyDialog { get; set; }

    public CustomNotifyWarningDialog? CustomNotifyWarningDialog { get; set; }

    public GoToShopDialog? GoToShopHungerDialog { get; set; }

    public GoToShopDialog? GoToShopBotDialog { get; set; }

    public GoToShopDialog? GoToShopWolfDialog { get; set; }

    public GoToShopDialog? GoToShopZombieDialog { get; set; }

    public GoToShopDialog? GoToShopGiftFoodDialog { get; set; }

    public GoToShopDialog? GoToShopGiftWeaponDialog { get; set; }

    public ShowMessageNotifyDialog? ShowMessageNotifyDialog { get; set; }

    public YesNoDialog? YesNoDialog { get; set; }

    public ForceShowMessageNotifyDialog? ForceShowMessageNotifyDialog { get; set; }

    IEnumerable<ModalDialogController?> Slots =>
        [
            CustomNotifyDialog,
            CustomNotifyWarningDialog,
            GoToShopHungerDialog,
            GoToShopBotDialog,
            GoToShopWolfDialog,
            GoToShopZombieDialog,
            GoToShopGiftFoodDialog,
            GoToShopGiftWeaponDialog,
            ShowMessageNotifyDialog,
            YesNoDialog,
            ForceShowMessageNotifyDialog,
        ];

    public void Init(GameManager manager)
    {
        foreach (var dialog in Slots)
            dialog?.Init(manager);
        CallInited();
    }

    public override void Dispose()
    {
        foreach (var dialog in Slots)
            if (dialog.Exists())
                dialog.Dispose();
        CallDispose();
    }
}
