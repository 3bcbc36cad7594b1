using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Game.Core;
using Emberhold.Game.Shop.Display;
using Emberhold.Game.Shop.Logics;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Shop.Views;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop;

/// <summary>A small label on a card, dialog or tab. Its state selects the colour.</summary>
public sealed class RibbonView : Component, IShopPackRibbonTsContainer
{
    public SceneObject Root { get; set; } = null!;
    public TermText Text { get; set; } = null!;
    public StateElementBase States { get; set; } = null!;

    public void SetRibbon(int ribbonState, string ribbonText) =>
        (Root.Active, States.State, Text.Term) = (true, ribbonState, ribbonText);

    public void HideRibbon() => Root.Active = false;
}

/// <summary>A price with its currency icon and, during a sale, the old price.</summary>
public sealed class PriceTag : Component
{
    public Image Icon { get; set; } = null!;
    public CustomText Amount { get; set; } = null!;
    public CustomText OldAmount { get; set; } = null!;

    /// <summary>Shows a placeholder while the store has not named the price.</summary>
    /// <param name="pack">Supplies the old price, if it has one.</param>
    public void Show(IPayment payment, ShopPackViewDescription? pack = null)
    {
        var sale = pack as ShopPackWithPriceStatesViewDescription;
        Show(payment, sale?.PriceMultiplier ?? 0, sale?.IsPulledUpOldPrice ?? false);
    }

    public void Show(IPayment payment, float multiplier, bool isPulledUp)
    {
        if (!payment.PriceReady)
            Set("…", "", "");
        else
            Set(
                payment.FormatPrice(),
                multiplier > 0 ? payment.FormatPrice(payment.PriceAmount * multiplier, isPulledUp) : "",
                payment.PriceIcon
            );
    }

    public void Set(string price, string oldPrice, string icon)
    {
        (Amount.Text, OldAmount.Text, OldAmount.Object.Active) = (price, oldPrice, oldPrice != "");
        Icon.ShowSprite(icon);
        Icon.Object.Active = icon != "";
    }
}

/// <summary>
/// The widgets of a pack card or dialog, and the surface that the pack's logics draw on. Every part is optional, so any
/// logic works with any layout.
/// </summary>
public sealed class ShopPackContainer
    : Component,
        IShopLogicContainer,
        IShopPackLimitedContainer,
        IShopPackExpiringContainer,
        IShopPackHideContainer,
        IShopPackTimeLockableContainer,
        IShopPackLockableContainer,
        IShopPackPriceTsContainer,
        IShopPackRibbonTsContainer,
        IShopPackProfitTsContainer,
        IShopPackChangeNameContainer,
        IShopPackChangeDescriptionContainer
{
    string limit = "";
    string? lockTerm;
    string? timeLockTerm;
    string lockTimeFormat = "";
    double lockSeconds;
    bool hasTimer;

    /// <summary>"ui_store_sold_out" or "ui_store_expired", whichever came first; null while on sale.</summary>
    string? endTerm;

    /// <summary>The object that the hide logic deactivates.</summary>
    public SceneObject? Root { get; set; }
    public CustomText? Name { get; set; }
    public CustomText? Description { get; set; }

    /// <summary>A banner's extra line. Where there is one, logics change it rather than the description.</summary>
    public CustomText? SecondDescription { get; set; }

    public Image? Image { get; set; }
    public RewardCells? Cells { get; set; }
    public RibbonView? Ribbon { get; set; }
    public PriceTag? Price { get; set; }

    /// <summary>Each label's parent is its badge.</summary>
    public CustomText? ProfitLabel { get; set; }
    public CustomText? LimitLabel { get; set; }
    public CustomText? TimerLabel { get; set; }

    /// <summary>Says why the pack cannot be bought, in place of <see cref="PriceGo"/>.</summary>
    public CustomText? StatusLabel { get; set; }
    public SceneObject? PriceGo { get; set; }

    /// <summary>Shows the limit as "3/5". Otherwise only the rest is shown, and not when it is the last one.</summary>
    public bool ShowsMaximum { get; set; }

    /// <summary>True while the pack is sold out, expired or locked.</summary>
    public bool IsBlocked => (endTerm ?? lockTerm ?? timeLockTerm) is not null;

    /// <summary>Draws the texts and marks that the pack itself defines.</summary>
    public void Show(ShopPackViewDescription pack)
    {
        ChangeName(pack.Name, pack.NameArgument);
        ShopRibbon.Draw(this, pack.Ribbon);
        SetProfit(pack.Profit);
    }

    /// <summary>Shows the pack's picture; the first reward stands in for a missing one.</summary>
    public void ShowGoods(ShopPackViewDescription pack, List<SingleRewardInfo> rows, List<string>? names = null)
    {
        var (sprite, material) = pack switch
        {
            { ImageSprite: not "" } => (pack.ImageSprite, pack.ImageMaterial),
            ShopPackAnimatedViewDescription { ObjectIcon: not "" } animated => (
                animated.ObjectIcon,
                animated.ObjectMaterial
            ),
            _ => (rows.FirstOrDefault()?.SpriteId ?? "", ""),
        };
        Image?.ShowSprite(sprite, material);
        Cells?.Show(rows, pack.FramedItems, names);
    }

    public void HideAllLogicsObjects()
    {
        (limit, hasTimer) = ("", false);
        endTerm = lockTerm = timeLockTerm = null;
        Redraw();
    }

    public void ShowLimit(int restQuantity, int maxLimit)
    {
        limit =
            ShowsMaximum ? $"{restQuantity}/{maxLimit}"
            : restQuantity > 1 ? $"{restQuantity}"
            : "";
        SetEnded("ui_store_sold_out", false);
    }

    public void HideLimit()
    {
        limit = "";
        Redraw();
    }

    public void ShowSoldState() => SetEnded("ui_store_sold_out", true);

    public void SetTimerState(bool state)
    {
        hasTimer = state;
        SetEnded("ui_store_expired", false);
    }

    public void SetTime(double time) => TimerLabel?.Text = TextHelper.ParsTime(time);

    public void SetExpiredState()
    {
        hasTimer = false;
        SetEnded("ui_store_expired", true);
    }

    public void Hide() => Root?.Active = false;

    public void SetLockState(bool isLocked, string lockDescription = "", string lockTimeDescription = "")
    {
        timeLockTerm = isLocked ? lockDescription : null;
        lockTimeFormat = lockTimeDescription == "" ? "ui_store_available_in" : lockTimeDescription;
        Redraw();
    }

    public void SetLockTime(double restSeconds)
    {
        var isSameSecond = (long)lockSeconds == (long)restSeconds;
        lockSeconds = restSeconds;
        if (!isSameSecond)
            Redraw();
    }

    public void SetLock(bool isActive, string lockText)
    {
        lockTerm =
            !isActive ? null
            : lockText == "" ? "ui_store_locked"
            : lockText;
        Redraw();
    }

    public void SetPrice(string price, string oldPrice, string icon) => Price?.Set(price, oldPrice, icon);

    public void SetRibbon(int ribbonState, string ribbonText) => Ribbon?.SetRibbon(ribbonState, ribbonText);

    public void HideRibbon() => Ribbon?.HideRibbon();

    public void SetProfit(string profit) => ShowBadge(ProfitLabel, profit);

    public void HideProfit() => SetProfit("");

    public void ChangeName(string packName, string nameArgument) => Name?.ShowTerm(packName, nameArgument);

    public void ShowDescription(string description, string descriptionArgument) =>
        Description?.ShowTerm(description, descriptionArgument);

    void IShopPackChangeDescriptionContainer.ChangeDescription(string description, string descriptionArgument) =>
        (SecondDescription ?? Description)?.ShowTerm(description, descriptionArgument);

    static void ShowBadge(CustomText? label, string text)
    {
        label?.Text = text;
        label?.Object.Parent!.Active = text != "";
    }

    void SetEnded(string term, bool isEnded)
    {
        endTerm =
            isEnded ? endTerm ?? term
            : endTerm == term ? null
            : endTerm;
        Redraw();
    }

    void Redraw()
    {
        var texts = World.Texts;
        var status =
            (endTerm ?? lockTerm) is { } term ? texts.Translate(term)
            : timeLockTerm is null ? ""
            : $"{(timeLockTerm == "" ? "" : texts.Translate(timeLockTerm))} {texts.Translate(lockTimeFormat, TextHelper.ParsTime(lockSeconds))}".Trim();
        ShowBadge(StatusLabel, status);
        ShowBadge(LimitLabel, limit == "" || IsBlocked ? "" : texts.Translate("ui_store_limit", limit));
        TimerLabel?.Object.Parent!.Active = hasTimer;
        PriceGo?.Active = !IsBlocked;
        Ribbon?.Object.Active = !IsBlocked;
    }
}
