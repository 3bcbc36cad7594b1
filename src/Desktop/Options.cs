using System.Globalization;
using System.Net;
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Languages;
using Emberhold.Platform.Preferences;

namespace Emberhold.Desktop;

/// <summary>Parsed command line.</summary>
sealed class Options
{
    public static string Help =>
        $"""
            Emberhold

              --stage NAME      opens a stage (a test scene); without a name, lists the stages
              --picture FILE    renders the stage to a png or jpg file and exits
              --after SECONDS   time the stage runs before the picture is taken (default 1)
              --size WxH        window or picture size (default: the window's last size; {DefaultSize.Width}x{DefaultSize.Height} for pictures)
              --language NAME   changes the language setting: {string.Join(" or ", TextService.Languages)}
              --check-content   validates all static data and prints the errors
              --log LEVEL       terminal log level: debug, info, warning (default), error or none;
                                "warning,analytics=none" overrides the level of one channel
              --join URL        connects to another server, given the URL of its start configuration;
                                each URL has its own login and saves
              --server [ADDR]   runs only the game server, on loopback or at IP:PORT
              --server-url URL  public https URL of the proxy in front of that server; it runs on the same
                                machine, sets X-Forwarded-For and must not log query strings: they hold logins
              --help            this text
              emberhold://ID    opens a deep link, such as emberhold://shop

            F11 toggles fullscreen.
            Saves and settings are in {UserFolder.Path}
            The full log is {LogPath}
            """;

    /// <summary>Of pictures, and of the window at the first start.</summary>
    public static (int Width, int Height) DefaultSize => (1280, 720);

    public static string LogPath => Path.Combine(UserFolder.Path, "emberhold.log");

    public bool ShowHelp { get; private set; }

    public bool CheckContent { get; private set; }

    /// <summary>Levels for the terminal; null for the default.</summary>
    public LogLevels? LogLevels { get; private set; }

    /// <summary>Null to use the local server.</summary>
    public Uri? StartUrl { get; private set; }

    public bool RunServer { get; private set; }

    public IPEndPoint? ServerAddress { get; private set; }

    public string? ServerUrl { get; private set; }

    /// <summary>Empty to list the stages.</summary>
    public string? Stage { get; private set; }

    public string? Picture { get; private set; }

    public double After { get; private set; } = 1;

    /// <summary>Null for the window's last size or, for pictures, <see cref="DefaultSize"/>.</summary>
    public (int Width, int Height)? Size { get; private set; }

    /// <summary>Null to keep the setting.</summary>
    public string? Language { get; private set; }

    /// <summary>The deep link that launched the game.</summary>
    public string? Link { get; private set; }

    /// <summary>Usage error to print; null if the command line is valid.</summary>
    public string? Error { get; private set; }

    public static Options Parse(string[] args)
    {
        var options = new Options();
        for (var i = 0; i < args.Length && options.Error is null; i++)
        {
            var next =
                i + 1 < args.Length && !args[i + 1].StartsWith("--", StringComparison.Ordinal) ? args[i + 1] : null;
            options.ParseOption(args[i], next);
            if (next is not null)
                i++;
        }
        if (options is { Picture: not null, Stage: null })
            options.Error ??= "--picture needs a --stage";
        return options;
    }

    void ParseOption(string name, string? value)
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
                StartUrl = new Uri(value!);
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
            case "--size" when ParseSize(value) is { } size:
                Size = size;
                break;
            case "--language" when TextService.Languages.Contains(value):
                Language = value;
                break;
            case var link when Uri.IsWellFormedUriString(link, UriKind.Absolute) && value is null:
                Link = link;
                break;
            default:
                Error = $"Invalid option: {name} {value}".TrimEnd();
                break;
        }
    }

    static (int, int)? ParseSize(string? text) =>
        text?.Split('x') is [var width, var height]
        && int.TryParse(width, out var w)
        && int.TryParse(height, out var h)
        && w is > 0 and <= 16384
        && h is > 0 and <= 16384
            ? (w, h)
            : null;
}
