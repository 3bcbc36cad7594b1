using Emberhold.Framework.Diagnostics;

namespace Emberhold.Game.Telemetry;

/// <summary>Knows which advertisement brought a player, and wants to know what became of him.</summary>
public interface IAttributionAdapter
{
    /// <summary>There is such a service, and it has begun.</summary>
    bool IsInit { get; }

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
    public bool IsInit => false;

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
