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

/// <summary>Holds a scene's modal dialogs. Each is optional.</summary>
public class OverlayDialogsController : ControllerBase, IOverlayDialogs
{
    public const string TemplatePath = "Ui/SceneDialogs";

    public SceneObject? DialogsCanvas { get; set; }

    /// <summary>Lent by the shop scene while it is loaded.</summary>
    public ShopOverlayDialogs? Shop { get; set; }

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

    public RateUsDialog? RateUsDialog { get; set; }

    public RewardNotifyDialogContoller? RewardNotifyDialog { get; set; }

    public NotificationsDialogController? NotificationsDialog { get; set; }

    public ForceShowMessageNotifyDialog? ForceShowMessageNotifyDialog { get; set; }

    public ConfirmDeleteDialog? ConfirmDeleteDialog { get; set; }

    public ContractBoardRewardsDialog? ContractBoardRewardsDialog { get; set; }

    public ConfirmResetDialog? ConfirmResetDialog { get; set; }

    public ConfirmDonateDialog? ConfirmDonateDialog { get; set; }

    public ConfirmRecipeLearnedDialog? ConfirmRecipeLearnedDialog { get; set; }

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

    IContentDialog? IOverlayDialogs.CustomNotifyDialog => CustomNotifyDialog;

    IContentDialog? IOverlayDialogs.CustomNotifyWarningDialog => CustomNotifyWarningDialog;

    IContentDialog? IOverlayDialogs.YesNoDialog => YesNoDialog;

    IMessageDialog? IOverlayDialogs.ShowMessageNotifyDialog => ShowMessageNotifyDialog;

    ICleanlinessDialog? IOverlayDialogs.CompleteCleanliness => CompleteCleanliness;

    ILiftDialog? IOverlayDialogs.LiftDialog => LiftDialog;

    IBarterDialog? IOverlayDialogs.LaboratoryChestNpcDialog => LaboratoryChestNpcDialog;

    ICampfireDialog? IOverlayDialogs.CampfireDialog => CampfireDialog;

    IStacksPayDialog? IOverlayDialogs.ActionStacksPayDialog => ActionStacksPayDialog;

    IGiftDialog? IOverlayDialogs.GoToShopGiftWeaponDialog => GoToShopGiftWeaponDialog;

    IOfferDialog? IOverlayDialogs.SpecialOfferBuyDialogController => Shop?.SpecialOfferBuyDialogController;

    protected GameManager Manager { get; private set; } = null!;

    /// <summary>The dialogs to initialise and dispose; a subclass appends its own.</summary>
    protected virtual IEnumerable<ModalDialogController?> Slots =>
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
            RateUsDialog,
            RewardNotifyDialog,
            NotificationsDialog,
            ForceShowMessageNotifyDialog,
            ConfirmDeleteDialog,
            ContractBoardRewardsDialog,
            ConfirmResetDialog,
            ConfirmDonateDialog,
            ConfirmRecipeLearnedDialog,
            CompleteCleanliness,
            CampfireDialog,
            LiftDialog,
            LaboratoryChestNpcDialog,
            UseTotemDialog,
            ActionStacksPayDialog,
            ConversionRecipesDialog,
            ChestRecoloringDialog,
            RepairObjectDialog,
            NewPuppyDialog,
            PuppyGrownUpDialog,
            HealerDialog,
            HealerDialogDarkScreen,
            HealerItemRewardDialog,
        ];

    public void Init(GameManager manager)
    {
        Manager = manager;
        foreach (var dialog in Slots)
            dialog?.Init(manager);
        OnInit();
        CallInited();
    }

    public override void Dispose()
    {
        foreach (var dialog in Slots)
            if (dialog.Exists())
                dialog.Dispose();
        CallDispose();
    }

    /// <summary>Called after the dialogs have been initialised.</summary>
    protected virtual void OnInit() { }
}
