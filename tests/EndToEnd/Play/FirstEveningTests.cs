using System.Numerics;
using System.Text;
using Emberhold.Framework.Compression;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Persistence.Slots;
using Emberhold.Platform.Drawing;
using Xunit;

namespace Emberhold.EndToEnd.Play;

public sealed class FirstEveningTests : IDisposable
{
    const int ButtonLength = 100;
    const int WideButtonLength = 300;
    const int HealthLength = 110;

    static readonly Color HealthColor = Color.FromHex("#C4543A");

    readonly DataFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>
    /// Drives the built game and its local server with real input. Screenshots are kept in "artifacts".
    /// </summary>
    [Fact]
    public void NewPlayerWalksQuitsAndReturnsToTheSameHome()
    {
        using var player = new ScreenDriver(folder);
        player.StartGame();
        player.Click("agreement", Palette.Amber, ButtonLength, "1 agreement");
        player.Click("choice of looks", Palette.Amber, WideButtonLength, "1 looks");
        player.WaitForBar("survivor", HealthColor, HealthLength);
        player.Screenshot("2 clearing");
        player.Press("s", 1.5);
        player.Screenshot("3 walked");
        Quit(player, "4 quit");
        var walked = ReadSave();
        Assert.Equal(ReadPosition(walked), ReadPosition(ReadServerSave()));

        player.StartGame();
        player.WaitForBar("survivor", HealthColor, HealthLength);
        player.Screenshot("5 back again");
        Quit(player, "6 quit again");
        var returned = ReadSave();
        Assert.Equal(walked.GetNode("player").GetString("name"), returned.GetNode("player").GetString("name"));
        // The survivor starts by the fire each time, so this is the length of the walk, which depends on the frame rate.
        Assert.NotInRange(Vector3.Distance(ReadPosition(walked), ReadPosition(returned)), 0, 0.3);
    }

    static void Quit(ScreenDriver player, string screenshot)
    {
        player.Press("Escape", 0.1);
        player.Click("question", Palette.Rust, ButtonLength, screenshot);
        Assert.Equal(0, player.WaitForExit());
    }

    DataNode ReadSave() => new SaveDataCatalogue(folder.Path).LoadSavedPlayer().Saves[0].Save;

    /// <summary>Reads the local server's copy of the save.</summary>
    DataNode ReadServerSave()
    {
        var server = Path.Combine(folder.Path, "server");
        var copy = Assert.Single(Directory.GetFiles(server, "save", SearchOption.AllDirectories));
        // The first line is the checksum.
        var packed = Encoding.ASCII.GetBytes(File.ReadLines(copy).Last());
        return JsonReader.ReadNode(Encoding.UTF8.GetString(SavePacker.Unpack(packed)));
    }

    static Vector3 ReadPosition(DataNode save) => save.GetNode("player").GetNode("character").GetVector3("position");
}
