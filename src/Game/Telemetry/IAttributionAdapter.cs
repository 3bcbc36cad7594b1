using Emberhold.Framework.Diagnostics;

namespace Emberhold.Game.Telemetry;

/// <summary>
/// Install attribution service: identifies the ad that brought a player and receives conversion events.
/// </summary>
public interface IAttributionAdapter
{
    /// <summary>Raised with campaign, ad group and media source.</summary>
    event Action<string, string, string>? ConversionDataReceived;

    /// <summary>True if the service exists and has started.</summary>
    bool IsInit { get; }

    /// <summary>Starts the service.</summary>
    /// <param name="statsDeviceId">The device's id in the stats service.</param>
    void Start(string userId, string statsDeviceId);

    void SendEvent(string name, IReadOnlyDictionary<string, string> values);

    /// <summary>Reports a purchase.</summary>
    /// <param name="receipt">The store's receipt.</param>
    void SendAttributionTransaction(
        string receipt,
        string productId,
        string orderId,
        string price,
        string currencyCode
    );
}

/// <summary>Null implementation for platforms without attribution.</summary>
public sealed class AttributionDisabledAdapter : IAttributionAdapter
{
    public event Action<string, string, string>? ConversionDataReceived
    {
        add { }
        remove { }
    }

    public bool IsInit => false;

    public void Start(string userId, string statsDeviceId) => Log.Info("Attribution is not available");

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
