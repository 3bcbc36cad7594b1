using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Hud;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Dialogs.Confirmations;

/// <summary>Confirms a payment in the premium currency and shows the player's balance. The caller pays.</summary>
public abstract class PaidConfirmDialog : YesNowNotifyDialog
{
    IResource? currency;
    double price;

    public CustomText QuestionLabel { get; set; } = null!;

    /// <summary>The price.</summary>
    public CustomText AmountLabel { get; set; } = null!;

    /// <summary>The balance.</summary>
    public CustomText DonateAmountLabel { get; set; } = null!;

    /// <summary>Says that confirming leads to the shop, because the balance is too low.</summary>
    public SceneObject ShortageHint { get; set; } = null!;

    protected void SetPrice(string amount)
    {
        AmountLabel.Text = amount;
        _ = double.TryParse(amount, out price);
    }

    protected override void OnShow()
    {
        currency = Manager.Player!.Resources["donut"];
        currency.AmountChanged += ShowBalance;
        ShowBalance(currency, 0, currency.GetAmount());
    }

    protected override void OnHide()
    {
        currency?.AmountChanged -= ShowBalance;
        base.OnHide();
    }

    protected override void OnDispose() => OnHide();

    void ShowBalance(IResource resource, double oldValue, double newValue)
    {
        DonateAmountLabel.Text = $"{newValue}";
        ShortageHint.Active = newValue < price && Manager.HasScreen("shop");
    }
}

public class ConfirmResetDialog : PaidConfirmDialog
{
    public void SetText(string questionTerm, string amount)
    {
        QuestionLabel.Text = World.Texts.Translate(questionTerm);
        SetPrice(amount);
    }
}

/// <summary>Also offers the energy for watching a rewarded video, when one is available.</summary>
public sealed class ResetEnergyDialog : ConfirmResetDialog
{
    const string StartAction = "energy_ads_start";
    const string RewardAction = "energy_ads_reward";

    public Button AdsButton { get; set; } = null!;

    public CustomText AdsButtonAmount { get; set; } = null!;

    protected override void OnInit()
    {
        base.OnInit();
        UntilDisposed.OnClick(AdsButton, CallAds);
    }

    protected override void OnShow()
    {
        base.OnShow();
        AdsButton.Object.Active = Manager.AdsManager?.CheckAd(RewardAction) == true;
        if (AdsButton.Object.Active)
            AdsButtonAmount.Text =
                $"{Manager.References.ContentViews["reset_energy_dialog"].ParamsNode.GetInt(RewardAction)}";
    }

    void CallAds()
    {
        if (!IsReady)
            return;
        CallCancelButtonClick();
        RewardedAds.Offer(Manager, StartAction, RewardAction, null);
    }
}

public sealed class ConfirmDonateDialog : PaidConfirmDialog
{
    public CustomText CaptionLabel { get; set; } = null!;

    public CustomText PayLabel { get; set; } = null!;

    public void SetText(string contentId, string amount)
    {
        var view = Manager.References.ContentViews[contentId];
        CaptionLabel.Text = World.Texts.Translate(view.Name);
        QuestionLabel.Text = World.Texts.Translate(view.Description);
        PayLabel.Text = World.Texts.Translate(view.ParamsNode.GetString("confirm_label"));
        SetPrice(amount);
    }
}
