/*
 * Plays both the source of restart times and the clock for ServerRestartNotificationController,
 * which writes its warnings into a dialog. The test announces a restart, lets the game run second
 * by second, and notes when a message appears and how many minutes it names.
 */
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Unused;
using Emberhold.Framework.Core;
using Emberhold.Game.Net.Session;
using Xunit;

namespace Emberhold.Client.Tests.App;

public sealed class ServerRestartTests : IServerRestartTimeModel, INow, IDisposable
{
    readonly TestGame game = new();
    readonly SystemNotificationDialog dialog;

    public ServerRestartTests()
    {
        dialog = game.AddWithPlaceholders(new SystemNotificationDialog());
        new ServerRestartNotificationController(this, dialog, this).AddListener();
    }

    public event Action<long>? ChangeRestartTime;

    /// <summary>
    /// Milliseconds, starting at second 5000. A restart 700 seconds ahead is thus announced as
    /// 5,700,000.
    /// </summary>
    double INow.Get => 5_000_000 + game.World.Time.RealNow * 1000;

    public void Dispose() => game.Dispose();

    /// <param name="ahead">Seconds until the restart.</param>
    /// <param name="expected">Each warning as "second:minutes left"; 0 minutes is the restart itself.</param>
    [Theory]
    [InlineData(2000, "200:30 1100:15 1400:10 1500:8 1700:5 1760:4 1820:3 1880:2 1940:1 2000:0")]
    [InlineData(700, "0:11 100:10 200:8 400:5 460:4 520:3 580:2 640:1 700:0")]
    [InlineData(20, "20:0")]
    [InlineData(-40, "")]
    public void WarnsAtShrinkingIntervals(int ahead, string expected)
    {
        var warnings = new List<string>();
        ChangeRestartTime!((5000 + ahead) * 1000);
        // A repeated announcement of the same time must not double the warnings.
        ChangeRestartTime!((5000 + ahead) * 1000);
        // Runs 40 seconds past the restart to catch warnings that come too late.
        for (var second = 0; second <= Math.Max(ahead, 0) + 40; second++)
        {
            // The label's placeholder is its own name and doesn't count as a warning.
            if (dialog.MessageText.Text != "" && dialog.MessageText.Text != nameof(dialog.MessageText))
                warnings.Add($"{second}:{Minutes(dialog.MessageText.Text)}");
            // Emptied after each look, so a message is counted once and the next is noticed even
            // if its text is equal.
            dialog.MessageText.Text = "";
            game.Pass(1);
        }
        Assert.Equal(expected, string.Join(' ', warnings));
    }

    /// <summary>
    /// The restart message has no digits and becomes "0".
    /// </summary>
    static string Minutes(string message) =>
        string.Concat(message.Where(char.IsAsciiDigit)) is { Length: > 0 } number ? number : "0";
}
