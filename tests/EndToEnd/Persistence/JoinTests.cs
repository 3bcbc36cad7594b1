using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using Emberhold.EndToEnd.Net;
using Emberhold.Framework.Compression;
using Emberhold.Framework.Files;
using Emberhold.Framework.Values;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Persistence;
using Emberhold.Game.Persistence.Slots;
using Emberhold.Platform.Preferences;
using Xunit;

namespace Emberhold.EndToEnd.Persistence;

public sealed class JoinTests : IDisposable
{
    const string Uid = "0123456789abcdef0123456789abcdef";
    const string Orders = """{"local.1":"amber_pouch"}""";

    // The game writes these wherever it plays.
    static readonly string[] SharedFiles = ["emberhold.log", "in_use", "preferences.json", "startup.profile"];

    readonly DataFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>The server claims the player's own account, with a newer save in which the open order is delivered.</summary>
    [Fact]
    public async Task LyingServerGetsNoLoginAndLeavesSinglePlayerDataAlone()
    {
        var credential = new StringValue("the secret of this account");
        AuthDataFileStorage.In(folder.Path).SaveSocketAuth(Uid, credential);
        var token = SessionCredential.ToToken(credential);
        new SaveDataCatalogue(folder.Path).SaveToDataFile(Pack($"\"socket_auth\": \"{token}\", \"save_marker\": 5"));
        Directory.CreateDirectory(Path.Combine(folder.Path, "server"));
        await File.WriteAllTextAsync(Path.Combine(folder.Path, "server", "clock"), "");
        var preferences = ReadPreferences();
        preferences.SetInt("license", 1);
        preferences.SetText($"store.orders.{Uid}", Orders);
        preferences.Save();
        await preferences.Saved;
        var before = HashFiles();

        var save = Encoding.ASCII.GetString(Pack("\"last_save_ts\": 1e12, \"save_marker\": 999999"));
        var order = Map("transactions", Map("amber_pouch", Map("local.1", new LongValue(5))));
        using var server = new LyingServer(Uid, Map("data", new StringValue(save)).Merge(order));
        var start = BuiltGame.StartInfo(folder.Home, "--join", server.StartUrl);
        start.Environment["SDL_VIDEO_DRIVER"] = "offscreen";
        // A game that joins another server starts none of its own, so one may run on the same data.
        using (UnreadableFile.OpenLocked(Path.Combine(folder.Path, "server", "clock")))
        using (var game = Process.Start(start)!)
        {
            var joined = UserFolder.OfServer(new Uri(server.StartUrl)).Replace(UserFolder.Path, folder.Path);
            SpinWait.SpinUntil(
                () => game.HasExited || SaveDataCatalogue.HasPersistedSave(joined),
                TimeSpan.FromMinutes(5)
            );
            game.Kill();
            await game.WaitForExitAsync();
            Assert.True(SaveDataCatalogue.HasPersistedSave(joined), $"The game did not save\n{folder.LogEnd}");
        }
        Assert.DoesNotContain(server.Calls, call => call.Contains(Uri.EscapeDataString(token)));
        Assert.Equal(before, HashFiles());
        Assert.Equal(Orders, ReadPreferences().GetText($"store.orders.{Uid}"));
    }

    static DictionaryValue Map(string key, IValue value) => new(new() { [key] = value });

    static byte[] Pack(string player)
    {
        byte[] packed = [];
        var json = $$$"""{"player": {"socket_uid": "{{{Uid}}}", {{{player}}}}}""";
        var length = new SavePacker().Pack(Encoding.UTF8.GetBytes(json), ref packed);
        return packed[..length];
    }

    PreferenceStore ReadPreferences() => new(Path.Combine(folder.Path, "preferences.json"));

    SortedDictionary<string, string> HashFiles() =>
        new(
            Directory
                .GetFiles(folder.Path, "*", SearchOption.AllDirectories)
                .Select(file => Path.GetRelativePath(folder.Path, file))
                .Where(file => !SharedFiles.Contains(file) && !file.StartsWith("joined/", StringComparison.Ordinal))
                .ToDictionary(
                    file => file,
                    file => Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(Path.Combine(folder.Path, file))))
                )
        );
}
