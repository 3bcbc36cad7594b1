/*
 * Reports purchases, advertising, attribution and ratings to the analytics channels. Most methods
 * send a custom event made of a category, an action and a label, and some also notify the optional
 * Events receiver. Events named in static data take two steps: the id is parsed to an enum value,
 * which is then logged. Attribution has to be started before conversion data can flow back through
 * it to stats.
 */
using Emberhold.Game.Core;

namespace Emberhold.Game.Telemetry;

/// <summary>Events that static data can trigger by name.</summary>
public enum AnalyticsEventName
{
    TutorialBegin,
    TutorialComplete,
}

// Shop, ads, attribution and rating events.
public sealed partial class AnalyticsManager
{
    /// <summary>
    /// The match is exact and case-sensitive. An unknown id throws, so a typing error in the data
    /// is not silently dropped.
    /// </summary>
    public static AnalyticsEventName ParseAnalyticsEventName(string id) =>
        id switch
        {
            "tutorial_begin" => AnalyticsEventName.TutorialBegin,
            "tutorial_complete" => AnalyticsEventName.TutorialComplete,
            _ => throw new ArgumentException($"Unknown analytics event id: '{id}'"),
        };

    public void LogAnalyticsEvent(AnalyticsEventName name, IReadOnlyDictionary<string, string>? fields)
    {
        // Any value other than TutorialBegin is logged as TutorialComplete. A new enum member
        // needs its own branch here as well as an id in the parser.
        if (name == AnalyticsEventName.TutorialBegin)
            Events?.TutorialBegin(fields);
        else
            Events?.TutorialComplete(fields);
    }

    /// <summary>Tracks a rewarded video.</summary>
    /// <param name="type">"load" when requested, "full" when watched, "skip" for the follow-up in either case.</param>
    public void SendActionAds(string actionId, string type)
    {
        // Every type is sent here, as the action name. Only "full" and "load" go on to Events, so
        // "skip" ends with this call.
        SendCustomEvent("ads", type, actionId);
        if (type == "full")
            Events?.AdImpression(actionId);
        else if (type == "load")
            Events?.AdLoad(actionId);
    }

    public void SendMarketEvent() => SendCustomEvent("market", "enter", "");

    public void ShopCategorySwitched(string category) => SendCustomEvent("market", "switch", category);

    public void SendSpecialOfferEvent(string transactionId) => SendCustomEvent("special_offer", "give", transactionId);

    public void SubscriptionActivate() => SendCustomEvent("subscription", "activate", $"{AbVersion}");

    public void SubscriptionExtend() => SendCustomEvent("subscription", "extend", $"{AbVersion}");

    public void SendRealCurrencyTransaction(string orderId, double price, string productId, string currencyCode)
    {
        // Skipped without stats, but the player is still marked as a payer below. Repeated
        // payments set the same value again.
        stats?.RealCurrencyPayment(orderId, price, productId, currencyCode);
        AnalyticsService.SetGlobalKey("payer_status", "payer");
    }

    public void SendUseTransaction(string productId, string orderId, long time) =>
        Events?.UseTransaction(productId, orderId, time);

    public void StartAttribution(string userId)
    {
        // Subscribed before Start, so that data which arrives during the start is not missed. Call
        // this method once, since each call adds the handler again.
        Attribution.ConversionDataReceived += SendConversionData;
        Attribution.Start(userId, stats?.StatsDeviceId ?? "");
    }

    public void SendPayingConversionEvent() => Attribution.SendEvent("paying_conversion", AttributionConversionParams);

    public void SendPayingConversionEventSecond() =>
        Attribution.SendEvent("paying_conversion_1", AttributionConversionParams);

    /// <summary>
    /// The arguments are reordered: source comes last here but first in Referrer. All of them are
    /// strings, so the compiler would not notice a swap.
    /// </summary>
    public void SendConversionData(string campaign, string adGroup, string source) =>
        stats?.Referrer(source, campaign, adGroup);

    public void SendSpendVirtualCurrency(string actionId, string currency, int cost)
    {
        SendCustomEvent("action", "refill", actionId, cost);
        Events?.SpendVirtualCurrency(actionId, currency, cost);
    }

    public void SendWorkbenchSkip(string workbenchId, int cost)
    {
        SendCustomEvent("workbench", "skip", workbenchId, cost);
        // The spend id is built from the workbench: id 7 gives "workbench_7_skip". The currency is
        // fixed to coins, so cost must be an amount of coins.
        Events?.SpendVirtualCurrency($"workbench_{workbenchId}_skip", "coins", cost);
    }

    public void SendTraderBuy(string currencyId)
    {
        SendCustomEvent("trader", "buy", "");
        // Counts each purchase as a spend of 1, whatever the currency, because the method receives
        // no price.
        Events?.SpendVirtualCurrency("trader", currencyId, 1);
    }

    public void SendRateUsStars(int count) => SendCustomEvent("rating", "stars", "", count);

    public void SendRateUsQuestions(int count) => SendCustomEvent("rating", "questions", "", count);

    public void BlogButton() => SendCustomEvent("fb_group", "click", "");

    public void TrackVersion(string version) => SendCustomEvent("version", "set", version);
}
