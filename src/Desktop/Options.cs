using System.Globalization;
using System.Net;
using Emberhold.Framework.Diagnostics;

namespace Emberhold.Desktop;

/// <summary>What the program was told on its command line.</summary>
sealed class Options
{
    public const string Help = """
        Emberhold

          --stage NAME      shows one thing of the game by itself; without a name, lists them
          --picture FILE    draws that stage to a png or jpg file and ends
          --after SECONDS   how long the stage runs before its picture is taken (1)
          --size WxH        of the window or the picture (1280x720)
          --check-content   builds all static data and tells what is wrong with it
          --log LEVEL       how much the log tells: debug, info (usual), warning, error or none;
                            "warning,analytics=none" has a level of its own for a subject
          --join URL        plays on another server: the address of its start configuration
          --server [PLACE]  runs the game server alone: for this machine only, or at an IP:PORT
          --server-url URL  where players on other machines find it: the https address of a proxy
          --help            this text
          emberhold://...   a link that leads into the game

        F11 fills the screen with the game, and takes it back into its window.
        """;

    public bool ShowHelp { get; private set; }

    public bool CheckContent { get; private set; }

    public LogLevels LogLevels { get; private set; } = Log.Lowest;

    /// <summary>None to play on this machine's own server.</summary>
    public string? StartUrl { get; private set; }

    public bool RunServer { get; private set; }

    public IPEndPoint? ServerAddress { get; private set; }

    public string? ServerUrl { get; private set; }

    /// <summary>Empty to list them.</summary>
    public string? Stage { get; private set; }

    public string? Picture { get; private set; }

    public double After { get; private set; } = 1;

    public (int Width, int Height) Size { get; private set; } = (1280, 720);

    /// <summary>The link that the game was opened by.</summary>
    public string? Link { get; private set; }

    /// <summary>What is wrong with the command line, for the player.</summary>
    public string? Trouble { get; private set; }

    public static Options Read(string[] words)
    {
        var options = new Options();
        for (var i = 0; i < words.Length && options.Trouble is null; i++)
        {
            var next =
                i + 1 < words.Length && !words[i + 1].StartsWith("--", StringComparison.Ordinal) ? words[i + 1] : null;
            options.Take(words[i], next);
            if (next is not null)
                i++;
        }
        if (options is { Picture: not null, Stage: null })
            options.Trouble ??= "--picture needs a --stage";
        return options;
    }

    void Take(string name, string? value)
    {
        switch (name)
        {
            case "--help":
                ShowHelp = true;
                break;
            case "--check-content":
                CheckContent = true;
                break;
            case "--log" when LogLevels.TryParse(value, out var levels):
                LogLevels = levels;
                break;
            case "--server" when value is null || IPEndPoint.TryParse(value, out _):
                RunServer = true;
                ServerAddress = value is null ? null : IPEndPoint.Parse(value);
                break;
            case "--server-url" when Uri.IsWellFormedUriString(value, UriKind.Absolute):
                ServerUrl = value;
                break;
            case "--join" when Uri.IsWellFormedUriString(value, UriKind.Absolute):
                StartUrl = value;
                break;
            case "--stage":
                Stage = value ?? "";
                break;
            case "--picture" when value is not null:
                Picture = value;
                break;
            case "--after" when double.TryParse(value, CultureInfo.InvariantCulture, out var seconds):
                After = seconds;
                break;
            case "--size" when ReadSize(value) is { } size:
                Size = size;
                break;
            case var link when Uri.IsWellFormedUriString(link, UriKind.Absolute) && value is null:
                Link = link;
                break;
            default:
                Trouble = $"Not understood: {name} {value}".TrimEnd();
                break;
        }
    }

    static (int, int)? ReadSize(string? text) =>
        text?.Split('x') is [var width, var height]
        && int.TryParse(width, out var w)
        && int.TryParse(height, out var h)
        && w is > 0 and <= 16384
        && h is > 0 and <= 16384
            ? (w, h)
            : null;
}
