using System.Net;
using System.Runtime.InteropServices;
using Emberhold.Framework.Content;
using Emberhold.Framework.Diagnostics;
using Emberhold.LocalServer;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Preferences;

namespace Emberhold.Desktop;

/// <summary>Hosts the local game server, in-process or standalone. Its data is stored in the user folder.</summary>
static class LocalServerHost
{
    static ServerOptions Defaults { get; } =
        new()
        {
            DataFolder = Path.Combine(UserFolder.Path, "server"),
            References = () => ReferencesTree.Pack(ReferencesTree.Read(Path.Combine(Content.Folder, "references"))),
        };

    /// <summary>Starts the server of a single player, on loopback and free ports.</summary>
    /// <exception cref="IOException">Another server uses the folder, or it is not writable.</exception>
    public static GameServer Start() =>
        new(Defaults with { IsEmbedded = true, LocalSaves = Directory.GetFiles(UserFolder.Path, "*.sdat") });

    /// <summary>Runs until SIGINT or SIGTERM and returns the exit code.</summary>
    /// <param name="address">Null for loopback on free ports.</param>
    /// <param name="publicAddress">URL used by remote clients.</param>
    public static int Run(IPEndPoint? address, string? publicAddress)
    {
        try
        {
            using var server = new GameServer(
                Defaults with
                {
                    Address = address?.Address ?? IPAddress.Loopback,
                    HttpPort = address?.Port ?? 0,
                    UdpPort = address?.Port ?? 0,
                    PublicAddress = publicAddress,
                }
            );
            using var shutdown = new ManualResetEventSlim();
            using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, OnSignal);
            using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, OnSignal);
            Log.Info($"Clients start at {server.StartUrl}");
            shutdown.Wait();
            return 0;

            void OnSignal(PosixSignalContext signal)
            {
                signal.Cancel = true;
                shutdown.Set();
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine(exception.Message);
            return 1;
        }
    }
}
