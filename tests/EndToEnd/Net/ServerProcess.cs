using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Emberhold.EndToEnd.Net;

/// <summary>Runs the game server as a separate process, so that tests can kill it.</summary>
public sealed class ServerProcess : IDisposable
{
    readonly string folder;
    readonly int port = FreePort();
    Process process;

    /// <param name="folder">Replaces the user's data folder.</param>
    public ServerProcess(string folder)
    {
        this.folder = folder;
        process = Launch();
    }

    public string StartUrl => $"http://127.0.0.1:{port}/config";

    /// <summary>Sends SIGKILL: no flush and no disconnect.</summary>
    public void Kill()
    {
        process.Kill();
        process.WaitForExit();
    }

    public void Start() => process = Launch();

    public void Dispose()
    {
        if (!process.HasExited)
            Kill();
        process.Dispose();
    }

    public static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    Process Launch()
    {
        var start = BuiltGame.StartInfo(folder, "--server", $"127.0.0.1:{port}");
        start.RedirectStandardError = true;
        using var isReady = new ManualResetEventSlim();
        var process = new Process { StartInfo = start };
        process.ErrorDataReceived += (_, line) =>
        {
            if (line.Data?.Contains(StartUrl) == true)
                isReady.Set();
        };
        process.Start();
        process.BeginErrorReadLine();
        if (isReady.Wait(TimeSpan.FromMinutes(2)))
            return process;
        process.Kill();
        throw new TimeoutException("The server did not start");
    }
}
