using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Notifications;

/// <summary>Schedules the enabled local notifications when the game is paused.</summary>
/// <param name="categories">Static data of each category.</param>
public sealed class NotificationsManager(PreferenceStore preferences, DataNode categories, INotificationCenter center)
{
    const string EnabledKey = "notifications_enabled";

    readonly List<Notification> notifications = [];
    bool isGranted;

    public bool Enabled { get; private set; }

    public bool IsAvailable => center.IsAvailable;

    public async Task Init()
    {
        SetEnable(preferences.GetInt(EnabledKey, 1) != 0);
        isGranted = await center.RequestPermission();
        center.ClearAll();
    }

    public void AddNotification(Notification notification) => notifications.Add(notification);

    /// <summary>Master switch for all categories.</summary>
    public void SetEnable(bool value)
    {
        Enabled = value;
        preferences.SetInt(EnabledKey, value ? 1 : 0);
        preferences.Save();
        center.ClearAll();
    }

    public bool CheckNotificationCategoryEnabled(string category) =>
        preferences.Has(PreferenceKey(category))
            ? preferences.GetInt(PreferenceKey(category)) == 1
            : categories.TryGetNode(category).GetBool("default_enabled");

    public void SetNotificationCategoryEnabled(string category, bool value)
    {
        preferences.SetInt(PreferenceKey(category), value ? 1 : 0);
        preferences.Save();
        if (value && !Enabled)
            SetEnable(true);
    }

    /// <summary>Schedules notifications on pause and clears them on resume.</summary>
    public void OnPause(bool isPaused)
    {
        if (!Enabled)
            return;
        if (!isPaused)
        {
            center.ClearAll();
            return;
        }
        foreach (var notification in notifications)
            // One throwing notification must not block the others.
            AnalyticsService.RunIsolated(() => Schedule(notification));
    }

    public void Unschedule(string id) => center.Unschedule(GetCode(id));

    /// <summary>Stable, non-negative hash of the id.</summary>
    public static int GetCode(string id) => TextHash.Of(id.ToLowerInvariant()) & int.MaxValue;

    static string PreferenceKey(string category) => $"{category}_notification_enabled";

    void Schedule(Notification notification)
    {
        if (!isGranted || !CheckNotificationCategoryEnabled(notification.Category) || !notification.Check())
            return;
        var texts = World.Current.Texts;
        center.Schedule(
            GetCode(notification.Id),
            texts.Translate(notification.Title),
            texts.Translate(notification.Text),
            notification.GetDelay()
        );
    }
}
