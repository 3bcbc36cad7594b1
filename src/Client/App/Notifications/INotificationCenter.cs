using Emberhold.Framework.Diagnostics;

namespace Emberhold.Client.App.Notifications;

/// <summary>The operating system's scheduler of local notifications.</summary>
public interface INotificationCenter
{
    /// <summary>False if the player never sees a notification. The settings then offer none.</summary>
    bool IsAvailable { get; }

    /// <summary>Returns true if the player grants permission.</summary>
    Task<bool> RequestPermission();

    /// <summary>Schedules a notification.</summary>
    /// <param name="code">Replaces an earlier notification with the same code.</param>
    void Schedule(int code, string title, string text, TimeSpan delay);

    /// <summary>Removes one notification, pending or delivered.</summary>
    void Unschedule(int code);

    /// <summary>Removes both pending and delivered notifications.</summary>
    void ClearAll();
}

/// <summary>Desktop implementation: writes notifications to the log.</summary>
public sealed class LoggedNotifications(TimeProvider time) : INotificationCenter
{
    public bool IsAvailable => false;

    public Task<bool> RequestPermission() => Task.FromResult(true);

    public void Schedule(int code, string title, string text, TimeSpan delay) =>
        Log.Info($"Schedule notification {code} on {time.GetLocalNow() + delay:s} title: {title} message: {text}");

    public void Unschedule(int code) => Log.Info($"Unschedule notification {code}");

    public void ClearAll() => Log.Debug("Clear all scheduled notifications");
}
