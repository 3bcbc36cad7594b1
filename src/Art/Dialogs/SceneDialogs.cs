/*
 * Builds the overlay canvas with a scene's modal dialogs and the component that holds references
 * to them. Build creates the canvas first, then the dialogs, each of which passes through
 * AddDialog to become a child of the canvas and is assigned to its property. The private methods
 * lay out the general notices and questions, while dialogs that belong to a feature come from that
 * feature's own layout class. Initializers run from top to bottom, so the order of the properties
 * is also the order in which the dialogs join the canvas.
 */
using System.Numerics;
using Emberhold.Art.Contracts;
using Emberhold.Art.Healing;
using Emberhold.Art.InventoryScreen;
using Emberhold.Art.Kit;
using Emberhold.Art.Pets;
using Emberhold.Art.Settings;
using Emberhold.Art.Vault;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Dialogs.Confirmations;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Dialogs;

/// <summary>Layouts of the modal dialogs that every scene has, on a canvas above the scene's UI.</summary>
static class SceneDialogs
{
    /// <summary>
    /// Lower than the order of the system dialogs, which is 100, so those appear above the scene's.
    /// </summary>
    const int Order = 50;
    /// <summary>
    /// Serves as the height of the slot and as both sides of the square picture inside it.
    /// </summary>
    const float PictureHeight = 128;

    /// <summary>
    /// The type parameter lets a scene put its own subclass of OverlayDialogsController on the same
    /// canvas. Creating it here requires the parameterless constructor.
    /// </summary>
    public static SceneObject Build<THolder>()
        where THolder : OverlayDialogsController, new()
    {
        var canvas = SceneObject.Rectangle("scene dialogs");
        canvas.AddComponent(
            new Canvas
            {
                Kind = CanvasKind.Overlay,
                Order = Order,
                MinWidth = ScreenFrame.MinCanvasWidth,
            }
        );
        // The initializer is evaluated before AddComponent is called, so the dialogs are already
        // built and parented when the component joins the canvas.
        canvas.AddComponent(
            new THolder
            {
                DialogsCanvas = canvas,
                CustomNotifyDialog = Add(Notify(new CustomNotifyDialog(), out _)),
                CustomNotifyWarningDialog = Add(Warn()),
                GoToShopHungerDialog = Add(GoToShop("food")),
                GoToShopBotDialog = Add(GoToShop("equipment")),
                GoToShopWolfDialog = Add(GoToShop("equipment")),
                GoToShopZombieDialog = Add(GoToShop("equipment")),
                GoToShopGiftFoodDialog = Add(GoToShop("inbox")),
                GoToShopGiftWeaponDialog = Add(GoToShop("inbox")),
                ShowMessageNotifyDialog = Add(SystemDialogs.Message(new ShowMessageNotifyDialog())),
                YesNoDialog = Add(Ask()),
                RateUsDialog = Add(RateUs()),
                RewardNotifyDialog = Add(ResearchReward()),
                NotificationsDialog = Add(SettingsScreen.Notifications()),
                ForceShowMessageNotifyDialog = Add(SystemDialogs.Message(new ForceShowMessageNotifyDialog())),
                ConfirmDeleteDialog = Add(ItemDialogs.ConfirmDelete()),
                ContractBoardRewardsDialog = Add(ContractLayouts.RewardsList()),
                ConfirmResetDialog = Add(ItemDialogs.ConfirmReset()),
                ConfirmDonateDialog = Add(ItemDialogs.ConfirmDonate()),
                ConfirmRecipeLearnedDialog = Add(ItemDialogs.RecipeLearned()),
                CompleteCleanliness = Add(
                    ItemDialogs.SpendItem(new ConfirmCleanlinessDialog(), "cleanliness", ScreenIcons.Drop)
                ),
                CampfireDialog = Add(ItemDialogs.SpendItem(new CampfireDialog(), "campfire", DialogIcons.Flame)),
                LiftDialog = Add(VaultDialogs.Lift()),
                LaboratoryChestNpcDialog = Add(VaultDialogs.Keeper()),
                UseTotemDialog = Add(ItemDialogs.SpendItem(new UseTotemDialog(), "totem", DialogIcons.Flame)),
                ActionStacksPayDialog = Add(ItemDialogs.PayWithItems(new ActionStacksPayDialogController())),
                NewPuppyDialog = Add(PetLayouts.NewPuppy()),
                PuppyGrownUpDialog = Add(PetLayouts.GrownUp()),
                HealerDialog = Add(HealerLayouts.Offer()),
                HealerDialogDarkScreen = Add(HealerLayouts.DarkScreen()),
                HealerItemRewardDialog = Add(HealerLayouts.Result()),
                ConversionRecipesDialog = Add(StationPanels.RecipeList()),
                ChestRecoloringDialog = Add(ItemDialogs.ChestRecoloring()),
                RepairObjectDialog = Add(ItemDialogs.PayWithItems(new ActionPayDialogController())),
            }
        );
        // Dialogs that are found by their type need no property; add them here.
        return canvas;

        // Returns the concrete type, which the typed properties above need.
        T Add<T>(T dialog)
            where T : ModalDialogController => canvas.AddDialog(dialog);
    }

    /// <summary>
    /// Attaches the dialog's outer object, which DialogWindow creates without a parent. Returning
    /// the dialog lets a call stand inside an initializer.
    /// </summary>
    public static T AddDialog<T>(this SceneObject canvas, T dialog)
        where T : ModalDialogController
    {
        dialog.Object.SetParent(canvas);
        return dialog;
    }

    static YesNoDialog Ask()
    {
        var dialog = new YesNoDialog();
        var window = new DialogWindow(dialog, DialogIcons.Question);
        dialog.CaptionLabel = window.AddTitle();
        dialog.DescriptionLabel = window.AddText();
        dialog.CancelButton = window.AddButton("ui_button_cancel");
        dialog.ConfirmLabel = window.AddConfirm();
        // ConfirmButton is null until the confirm button has been added, so this has to stay below
        // that call.
        dialog.ConfirmStates = dialog.ConfirmButton!.AddWarningStates(dialog.ConfirmLabel);
        return dialog;
    }

    static RateUsDialog RateUs()
    {
        const float starSize = 72;
        var dialog = new RateUsDialog();
        var window = new DialogWindow(dialog, DialogIcons.Pen);
        window.AddTitle("ui_rate_us_caption");
        window.AddText("ui_rate_us_text");
        var row = window.Panel.AddRow(align: 0.5f);
        for (var i = 0; i < 5; i++)
        {
            // The unlit star stays visible and takes the pointer for the whole control.
            var unlit = row.AddIcon(KitIcons.Star, starSize, Palette.Stone.WithAlpha(0.4f));
            unlit.IsPointerTarget = true;
            // A child of the same size, so it covers the unlit star exactly. The controller can
            // light or clear the star through this image alone.
            var lit = unlit.Object.AddIcon(KitIcons.Star, starSize, Palette.Amber);
            // Stars are added in row order, so a star's index in the list gives its position in
            // the row.
            dialog.Stars.Add(unlit.Object.AddComponent(new RateUsStarController { StarIcon = lit }));
        }
        dialog.CancelButton = window.AddButton("ui_button_not_now");
        window.AddConfirm("ui_rate_us_button");
        return dialog;
    }

    static RewardNotifyDialogContoller ResearchReward()
    {
        var dialog = new RewardNotifyDialogContoller();
        var window = new DialogWindow(dialog, KitIcons.Book);
        window.AddTitle("ui_research_reward_caption");
        dialog.Icon = Picture(window);
        window.AddConfirm("ui_research_reward_button");
        return dialog;
    }

    /// <summary>
    /// Shared by the plain notice and the warning. The window goes out as well because Warn
    /// continues to add content to it, while Build discards it.
    /// </summary>
    static T Notify<T>(T dialog, out DialogWindow window)
        where T : CustomNotifyDialog
    {
        window = new DialogWindow(dialog, icon: null);
        dialog.Image = Picture(window);
        dialog.Caption = window.AddTitle();
        dialog.Description = window.AddText();
        window.AddConfirm("ui_button_ok");
        return dialog;
    }

    static CustomNotifyWarningDialog Warn()
    {
        var dialog = Notify(new CustomNotifyWarningDialog(), out var window);
        // The button row already exists at this point, so the new text lands below it and has to
        // be moved. If the description is child 2, the warning becomes child 3 and pushes the
        // buttons down.
        dialog.Warning = window.AddText(size: 20);
        dialog.Warning.Color = KitColors.Warning;
        // Above the button.
        dialog.Warning.Object.SiblingIndex = dialog.Description.Object.SiblingIndex + 1;
        dialog.CancelButton = window.AddButton("ui_button_cancel");
        // Notify has already added the confirm button. Moving cancel to the front restores the
        // order of the other dialogs, where cancel is added first.
        dialog.CancelButton.Object.MoveToFirst();
        return dialog;
    }

    /// <summary>
    /// The scene creates several of these, which differ only in the shop tab: food, equipment or
    /// inbox. The picture and the texts, apart from the skip button's, are left to the controller.
    /// </summary>
    static GoToShopDialog GoToShop(string tab)
    {
        var dialog = new GoToShopDialog { ShopTabKey = tab };
        var window = new DialogWindow(dialog, icon: null);
        dialog.Icon = Picture(window);
        dialog.Title = window.AddTitle();
        dialog.Description = window.AddText();
        dialog.SkipButton = window.AddButton("ui_button_not_now");
        dialog.ButtonTitle = window.AddConfirm();
        return dialog;
    }

    static Image Picture(DialogWindow window)
    {
        // The column stretches its children to the window's width, so the slot takes the
        // stretching and the picture inside keeps its own size.
        var slot = SceneObject.Rectangle("place", window.Panel);
        slot.AddComponent(new LayoutElement { PreferredHeight = PictureHeight });
        var picture = SceneObject.Rectangle("picture", slot);
        picture.Rect.Size = new Vector2(PictureHeight);
        // Sprites that are not square are fitted into the 128-unit square: one of 256 by 128 shows
        // as 128 by 64.
        return picture.AddComponent(new Image { PreservesAspect = true, IsPointerTarget = false });
    }
}
