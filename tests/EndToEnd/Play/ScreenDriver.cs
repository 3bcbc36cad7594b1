using System.Collections.Concurrent;
using System.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Assets;
using SkiaSharp;

namespace Emberhold.EndToEnd.Play;

/// <summary>
/// Black-box UI driver: runs the built game under Xvfb, sends input with xdotool and inspects screenshots.
/// </summary>
sealed class ScreenDriver : IDisposable
{
    const int Width = 1280;
    const int Height = 720;

    static readonly TimeSpan Timeout = TimeSpan.FromMinutes(2);

    readonly Process screen;
    readonly string display;
    readonly DataFolder folder;

    /// <summary>The game's stderr output in the current run. It has the reason if the game cannot start; the log does not.</summary>
    readonly ConcurrentQueue<string> terminal = new();

    Process? game;

    public ScreenDriver(DataFolder folder)
    {
        this.folder = folder;
        // Without -noreset, Xvfb resets when its last client disconnects, such as the tool that takes a screenshot before
        // the game's window opens, and refuses connections meanwhile.
        screen = Process.Start(
            new ProcessStartInfo("Xvfb", ["-noreset", "-displayfd", "1", "-screen", "0", $"{Width}x{Height}x24"])
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            }
        )!;
        display = $":{screen.StandardOutput.ReadLine()}";
    }

    /// <summary>Errors in the log of the current run.</summary>
    public IEnumerable<string> Errors => folder.ReadLog().Where(static line => line.Contains(" Error   "));

    public void StartGame()
    {
        File.Delete(folder.LogPath);
        game?.Dispose();
        terminal.Clear();
        var start = BuiltGame.StartInfo(folder.Home);
        start.RedirectStandardError = true;
        game = Launch(start);
        game.ErrorDataReceived += (_, output) => terminal.Enqueue(output.Data ?? "");
        game.BeginErrorReadLine();
    }

    public void KillGame()
    {
        game!.Kill();
        game.WaitForExit();
    }

    /// <summary>Waits for a log line that contains the text, and returns it.</summary>
    public string WaitForLog(string text)
    {
        string? found = null;
        WaitUntil(
            () => (found = Array.Find(folder.ReadLog(), line => line.Contains(text))) is not null,
            $"log of {text}"
        );
        return found!;
    }

    public void WaitUntil(Func<bool> isDone, string description)
    {
        for (var watch = Stopwatch.StartNew(); !isDone(); Thread.Sleep(200))
        {
            if (game!.HasExited)
                throw Fail($"The game ended with {game.ExitCode} before the {description}");
            if (watch.Elapsed > Timeout)
                throw Fail($"There is no {description}");
        }
    }

    /// <summary>Waits for the game to exit and returns its exit code.</summary>
    public int WaitForExit()
    {
        if (!game!.WaitForExit(Timeout))
            throw Fail("The game did not exit");
        return game.ExitCode;
    }

    public void Press(string key, double seconds)
    {
        Xdotool($"keydown {key}");
        Thread.Sleep(TimeSpan.FromSeconds(seconds));
        Xdotool($"keyup {key}");
    }

    /// <summary>
    /// Waits for a button of that colour and clicks until it disappears, since it ignores clicks while its dialog
    /// animates.
    /// </summary>
    /// <param name="picture">Name of the screenshot taken first.</param>
    public void Click(string description, Color color, int length, string picture)
    {
        WaitForBar(description, color, length);
        Screenshot(picture);
        for (var watch = Stopwatch.StartNew(); watch.Elapsed < Timeout; Thread.Sleep(200))
        {
            if (FindBar(color, length) is not var (x, y))
                return;
            // A button under the pointer has another colour, so the pointer does not stay there.
            Xdotool($"mousemove {x} {y + 4} sleep 0.2 click 1 sleep 0.2 mousemove 0 0");
        }
        throw Fail($"The {description} does not answer");
    }

    /// <summary>Waits for a horizontal run of that colour and length in pixels.</summary>
    public void WaitForBar(string description, Color color, int length) =>
        WaitUntil(() => FindBar(color, length) is not null, description);

    /// <summary>Takes a screenshot and returns its path.</summary>
    public string Screenshot(string name)
    {
        var folder = Path.Combine(Content.Folder, "..", "artifacts");
        Directory.CreateDirectory(folder);
        var file = Path.Combine(folder, $"{name}.png");
        Run("import", "-window", "root", file);
        return file;
    }

    public void Dispose()
    {
        foreach (var process in new[] { game, screen })
        {
            if (process is null)
                continue;
            if (!process.HasExited)
                process.Kill();
            process.Dispose();
        }
    }

    /// <summary>Returns the centre of the first matching run, or null.</summary>
    (int X, int Y)? FindBar(Color color, int length)
    {
        // Each display has a file of its own, since tests with a window run side by side.
        using var picture = SKBitmap.Decode(Screenshot($"waiting{display.TrimStart(':')}"));
        var wanted = new SKColor((byte)(color.R * 255), (byte)(color.G * 255), (byte)(color.B * 255));
        for (var y = 0; y < picture.Height; y++)
        {
            var run = 0;
            for (var x = 0; x < picture.Width; x++)
            {
                run = IsNear(picture.GetPixel(x, y), wanted) ? run + 1 : 0;
                if (run == length)
                    return (x - length / 2, y);
            }
        }
        return null;
    }

    static bool IsNear(SKColor one, SKColor other) =>
        Math.Abs(one.Red - other.Red) < 6
        && Math.Abs(one.Green - other.Green) < 6
        && Math.Abs(one.Blue - other.Blue) < 6;

    /// <summary>Saves a screenshot and returns an exception with its path, the end of the log and the stderr output.</summary>
    InvalidOperationException Fail(string message) =>
        new($"{message}; see {Screenshot("failure")}\n{folder.LogEnd}\n{string.Join('\n', terminal)}");

    void Xdotool(string actions) => Run("xdotool", actions.Split(' '));

    void Run(string program, params string[] arguments)
    {
        using var process = Launch(new ProcessStartInfo(program, arguments) { RedirectStandardError = true });
        process.WaitForExit();
        if (process.ExitCode != 0)
            throw new InvalidOperationException($"{program} ended with {process.ExitCode}");
    }

    Process Launch(ProcessStartInfo start)
    {
        start.Environment["DISPLAY"] = display;
        return Process.Start(start)!;
    }
}
