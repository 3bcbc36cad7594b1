using Emberhold.Framework.Diagnostics;

namespace Emberhold.Platform.Hosting;

/// <summary>Application lifecycle events and OS services. Works without a window too.</summary>
public sealed class Application
{
    /// <summary>Raised when the window is minimised or restored.</summary>
    public event Action<bool>? Paused;

    public event Action<bool>? Focused;

    /// <summary>Raised when the player quits. Handlers can delay the exit with <see cref="Closing.Wait"/>.</summary>
    public event Action<Closing>? Quitting;

    public event Action? LowMemory;

    /// <summary>Raised when a deep link is opened while the game is running.</summary>
    public event Action<string>? LinkOpened;

    /// <summary>Raised to open a web page in the player's browser.</summary>
    public event Action<string>? PageOpened;

    public bool IsPaused { get; private set; }

    public bool HasFocus { get; private set; } = true;

    public bool HasQuit { get; private set; }

    /// <summary>The deep link that launched the program, or null.</summary>
    public string? StartLink { get; set; }

    /// <summary>The system clipboard; process-local without a window.</summary>
    public string Clipboard
    {
        get => ReadClipboard?.Invoke() ?? field;
        set
        {
            field = value;
            WriteClipboard?.Invoke(value);
        }
    } = "";

    internal Func<string>? ReadClipboard { get; set; }

    internal Action<string>? WriteClipboard { get; set; }

    /// <summary>30 or 60. Never uncapped, because some motion is per frame.</summary>
    public int TargetFrameRate
    {
        get;
        set => field = value >= 60 ? 60 : 30;
    } = 60;

    public void SetPaused(bool paused)
    {
        if (IsPaused == paused)
            return;
        IsPaused = paused;
        Paused?.Invoke(paused);
    }

    public void SetFocused(bool focused)
    {
        if (HasFocus == focused)
            return;
        HasFocus = focused;
        Focused?.Invoke(focused);
    }

    public void RaiseLowMemory() => LowMemory?.Invoke();

    public void OpenLink(string link) => LinkOpened?.Invoke(link);

    /// <summary>Opens a web page. URLs come from downloaded data, so only http and https are accepted.</summary>
    public void OpenPage(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https")
            PageOpened?.Invoke(uri.AbsoluteUri);
        else
            Log.Warning("Refused to open a URL that is not http or https");
    }

    /// <summary>Exits after this frame, or once the tasks added by <see cref="Quitting"/> handlers complete.</summary>
    public void Quit()
    {
        if (closing is not null)
            return;
        closing = new Closing();
        Quitting?.Invoke(closing);
    }

    Closing? closing;

    internal void UpdateClosing(double now)
    {
        if (closing is null || HasQuit)
            return;
        if (closing.IsCanceled)
            closing = null;
        else
            HasQuit = closing.IsDone(now);
    }
}

/// <summary>Tasks that delay the exit, such as a final save, for at most 10 seconds.</summary>
public sealed class Closing
{
    const double TimeoutSeconds = 10;

    readonly List<Task> waits = [];
    double? startTime;

    internal bool IsCanceled { get; private set; }

    public void Wait(Task task) => waits.Add(task);

    /// <summary>Keeps the program running. The player can quit again.</summary>
    public void Cancel() => IsCanceled = true;

    internal bool IsDone(double now)
    {
        startTime ??= now;
        return waits.TrueForAll(static task => task.IsCompleted) || now - startTime > TimeoutSeconds;
    }
}
