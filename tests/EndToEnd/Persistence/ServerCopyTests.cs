using Emberhold.EndToEnd.Net;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Persistence;
using Emberhold.Game.Telemetry;
using Xunit;

namespace Emberhold.EndToEnd.Persistence;

public sealed class ServerCopyTests : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("emberhold");

    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public void LostLocalSavesAreRestoredFromServer()
    {
        using var server = new ServerProcess(folder.FullName);
        var device = Path.Combine(folder.FullName, "device");
        using (var player = new TestClient(server.StartUrl, device))
        {
            player.Connect();
            var saves = Saves(player, Path.Combine(folder.FullName, "saves"));
            var empty = new Diary("");
            saves.SetSaveManagers(new Diary(player.Login.UidSocket), empty, empty);
            CryptoManager.MarkDirtyAndBumpVersion();
            CryptoManager.ScheduleSendSaveToServer();
            player.Until(
                () =>
                {
                    saves.OnUpdate();
                    return saves.LastConfirmedSaveMarker > 0;
                },
                "the server to have the save"
            );
        }

        using var later = new TestClient(server.StartUrl, device);
        later.Connect();
        var loader = new PlayerLoader(
            Saves(later, Path.Combine(folder.FullName, "other saves")),
            later.Login,
            References.LoadLocally(),
            new AnalyticsManager(),
            later
        );
        var save = loader.Reload(later.Loaded!, new TsNow(1000, 100))!;
        Assert.Equal(Diary.Text, save.GetNode("player").GetString("diary"));
    }

    static CryptoManager Saves(TestClient player, string folder) =>
        new(folder, player.Requests, new GameBuild([]), player, TimeProvider.System);

    sealed class Diary(string uid) : IPlayerSaveManager
    {
        public static readonly string Text = string.Join(
            ' ',
            Enumerable.Range(0, 100_000).Select(day => $"Day {day} ❄")
        );

        public string Uid => uid;

        public bool IsSerializable => true;

        public void Serialize(ISerializeWriter writer)
        {
            writer.WriteDictionaryStart();
            writer.WriteKeyValue("diary", Text);
            writer.WriteKeyValue("save_marker", writer.Context.SaveMarker);
            writer.WriteDictionaryEnd();
        }
    }
}
