/*
 * Shows one offer on the HUD and counts down to its end. UpdateActiveOffer picks the offer, and it
 * runs at Init, on each grant or claim, and when the countdown runs out. Update only refreshes
 * visibility and the timer between those moments. A null view means that there is no offer to show
 * or open.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Game.Core;
using Emberhold.Game.Shop.Offers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Shop.Offers;

/// <summary>The HUD button for the first open offer, with its remaining time. Hidden together with the shop button.</summary>
public sealed class OffersPanelController : ControllerBase, IUpdate
{
    GameManager manager = null!;
    OfferService offers = null!;
    SimpleOfferViewDescription? view;
    double expireTime;
    long shownSeconds;

    public SceneObject Root { get; set; } = null!;
    public Button Button { get; set; } = null!;
    public Image Icon { get; set; } = null!;
    public CustomText TimerText { get; set; } = null!;

    bool IsShopVisible => manager.References.ButtonDescriptions["shop_button"].IsVisible(manager.Player!);

    public void Init(GameManager manager)
    {
        (this.manager, offers) = (manager, manager.Player!.Offers);
        offers.OnOfferGranted += OnOfferChanged;
        UntilDisposed.Add(() => offers.OnOfferGranted -= OnOfferChanged);
        offers.OnOfferClaimed += OnOfferChanged;
        UntilDisposed.Add(() => offers.OnOfferClaimed -= OnOfferChanged);
        UntilDisposed.OnClick(Button, ActivateOffer);
        CallInited();
        // Goes straight to the lookup and not through OnOfferChanged, so an offer that is already
        // open does not pop up at start.
        UpdateActiveOffer();
    }

    public void Update()
    {
        if (!InitedController || view is null)
            return;
        Root.Active = IsShopVisible;
        // Once this reaches zero the lookup repeats on each update until the offer service returns
        // another offer or none.
        var left = expireTime - manager.TsNow.PlayClock.Now;
        if (left <= 0)
            UpdateActiveOffer();
        else if ((long)left != shownSeconds)
            TimerText.Text = TextHelper.ParseTime(shownSeconds = (long)left);
    }

    void OnOfferChanged(string id)
    {
        UpdateActiveOffer();
        if (view is { ActivateOnGrant: true })
            ActivateOffer();
    }

    void UpdateActiveOffer()
    {
        var views = manager.References.OfferViewDescriptions;
        // Offers without a view description are passed over. The expiry is cut to whole seconds,
        // so 120.9 counts as 120.
        var offer = offers.GetActiveOffers().Find(offer => views.ContainsKey(offer.OfferId));
        (view, expireTime) = offer is null ? (null, 0) : (views[offer.OfferId], Math.Truncate(offer.OfferExpireTime));
        Root.Active = view is not null && IsShopVisible;
        Icon.ShowSprite(view?.Icon ?? "");
    }

    void ActivateOffer()
    {
        if (view is not null)
            manager.Overlays()?.Shop?.Load(view.Template).Show();
    }
}
