using Emberhold.Framework.Diagnostics;

namespace Emberhold.Client.App.Notifications;

/// <summary>The part of the operating system that shows a few words when their time has come, whatever runs then.</summary>
public interface INotificationCenter
{
    /// <summary>The player allows it.</summary>
    Task<bool> RequestPermission();

    /// <param name="code">The next one with the same code takes its place.</param>
    void Schedule(int code, string title, string text, TimeSpan delay);

    /// <summary>Those that are to come, and those that were shown.</summary>
    void ClearAll();
}

/// <summary>Stands in for it on the desktop: what the player would be told is a line of the program's own log.</summary>
public sealed class LoggedNotifications(TimeProvider time) : INotificationCenter
{
    public Task<bool> RequestPermission() => Task.FromResult(true);

    public void Schedule(int code, string title, string text, TimeSpan delay) =>
        Log.Info($"Schedule notification {code} on {time.GetLocalNow() + delay:s} title: {title} message: {text}");

    public void ClearAll() => Log.Debug("Clear all scheduled notifications");
}
