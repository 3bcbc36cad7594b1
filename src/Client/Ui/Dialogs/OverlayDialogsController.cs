/*
 * Collects the modal dialogs below its own object, initialises them with the game manager and
 * disposes them together with itself. Init has to run before Find, which searches the array that
 * Init fills. Subclasses add their own setup in OnInit. The explicit interface members offer some
 * of the dialogs under narrower types, so users of IOverlayDialogs need not know the concrete
 * classes.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Ui.Contracts;
using Emberhold.Client.Ui.Dialogs.Confirmations;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Healing;
using Emberhold.Client.Ui.InventoryScreen.Loot;
using Emberhold.Client.Ui.InventoryScreen.Stations;
using Emberhold.Client.Ui.Pets;
using Emberhold.Client.Ui.Settings;
using Emberhold.Client.Ui.Shop;
using Emberhold.Client.Ui.Vault;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs;

/// <summary>
/// Holds a scene's modal dialogs: whatever the layout has on its canvas. The named ones need their name because several
/// dialogs share a type or an interface; <see cref="Find"/> returns any other.
/// </summary>
public class OverlayDialogsController : ControllerBase, IOverlayDialogs
{
    public const string TemplatePath = "Ui/SceneDialogs";

    /// <summary>
    /// Empty before Init and after disposal, so Find then returns null instead of failing.
    /// </summary>
    ModalDialogController[] dialogs = [];

    public SceneObject? DialogsCanvas { get; set; }

    /// <summary>Lent by the shop scene while it is loaded.</summary>
    public ShopOverlayDialogs? Shop { get; set; }

    /// <summary>
    /// A nullable dialog may be missing from the scene, so callers have to check for null.
    /// </summary>
    public CustomNotifyDialog? CustomNotifyDialog { get; set; }

    public CustomNotifyWarningDialog? CustomNotifyWarningDialog { get; set; }

    /// <summary>
    /// The GoToShop dialogs share one type, so Find would return the same first one for all of
    /// them. Use these properties to pick the right one.
    /// </summary>
    public GoToShopDialog? GoToShopHungerDialog { get; set; }

    public GoToShopDialog? GoToShopBotDialog { get; set; }

    public GoToShopDialog? GoToShopWolfDialog { get; set; }

    public GoToShopDialog? GoToShopZombieDialog { get; set; }

    public GoToShopDialog? GoToShopGiftFoodDialog { get; set; }

    public GoToShopDialog? GoToShopGiftWeaponDialog { get; set; }

    /// <summary>
    /// ForceShowMessageNotifyDialog derives from this type, so a search by type could return either
    /// of them; this property is unambiguous.
    /// </summary>
    public ShowMessageNotifyDialog? ShowMessageNotifyDialog { get; set; }

    public YesNoDialog? YesNoDialog { get; set; }

    public RateUsDialog? RateUsDialog { get; set; }

    public RewardNotifyDialogContoller? RewardNotifyDialog { get; set; }

    public NotificationsDialogController? NotificationsDialog { get; set; }

    public ForceShowMessageNotifyDialog? ForceShowMessageNotifyDialog { get; set; }

    public ConfirmDeleteDialog ConfirmDeleteDialog { get; set; } = null!;

    public ContractBoardRewardsDialog? ContractBoardRewardsDialog { get; set; }

    public ConfirmResetDialog ConfirmResetDialog { get; set; } = null!;

    public ConfirmDonateDialog? ConfirmDonateDialog { get; set; }

    public ConfirmRecipeLearnedDialog ConfirmRecipeLearnedDialog { get; set; } = null!;

    public ConfirmCleanlinessDialog? CompleteCleanliness { get; set; }

    public CampfireDialog? CampfireDialog { get; set; }

    public LiftDialogController? LiftDialog { get; set; }

    public LaboratoryChestNpcDialogController? LaboratoryChestNpcDialog { get; set; }

    public UseTotemDialog? UseTotemDialog { get; set; }

    public ActionStacksPayDialogController? ActionStacksPayDialog { get; set; }

    public ConversionRecipesDialog? ConversionRecipesDialog { get; set; }

    public ChestRecoloringDialog? ChestRecoloringDialog { get; set; }

    public ActionPayDialogController? RepairObjectDialog { get; set; }

    public NewPuppyDialogController? NewPuppyDialog { get; set; }

    public PuppyGrownUpDialog? PuppyGrownUpDialog { get; set; }

    public HealerDialog? HealerDialog { get; set; }

    public HealerDialogDarkScreen? HealerDialogDarkScreen { get; set; }

    public HealerItemRewardDialog? HealerItemRewardDialog { get; set; }

    /// <summary>
    /// Implemented explicitly because the public property has the same name but returns the
    /// concrete type.
    /// </summary>
    IContentDialog? IOverlayDialogs.CustomNotifyDialog => CustomNotifyDialog;

    IContentDialog? IOverlayDialogs.CustomNotifyWarningDialog => CustomNotifyWarningDialog;

    IContentDialog? IOverlayDialogs.YesNoDialog => YesNoDialog;

    IMessageDialog? IOverlayDialogs.ShowMessageNotifyDialog => ShowMessageNotifyDialog;

    IGiftDialog? IOverlayDialogs.GoToShopGiftWeaponDialog => GoToShopGiftWeaponDialog;

    /// <summary>
    /// Null while no shop scene has lent its dialogs.
    /// </summary>
    IOfferDialog? IOverlayDialogs.SpecialOfferBuyDialogController => Shop?.SpecialOfferBuyDialogController;

    protected GameManager Manager { get; private set; } = null!;

    /// <summary>
    /// Returns the first match in the order of the component search, or null. T may also be an
    /// interface or a base class, in which case a dialog of a derived class matches too.
    /// </summary>
    public T? Find<T>()
        where T : class, IOverlayDialog
    {
        foreach (var dialog in dialogs)
            if (dialog is T found)
                return found;
        return null;
    }

    public void Init(GameManager manager)
    {
        Manager = manager;
        // Inactive objects are included; otherwise a dialog that is inactive now would not be
        // initialised, found or disposed here.
        dialogs = [.. Object.GetComponentsInChildren<ModalDialogController>(includeInactive: true)];
        foreach (var dialog in dialogs)
            dialog.Init(manager);
        OnInit();
        CallInited();
    }

    protected override void OnDispose()
    {
        // A dialog's object may already be gone by now, so only those that still exist are
        // disposed.
        foreach (var dialog in dialogs)
            if (dialog.Exists())
                dialog.Dispose();
        dialogs = [];
    }

    /// <summary>Called after the dialogs have been initialised.</summary>
    protected virtual void OnInit() { }
}
