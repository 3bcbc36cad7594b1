using System.Numerics;
using System.Text;
using Emberhold.Framework.Data;
using Emberhold.Game.Persistence.Slots;
using Emberhold.Platform.Drawing;
using Xunit;

namespace Emberhold.EndToEnd.Play;

public sealed class FirstEveningTests : IDisposable
{
    const int ButtonLength = 100;
    const int HealthLength = 110;

    readonly DirectoryInfo userFolder = Directory.CreateTempSubdirectory("emberhold");

    public void Dispose() => userFolder.Delete(recursive: true);

    /// <summary>
    /// Drives the built game and its local server with real input. Screenshots are kept in "artifacts".
    /// </summary>
    [Fact]
    public void NewPlayerWalksQuitsAndResumesAtSamePosition()
    {
        using var player = new ScreenDriver(userFolder.FullName);
        player.StartGame();
        player.Click("agreement", Palette.Amber, ButtonLength, "1 agreement");
        player.WaitForBar("survivor", Palette.Rust, HealthLength);
        player.Screenshot("2 clearing");
        player.Press("s", 1.5);
        player.Screenshot("3 walked");
        Quit(player, "4 quit");
        var (name, position) = ReadSave();
        Assert.True(position.Length() > 3, $"The survivor stands at {position}");
        Assert.Equal(position, ReadPosition(ReadServerSave()));

        player.StartGame();
        player.WaitForBar("survivor", Palette.Rust, HealthLength);
        player.Screenshot("5 back again");
        Quit(player, "6 quit again");
        Assert.Equal((name, position), ReadSave());
    }

    static void Quit(ScreenDriver player, string screenshot)
    {
        player.Press("Escape", 0.1);
        player.Click("question", Palette.Amber, ButtonLength, screenshot);
        Assert.Equal(0, player.WaitForExit());
    }

    (string Name, Vector3 Place) ReadSave()
    {
        var save = new SaveDataCatalogue(Path.Combine(userFolder.FullName, "Emberhold")).LoadSavedPlayer().Save!;
        return (save.GetNode("player").GetString("name"), ReadPosition(save));
    }

    /// <summary>Reads the local server's copy of the save.</summary>
    DataNode ReadServerSave()
    {
        var server = Path.Combine(userFolder.FullName, "Emberhold", "server");
        var copy = Assert.Single(Directory.GetFiles(server, "save", SearchOption.AllDirectories));
        return JsonReader.ReadNode(Encoding.UTF8.GetString(SavePacker.Unpack(File.ReadAllBytes(copy))));
    }

    static Vector3 ReadPosition(DataNode save) => save.GetNode("player").GetNode("character").GetVector3("position");
}
