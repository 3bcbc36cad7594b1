namespace Emberhold.Game.Shop.Logics;

// Pack logics draw only through these. A card or dialog implements the ones that its pack's logics need.

public interface IShopLogicContainer
{
    /// <summary>Hides the limit, timer, lock and other elements that logics control.</summary>
    void HideAllLogicsObjects();
}

public interface IShopPackChangeNameContainer
{
    void ChangeName(string packName, string nameArgument);
}

public interface IShopPackChangeDescriptionContainer
{
    void ChangeDescription(string description, string descriptionArgument);
}

public interface IShopPackPriceTsContainer
{
    /// <param name="oldPrice">Shown crossed out; empty for none.</param>
    /// <param name="icon">Empty for none.</param>
    void SetPrice(string price, string oldPrice, string icon);
}

public interface IShopPackLimitedContainer
{
    void ShowLimit(int restQuantity, int maxLimit);

    void HideLimit();

    void ShowSoldState();
}

public interface IShopPackExpiringContainer
{
    void SetTimerState(bool state);

    void SetTime(double time);

    void SetExpiredState();
}

public interface IShopPackHideContainer
{
    void Hide();
}

public interface IShopPackLockableContainer
{
    void SetLock(bool isActive, string lockText);
}

public interface IShopPackTimeLockableContainer
{
    /// <summary>The descriptions are terms and may be empty.</summary>
    void SetLockState(bool isLocked, string lockDescription = "", string lockTimeDescription = "");

    void SetLockTime(double restSeconds);
}

/// <summary>Also implemented by shop tabs.</summary>
public interface IShopPackRibbonTsContainer
{
    void SetRibbon(int ribbonState, string ribbonText);

    void HideRibbon();
}

public interface IShopPackProfitTsContainer
{
    /// <param name="profit">Shown without translation.</param>
    void SetProfit(string profit);

    void HideProfit();
}
