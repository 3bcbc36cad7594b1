/*
 * Tests NotificationsManager with the test class itself as the notification center. Its explicit
 * interface members record titles by code instead of showing anything, and Scheduled joins them
 * into one text. Going to the background, OnPause(true), is what schedules, and coming back
 * clears. The tests therefore change settings, pause, and read Scheduled.
 */
using Emberhold.Client.App.Notifications;
using Emberhold.Framework.Data;
using Emberhold.Platform.Preferences;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.App;

public sealed class NotificationsTests : INotificationCenter, IDisposable
{
    readonly TestWorld test = new();
    readonly PreferenceStore preferences = new();
    readonly OrderedDictionary<int, string> scheduled = [];
    readonly NotificationsManager notifications;
    bool grantsPermission = true;

    public NotificationsTests()
    {
        // Only "walk" is on by default. "fuel" is listed without a default, and "broken" and
        // "bunker" aren't listed at all.
        var categories = JsonReader.ReadNode("""{ "walk": { "default_enabled": true }, "fuel": {} }""");
        notifications = new NotificationsManager(preferences, categories, this);
        foreach (var category in (string[])["broken", "walk", "fuel", "bunker"])
            notifications.AddNotification(new TestNotification(category));
    }

    /// <summary>
    /// The kind serves as all four texts, so the recorded title tells which notification was
    /// scheduled.
    /// </summary>
    sealed record TestNotification(string Kind) : Notification(Kind, Kind, Kind, Kind)
    {
        public override bool Check() => Kind == "broken" ? throw new InvalidDataException(Kind) : true;

        public override TimeSpan GetDelay() => TimeSpan.FromSeconds(5);
    }

    public void Dispose() => test.Dispose();

    [Fact]
    public void SchedulesOnlyEnabledCategories()
    {
        // Nothing may be scheduled before Init, even for a category that is on by default.
        notifications.OnPause(true);
        Assert.Equal("", Scheduled);
        notifications.Init();
        // "broken" was added first and throws in Check, yet "walk" behind it must still be
        // scheduled.
        notifications.SetNotificationCategoryEnabled("broken", true);
        notifications.OnPause(true);
        Assert.Equal("walk", Scheduled);
        notifications.OnPause(false);
        Assert.Equal("", Scheduled);
        notifications.SetNotificationCategoryEnabled("walk", false);
        notifications.SetEnable(false);
        notifications.OnPause(true);
        Assert.Equal("", Scheduled);
        // No SetEnable(true) follows the SetEnable(false) above, so enabling a single category has
        // to switch notifications on again.
        notifications.SetNotificationCategoryEnabled("fuel", true);
        notifications.OnPause(true);
        Assert.Equal("fuel", Scheduled);
        // Finds the entry only if the code derived here equals the one used for scheduling.
        notifications.Unschedule("fuel");
        Assert.Equal("", Scheduled);
    }

    [Fact]
    public void WithoutPermissionNothingIsScheduled()
    {
        grantsPermission = false;
        notifications.Init();
        notifications.OnPause(true);
        Assert.Equal("", Scheduled);
    }

    /// <summary>The second id hashes to int.MinValue, which has no positive counterpart.</summary>
    [Theory]
    [InlineData("Map_Walk", "map_walk")]
    [InlineData("afjtjzd", "AFJTJZD")]
    public void CodesAreNeverNegative(string id, string same)
    {
        // Codes ignore case. Math.Abs would throw an OverflowException for int.MinValue, so that
        // hash needs its own treatment.
        Assert.InRange(NotificationsManager.GetCode(id), 0, int.MaxValue);
        Assert.Equal(NotificationsManager.GetCode(same), NotificationsManager.GetCode(id));
    }

    string Scheduled => string.Join(' ', scheduled.Values);

    bool INotificationCenter.IsAvailable => true;

    /// <summary>
    /// The task is already complete, so awaiting it doesn't yield and the tests can assert at once.
    /// </summary>
    Task<bool> INotificationCenter.RequestPermission() => Task.FromResult(grantsPermission);

    void INotificationCenter.Schedule(int code, string title, string text, TimeSpan delay) => scheduled[code] = title;

    void INotificationCenter.Unschedule(int code) => scheduled.Remove(code);

    void INotificationCenter.ClearAll() => scheduled.Clear();
}
