using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud;

public sealed class CurrencyContainer : Component
{
    public required CustomText Text { get; set; }

    public required Button BuyButton { get; set; }
}

/// <summary>Shows the player's currency, with a button that opens the shop's money category.</summary>
public sealed class CurrencyController : ControllerBase, IUpdate
{
    GameManager manager = null!;
    IResource currency = null!;

    public CurrencyContainer Container { get; set; } = null!;

    public void Init(GameManager manager)
    {
        this.manager = manager;
        currency = manager.Player!.Resources["donut"];
        UntilDisposed.OnAmount(currency, OnAmountChanged);
        UntilDisposed.OnClick(Container.BuyButton, OpenShop);
        CallInited();
        Show();
    }

    /// <summary>Hides the button in scenes without a shop. A scene may add its shop after this was initialized.</summary>
    public void Update()
    {
        if (InitedController)
            Container.BuyButton.Object.Active = manager.HasScreen("shop");
    }

    void OnAmountChanged(IResource resource, double oldValue, double newValue) => Show();

    void Show() => Container.Text.Text = $"{currency.GetAmount().ToInt()}";

    void OpenShop() => manager.OpenScreen("shop", new Dictionary<string, object?> { ["category"] = "money" });
}
