using Emberhold.Framework.Data;
using Emberhold.Game.Model;

namespace Emberhold.Game.Tests.Model.Players;

static class TestPlayer
{
    /// <summary>Creates a new player, or loads one from a save.</summary>
    public static Player LoadPlayer(this TestGame game, string? save = null)
    {
        var node = save is null ? game.References.NewPlayerNode.GetNode("player").Copy() : JsonReader.ReadNode(save);
        var player = new Player("0", game.Context, node);
        player.Init();
        return player;
    }
}
