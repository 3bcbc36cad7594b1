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

    /// <summary>
    /// Returns a port below those that the system gives to outgoing connections: one of these could take it before the server listens.
    /// </summary>
    public static int FreePort()
    {
        while (true)
        {
            using var probe = new TcpListener(IPAddress.Loopback, Random.Shared.Next(10000, 32768));
            try
            {
                probe.Start();
                return ((IPEndPoint)probe.LocalEndpoint).Port;
            }
            catch (SocketException exception) when (exception.SocketErrorCode == SocketError.AddressAlreadyInUse) { }
        }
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
