/*
 * Polls the current session's statistics about once a second and writes the latest ping to a
 * label.
 */
using System.Globalization;
using Emberhold.Client.App;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Shows the round-trip time to the server, coloured by quality.</summary>
public sealed class PingCounter(GameManager manager, Label text) : Component, IUpdate
{
    const double RefreshInterval = 1;

    double nextRefresh;

    /// <summary>
    /// The bounds are exclusive: 200 is green, 201 and 400 are white, 401 is yellow and 601 is red.
    /// </summary>
    public static Color SetColor(long ping) =>
        ping switch
        {
            < 201 => new Color(0, 1, 0),
            < 401 => Color.White,
            < 601 => new Color(1, 0.92156863f, 0.015686275f),
            _ => new Color(1, 0, 0),
        };

    public void Update()
    {
        // Without a session the timer is left alone, so the first frame that has one refreshes at
        // once.
        if (World.Time.Now < nextRefresh || manager.RequestManager.BtlConnectManager is not { } session)
            return;
        // Set before the check, so a failed check also waits a full interval and the old text
        // stays.
        nextRefresh = World.Time.Now + RefreshInterval;
        if (!session.Statistic.Check())
            return;
        var ping = session.Statistic.GetLastPing().ToLong();
        text.Text = string.Create(CultureInfo.InvariantCulture, $"{ping} ms");
        text.Color = SetColor(ping);
    }
}
