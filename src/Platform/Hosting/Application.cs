using Emberhold.Framework.Diagnostics;

namespace Emberhold.Platform.Hosting;

/// <summary>What the system tells the program, and what the program asks of it. Works the same without a window.</summary>
public sealed class Application
{
    /// <summary>Minimised, or brought back.</summary>
    public event Action<bool>? Paused;

    public event Action<bool>? Focused;

    /// <summary>The player closes the window. Whoever needs time sets <see cref="Closing.Wait"/>.</summary>
    public event Action<Closing>? Quitting;

    public event Action? LowMemory;

    /// <summary>A link of the game's own was opened while it runs.</summary>
    public event Action<string>? LinkOpened;

    /// <summary>A web page is to be shown in the player's browser.</summary>
    public event Action<string>? PageOpened;

    public bool IsPaused { get; private set; }

    public bool HasFocus { get; private set; } = true;

    public bool HasQuit { get; private set; }

    /// <summary>The link that started the program, if one did.</summary>
    public string? StartLink { get; set; }

    /// <summary>What the player copied, here or in another program; without a window, here only.</summary>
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

    /// <summary>30 or 60. Some motion goes by frames, so that it is never free.</summary>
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

    public void TellLowMemory() => LowMemory?.Invoke();

    public void OpenLink(string link) => LinkOpened?.Invoke(link);

    /// <summary>Addresses come from downloaded data: anything but a web page is refused.</summary>
    public void OpenPage(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https")
            PageOpened?.Invoke(uri.AbsoluteUri);
        else
            Log.Warning("Refused to open something that is no web page");
    }

    /// <summary>Ends the program after this frame, or when what <see cref="Quitting"/> asked to wait for is done.</summary>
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
        if (closing is not null && !HasQuit)
            HasQuit = closing.IsDone(now);
    }
}

/// <summary>A last chance to save. Nobody can hold the program open for longer than 5 seconds.</summary>
public sealed class Closing
{
    const double Longest = 5;

    readonly List<Task> waits = [];
    double? began;

    public void Wait(Task task) => waits.Add(task);

    internal bool IsDone(double now)
    {
        began ??= now;
        return waits.TrueForAll(static task => task.IsCompleted) || now - began > Longest;
    }
}
