using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Notifications;

/// <summary>Tells the player what happens in the game while he is away, as far as he wants to know.</summary>
/// <param name="categories">What the static data says of each category.</param>
public sealed class NotificationsManager(PreferenceStore preferences, DataNode categories, INotificationCenter center)
{
    const string EnabledKey = "notifications_enabled";

    readonly List<Notification> notifications = [];
    bool isGranted;

    public bool Enabled { get; private set; }

    public async Task Init()
    {
        SetEnable(preferences.GetInt(EnabledKey, 1) != 0);
        isGranted = await center.RequestPermission();
        center.ClearAll();
    }

    public void AddNotification(Notification notification) => notifications.Add(notification);

    /// <summary>All of them.</summary>
    public void SetEnable(bool value)
    {
        Enabled = value;
        preferences.SetInt(EnabledKey, value ? 1 : 0);
        preferences.Save();
        center.ClearAll();
    }

    public bool CheckNotificationCategoryEnabled(string category) =>
        preferences.Has(PreferenceOf(category))
            ? preferences.GetInt(PreferenceOf(category)) == 1
            : categories.TryGetNode(category).GetBool("default_enabled");

    public void SetNotificationCategoryEnabled(string category, bool value)
    {
        preferences.SetInt(PreferenceOf(category), value ? 1 : 0);
        preferences.Save();
        if (value && !Enabled)
            SetEnable(true);
    }

    /// <summary>The player leaves, or is back.</summary>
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
            // One that fails must not keep the others from being scheduled.
            GameManager.DoAll(() => Schedule(notification));
    }

    /// <summary>Never negative, and the same on every start.</summary>
    public static int GetCode(string id) => TextHash.Of(id.ToLowerInvariant()) & int.MaxValue;

    static string PreferenceOf(string category) => $"{category}_notification_enabled";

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
