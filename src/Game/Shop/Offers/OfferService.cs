using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Shop.Offers;

public sealed class LimitedTimeOfferDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>In seconds.</summary>
    [DslField("duration")]
    public int OfferDuration { get; } = node.GetInt("duration");

    [DslField("action")]
    public string LocationActionId { get; } = node.GetString("action");
}

public sealed class SimpleOfferViewDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>The offer's overlay dialog.</summary>
    [DslField("prefab", "templates")]
    public string Template { get; } = node.GetString("prefab");

    [DslField(type: "sprites")]
    public string Icon { get; } = node.GetString("icon");

    /// <summary>True if the dialog opens by itself.</summary>
    public bool ActivateOnGrant { get; } = node.GetBool("activate_on_grant", true);
}

/// <param name="OfferExpireTime">Time of the play clock.</param>
public sealed record LimitedTimeOfferModel(string OfferId, double OfferExpireTime);

/// <summary>The player's timed offers.</summary>
public sealed class OfferService(EntityContext context, DataNode saved) : IModel
{
    readonly Dictionary<string, LimitedTimeOfferModel> offers = saved
        .Keys.Where(context.References.OfferDescriptions.ContainsKey)
        .ToDictionary(id => id, id => new LimitedTimeOfferModel(id, saved.GetDouble(id)));

    public event Action<string>? OnOfferGranted;
    public event Action<string>? OnOfferClaimed;

    public bool IsSerializable => GetActiveOffers().Count > 0;

    public static OfferService Current => GameRoot.Current.Player!.Get<OfferService>("offers");

    double Now => context.TsNow.PlayClock.Now;

    public List<LimitedTimeOfferModel> GetActiveOffers() =>
        [.. offers.Values.Where(offer => Now < Math.Truncate(offer.OfferExpireTime))];

    /// <summary>Opens the offer, or restarts it if it is open.</summary>
    public void GrantOffer(string id)
    {
        if (!context.References.OfferDescriptions.TryGetValue(id, out var description))
        {
            AnalyticsService.TrackClientError($"OfferService::GrantOffer offer '{id}' not found");
            return;
        }
        if (offers.ContainsKey(id))
            AnalyticsService.TrackClientLog($"OfferService::GrantOffer offer '{id}' already exists");
        offers[id] = new(id, Now + description.OfferDuration);
        CloudServicesAdapter.Instance.AnalyticsService?.GrantOffer(id);
        CryptoManager.MarkDirtyAndBumpVersion();
        OnOfferGranted?.Invoke(id);
    }

    public void ClaimOffer(string id)
    {
        if (!offers.Remove(id, out var offer))
        {
            if (context.References.OfferDescriptions.ContainsKey(id))
                AnalyticsService.TrackClientLog($"OfferService::ClaimOffer offer '{id}' has not been granted");
            else
                AnalyticsService.TrackClientError($"OfferService::ClaimOffer offer '{id}' not found");
            return;
        }
        if (offer.OfferExpireTime < Now)
            AnalyticsService.TrackClientError($"LimitedTimeOfferModel.Claim: Offer '{id}' expired.");
        else
            CloudServicesAdapter.Instance.AnalyticsService?.ClaimOffer(id);
        CryptoManager.MarkDirtyAndBumpVersion();
        OnOfferClaimed?.Invoke(id);
    }

    public void Serialize(ISerializeWriter writer) =>
        writer.WriteValue(GetActiveOffers().Select(offer => KeyValuePair.Create(offer.OfferId, offer.OfferExpireTime)));
}

public abstract class OfferReward(DataNode node) : Reward(node)
{
    [DslField(type: "offers")]
    protected string OfferId { get; } = node.GetString("offer_id");
}

public sealed class GrantOfferReward(DataNode node) : OfferReward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        OfferService.Current.GrantOffer(OfferId);
        return EmptyResult();
    }
}

public sealed class ClaimOfferReward(DataNode node) : OfferReward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        OfferService.Current.ClaimOffer(OfferId);
        return EmptyResult();
    }
}

public sealed class OfferGrantedRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "offers")]
    readonly string offerId = node.GetString("offer_id");

    public override bool Check(IEntity entity, IArguments arguments) =>
        OfferService.Current.GetActiveOffers().Exists(offer => offer.OfferId == offerId);
}

sealed class OfferTypes : TypeTable<LimitedTimeOfferDescription>
{
    public OfferTypes() => Add<LimitedTimeOfferDescription>("time_limited");
}

sealed class OfferViewTypes : TypeTable<SimpleOfferViewDescription>
{
    public OfferViewTypes() => Add<SimpleOfferViewDescription>("simple");
}
