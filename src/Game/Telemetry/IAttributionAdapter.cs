using Emberhold.Framework.Diagnostics;

namespace Emberhold.Game.Telemetry;

/// <summary>Knows which advertisement brought a player, and wants to know what became of him.</summary>
public interface IAttributionAdapter
{
    /// <summary>Campaign, group of advertisements, and where they were shown.</summary>
    event Action<string, string, string>? ConversionDataReceived;

    /// <summary>There is such a service, and it has begun.</summary>
    bool IsInit { get; }

    /// <param name="otherId">By which the player is known to the second place that counts.</param>
    void Start(string userId, string otherId);

    void SendEvent(string name, IReadOnlyDictionary<string, string> values);

    /// <param name="receipt">What the store says about the purchase.</param>
    void SendAttributionTransaction(
        string receipt,
        string productId,
        string orderId,
        string price,
        string currencyCode
    );
}

/// <summary>No such service on this machine. Nobody is told anything.</summary>
public sealed class AttributionDisabledAdapter : IAttributionAdapter
{
    public event Action<string, string, string>? ConversionDataReceived
    {
        add { }
        remove { }
    }

    public bool IsInit => false;

    public void Start(string userId, string otherId) => Log.Info("Attribution is not available");

    public void SendEvent(string name, IReadOnlyDictionary<string, string> values) =>
        Log.Debug($"AttributionDisabledAdapter::SendEvent {name}");

    public void SendAttributionTransaction(
        string receipt,
        string productId,
        string orderId,
        string price,
        string currencyCode
    ) => Log.Debug($"AttributionDisabledAdapter::SendAttributionTransaction {productId}");
}
