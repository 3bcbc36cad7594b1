using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Preferences;

namespace Emberhold.Game.Telemetry;

/// <summary>
/// Secondary analytics service, written to the local log. Its events have a category, action, label, value and
/// sub-label.
/// </summary>
public sealed class StatsServiceAdapter(PreferenceStore preferences)
{
    const string DeviceIdKey = "stats_device_id";

    public string StatsDeviceId { get; } = GetOrCreateDeviceId(preferences);

    /// <summary>Returns the device id, generating and storing it on first use.</summary>
    public static string GetOrCreateDeviceId(PreferenceStore preferences)
    {
        if (!preferences.Has(DeviceIdKey))
            preferences.SetText(DeviceIdKey, Guid.NewGuid().ToString());
        return preferences.GetText(DeviceIdKey);
    }

    public void LevelUp(int level) => Log.Info($"stats level_up {level}", LogChannel.Analytics);

    public void RealCurrencyPayment(string orderId, double price, string productId, string currencyCode) =>
        Log.Info($"stats payment {orderId} {productId} {price} {currencyCode}", LogChannel.Analytics);

    public void SendCustomEvent(string category, string action, string label, int value, string subLabel, int level) =>
        Log.Info($"stats {category}/{action}/{label}/{value}/{subLabel} lvl={level}", LogChannel.Analytics);

    /// <summary>Reports the install's attribution.</summary>
    public void Referrer(string source, string campaign, string adGroup) =>
        Log.Info($"stats referrer {source}/{campaign}/{adGroup}", LogChannel.Analytics);
}
