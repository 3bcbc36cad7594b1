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
    public void ANewPlayerAgreesWalksQuitsAndFindsEverythingAsItWas()
    {
        using var player = new PlayerAtTheScreen(userFolder.FullName);
        player.StartGame();
        player.Click("agreement", Palette.Amber, ButtonLength, "1 agreement");
        player.Await("survivor", Palette.Rust, HealthLength);
        player.Look("2 clearing");
        player.Press("s", 1.5);
        player.Look("3 walked");
        Quit(player, "4 quit");
        var (name, place) = ReadSave();
        Assert.True(place.Length() > 3, $"The survivor stands at {place}");
        Assert.Equal(place, PlaceIn(SaveOfServer()));

        player.StartGame();
        player.Await("survivor", Palette.Rust, HealthLength);
        player.Look("5 back again");
        Quit(player, "6 quit again");
        Assert.Equal((name, place), ReadSave());
    }

    static void Quit(PlayerAtTheScreen player, string picture)
    {
        player.Press("Escape", 0.1);
        player.Click("question", Palette.Amber, ButtonLength, picture);
        Assert.Equal(0, player.WaitForEnd());
    }

    (string Name, Vector3 Place) ReadSave()
    {
        var save = new SaveDataCatalogue(Path.Combine(userFolder.FullName, "Emberhold")).LoadSavedPlayer().Save!;
        return (save.GetNode("player").GetString("name"), PlaceIn(save));
    }

    /// <summary>Reads the local server's copy of the save.</summary>
    DataNode SaveOfServer()
    {
        var server = Path.Combine(userFolder.FullName, "Emberhold", "server");
        var copy = Assert.Single(Directory.GetFiles(server, "save", SearchOption.AllDirectories));
        return JsonReader.ReadNode(Encoding.UTF8.GetString(SavePacker.Unpack(File.ReadAllBytes(copy))));
    }

    static Vector3 PlaceIn(DataNode save) => save.GetNode("player").GetNode("character").GetVector3("position");
}
