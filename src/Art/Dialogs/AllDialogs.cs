/*
 * Pairs the template path that each manager class declares with the method that builds its object
 * tree, and hands both to the asset library as delegates, so no builder is called directly here.
 */
using Emberhold.Art.Customization;
using Emberhold.Art.Tooltips;
using Emberhold.Client.App;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Platform.Assets;

namespace Emberhold.Art.Dialogs;

static class AllDialogs
{
    public static void Register(AssetLibrary assets)
    {
        assets.AddTemplate(ModalDialogsManager.TemplatePath, SystemDialogs.Build);
        assets.AddTemplate(DialogsManager.TemplatePath, CustomizationScreen.BuildHost);
        assets.AddTemplate(OverlayDialogsController.TemplatePath, SceneDialogs.Build<OverlayDialogsController>);
        assets.AddTemplate(TooltipManager.TemplatePath, TooltipLayout.Build);
    }
}
