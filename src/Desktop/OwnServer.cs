using System.Net;
using System.Runtime.InteropServices;
using Emberhold.Framework.Content;
using Emberhold.Framework.Diagnostics;
using Emberhold.LocalServer;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Preferences;

namespace Emberhold.Desktop;

/// <summary>The game server on the player's own machine, inside the game or alone. Saves lie in the user's folder.</summary>
static class OwnServer
{
    /// <param name="address">None for this machine only, on ports that are free.</param>
    /// <param name="publicAddress">What clients on other machines call.</param>
    /// <exception cref="IOException">Another one runs on the same folder, or a port is taken.</exception>
    public static GameServer Start(IPEndPoint? address = null, string? publicAddress = null) =>
        new(
            new ServerOptions
            {
                DataFolder = Path.Combine(UserFolder.Path, "server"),
                References = () => ReferencesTree.Pack(ReferencesTree.Read(Path.Combine(Content.Folder, "references"))),
                Address = address?.Address ?? IPAddress.Loopback,
                HttpPort = address?.Port ?? 0,
                UdpPort = address?.Port ?? 0,
                PublicAddress = publicAddress,
            }
        );

    /// <summary>Serves until the process is told to end. Gives its exit code.</summary>
    public static int Run(IPEndPoint? address, string? publicAddress)
    {
        try
        {
            using var server = Start(address, publicAddress);
            using var end = new ManualResetEventSlim();
            using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
            using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
            Log.Info($"Clients start at {server.StartUrl}");
            end.Wait();
            return 0;

            void End(PosixSignalContext signal)
            {
                signal.Cancel = true;
                end.Set();
            }
        }
        catch (Exception trouble) when (trouble is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine(trouble.Message);
            return 1;
        }
    }
}
