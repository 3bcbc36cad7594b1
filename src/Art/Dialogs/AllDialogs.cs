using Emberhold.Art.Customization;
using Emberhold.Art.Tooltips;
using Emberhold.Client.App;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Kit;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Dialogs;

static class AllDialogs
{
    public static void Register(AssetLibrary assets)
    {
        Add(ModalDialogsManager.TemplatePath, SystemDialogs.Build);
        assets.AddTemplate(DialogsManager.TemplatePath, CustomizationScreen.BuildHost);
        Add(OverlayDialogsController.TemplatePath, SceneDialogs.Build<OverlayDialogsController>);
        Add(TooltipManager.TemplatePath, TooltipLayout.Build);

        // References without a layout get placeholder widgets, so every dialog can open.
        void Add(string path, Func<SceneObject> build) =>
            assets.AddTemplate(
                path,
                () =>
                {
                    var dialogs = build();
                    Filler.Fill(dialogs);
                    return dialogs;
                }
            );
    }
}
