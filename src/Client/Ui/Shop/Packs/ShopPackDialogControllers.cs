using System.Collections;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Shop.Display;
using Emberhold.Game.Shop.Logics;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Shop.Views;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop.Packs;

/// <summary>Gives a pack for watching a video, or without one if none is available.</summary>
public sealed class ShopPackAdvertismentDialogController : ShopPackDialogController
{
    protected override void InitContent() => Container.ShowGoods(Pack, Rewards.Shuffle());

    protected override void Buy(IPayment payment)
    {
        var (action, ads) = (payment.ActionDescription!, Manager.AdsManager);
        if (ads.CheckAd(action.Id))
        {
            ads.ShowRewardedAd(action.Id, ((ShopPackAdvertismentViewDescription)Pack).Advertisment, null, null)
                .Forget();
        }
        else
        {
            Log.Info("ads not ready");
            if (action.Check(Player, Arguments.None))
            {
                var goods = RewardInfo.GetInfo(Player.References, action.Make(Player, Arguments.None));
                Manager.PlaySound(ShopUtility.BuySound);
                RewardNotice.Show(Manager, "notify_received", goods);
            }
        }
        Hide();
    }
}

/// <summary>A dialog for one reward, with a link to the privacy policy if the start configuration names one.</summary>
public sealed class ShopPackSmallDialogController : ShopPackDialogController
{
    public Button RulesButton { get; set; } = null!;

    string RulesUrl => Manager.BaseRawData.GetString("privacy");

    protected override void OnInit()
    {
        base.OnInit();
        RulesButton.Object.Active = RulesUrl != "";
        RulesButton.Clicked += () => World.Application.OpenPage(RulesUrl);
    }
}

/// <summary>Sells boxes singly or in a batch, and lists everything that they can hold.</summary>
public sealed class ShopPackGachaDialogController : ShopPackDialogController
{
    /// <summary>Shows the first of the pack's "dialog_description_args" as a term.</summary>
    public CustomText MainRewardDescription { get; set; } = null!;
    public ScrollView RewardsScroll { get; set; } = null!;

    protected override void InitContent()
    {
        base.InitContent();
        MainRewardDescription.ShowTerm(Pack.DialogDescriptionArgs.FirstOrDefault("ui_store_can_obtain_reward"));
        RewardsScroll.Position = RewardsScroll.Position with { Y = 1 };
    }
}

/// <summary>Offers one pack in three quantities.</summary>
public sealed class ShopMultipleBuyDialogController : ShopPackDialogController
{
    protected override void InitContent()
    {
        base.InitContent();
        if (Pack is ShopPackExternalItemViewDescription { Type: "dota_gacha" or "new_dota_gacha" } dice)
            Container.ChangeName(Player.References.ShopDotaGachasViewDescriptions[dice.ItemId].Name, "");
    }

    protected override void Buy(IPayment payment)
    {
        if (payment.CheckPrice())
        {
            payment.Pay();
            return;
        }
        Hide();
        ShopUtility.ShowBuyCoinsDialog(Manager, payment.ActionDescription!.Price);
    }

    protected override void OnComplete(string actionId)
    {
        if (Pack.ResultTerm == "")
            Hide();
        else
            base.OnComplete(actionId);
    }
}

/// <summary>Previews the level that an experience pack leads to.</summary>
public sealed class ShopPackExperienceDialogController : ShopPackDialogController
{
    double before;

    public Image ExperienceBarImage { get; set; } = null!;
    public Image UpgradedExperienceBarImage { get; set; } = null!;
    public CustomText LevelAfterBuyLabel { get; set; } = null!;
    public CustomText LevelUpLabel { get; set; } = null!;

    ExperienceResource Experience => Player.Resource<ExperienceResource>("experience");

    protected override void InitContent()
    {
        base.InitContent();
        before = Experience.GetAmount();
        var now = Experience.LevelAt(before);
        var after = Experience.LevelAt(before + (Rewards.Find(static row => row.Id == "experience")?.Amount ?? 0));
        (ExperienceBarImage.FillAmount, ExperienceBarImage.Enabled) = (now.Fraction, now.Index == after.Index);
        UpgradedExperienceBarImage.FillAmount = after.Fraction;
        LevelAfterBuyLabel.Text = $"{after.Index + 1}";
        LevelUpLabel.Text = now.Index == after.Index ? "" : $"( +{after.Index - now.Index} )";
    }

    protected override void OnComplete(string actionId)
    {
        Hide();
        Manager.PlaySound(ShopUtility.BuySound);
        var result = Manager.ShopDialogs().ShopExperienceResultDialogController;
        result.Setup(Pack.ResultTerm, Experience.GetAmount() - before);
        result.Show();
    }
}

/// <summary>Also shows how far a cumulative box is from its next reward.</summary>
public sealed class ShopPackCumulativeDialogController : ShopPackDialogController
{
    public CustomText PointsValue { get; set; } = null!;
    public Image PointsProgress { get; set; } = null!;

    protected override void InitContent()
    {
        base.InitContent();
        var box = Player.ShopCumulativeBoxes[((ShopPackExternalItemViewDescription)Pack).ItemId];
        if (box.IsMaxStage)
        {
            (PointsValue.Text, PointsProgress.FillAmount) = (World.Texts.Translate("ui_store_box_full"), 1);
            return;
        }
        var (amount, target) = (
            box.GetCumulativeResourceAmount(),
            box.Description.RewardStages[$"{box.CurrentStage}"].ResourceValue
        );
        (PointsValue.Text, PointsProgress.FillAmount) = ($"{amount.ToInt()}/{target}", (float)(amount / target));
    }
}

/// <summary>Offers the two parts of a composite payment side by side, each with its own texts and logics.</summary>
public sealed class ShopPackDoubleDialogController : ShopPackDialogController
{
    static readonly string[] PanelIds = ["first_panel", "second_panel"];

    readonly List<ShopPacksLogicSupervisor> panelLogics = [];
    Action? paid;

    public List<ShopPackContainer> Panels { get; set; } = [];

    /// <summary>Runs once after a purchase, and is dropped when the dialog hides.</summary>
    public void AddPaymentAction(Action action) => paid += action;

    protected override void InitContent()
    {
        foreach (var (id, panel) in PanelIds.Zip(Panels))
        {
            var description = new ShopPackDoublePanelViewDescription(id, Pack.DialogParams.GetNode(id));
            panel.ChangeName(description.Header, "");
            panel.ShowDescription(description.Description, "");
            panel.Image!.ShowSprite(description.Icon);
            panel.HideProfit();
            panelLogics.Add(new(Manager, description.Logics.Values, panel));
            panelLogics[^1].Init();
        }
    }

    protected override void OnComplete(string actionId)
    {
        var actions = paid;
        base.OnComplete(actionId);
        actions?.Invoke();
    }

    protected override void OnUpdate()
    {
        panelLogics.ForEach(static logics => logics.Update());
        base.OnUpdate();
    }

    protected override void Release()
    {
        paid = null;
        base.Release();
    }

    protected override void ReleaseLogics()
    {
        panelLogics.ForEach(static logics => logics.Dispose());
        panelLogics.Clear();
        base.ReleaseLogics();
    }
}

public enum TriplePanelState
{
    Open,
    JustWon,
    Won,
    Highlighted,
}

/// <summary>One prize of a <see cref="ShopPackTripleDialogController"/>.</summary>
public sealed class ShopPackTripleDialogPanelController : Component
{
    public Image Icon { get; set; } = null!;
    public RewardCells Items { get; set; } = null!;

    /// <summary>Indexed by <see cref="TriplePanelState"/>.</summary>
    public StateElementBase StateGroup { get; set; } = null!;

    public TriplePanelState State
    {
        get => (TriplePanelState)StateGroup.State;
        set => StateGroup.State = (int)value;
    }
}

/// <summary>Three prizes, one per purchase. It stays open, and a highlight runs over the open prizes before one is revealed.</summary>
public sealed class ShopPackTripleDialogController : ShopPackDialogController
{
    static readonly string[] PanelIds = ["first_panel", "second_panel", "third_panel"];
    static readonly int[] OrderOfThree = [0, 2, 1, 2, 0, 1, 2, 0];
    static readonly Wait Step = Wait.Seconds(0.25);

    ShopPackTriplePanelViewDescription[] prizes = [];
    bool isSelecting;

    public List<ShopPackTripleDialogPanelController> PanelControllers { get; set; } = [];

    protected override bool IsOnSale => base.IsOnSale && !isSelecting && !Array.TrueForAll(prizes, IsWon);

    protected override void InitContent()
    {
        isSelecting = false;
        prizes = Array.ConvertAll(
            PanelIds,
            id => new ShopPackTriplePanelViewDescription(id, Pack.DialogParams.GetNode(id))
        );
        foreach (var (prize, panel) in prizes.Zip(PanelControllers))
        {
            panel.State = IsWon(prize) ? TriplePanelState.Won : TriplePanelState.Open;
            panel.Icon.ShowSprite(prize.Icon);
            panel.Items.Show(RewardInfo.GetInfo(Player, prize.Reward));
        }
    }

    protected override void OnComplete(string actionId) => StartRoutine(Select());

    // Before the base class starts the hide transition, which is a routine too.
    protected override void OnHide()
    {
        if (isSelecting)
            StopRoutines();
        base.OnHide();
    }

    bool IsWon(ShopPackTriplePanelViewDescription prize) => prize.BoughtRequirement.Check(Player);

    IEnumerator Select()
    {
        isSelecting = true;
        foreach (var panel in PanelControllers.Where(static panel => panel.State == TriplePanelState.JustWon))
            panel.State = TriplePanelState.Won;
        int[] open =
        [
            .. Enumerable.Range(0, prizes.Length).Where(i => PanelControllers[i].State == TriplePanelState.Open),
        ];
        int[] order = open.Length switch
        {
            3 => OrderOfThree,
            2 => [.. open, .. open, .. open],
            _ => [],
        };
        foreach (var index in order)
        {
            PanelControllers[index].State = TriplePanelState.Highlighted;
            Manager.PlaySound("sounds_gacha2_slot_clicks");
            yield return Step;
            PanelControllers[index].State = TriplePanelState.Open;
        }
        foreach (var index in open.Where(i => IsWon(prizes[i])))
        {
            PanelControllers[index].State = TriplePanelState.JustWon;
            foreach (var cell in PanelControllers[index].Items.Shown)
                cell.Animate(ShopPackDialogItemController.PulseClip);
        }
        Manager.PlaySound(ShopUtility.BuySound);
        isSelecting = false;
    }
}
