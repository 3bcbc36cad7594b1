using Emberhold.Client.App;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Sets up static data and a new player, without a server, for stages that need them.</summary>
public static class StageGame
{
    public static GameManager Begin(World world)
    {
        FactoryManager.Init(typeof(GameManager).Assembly);
        var game = GameManager.Create(world, new GameBuild([]));
        var references = game.Context.References = References.LoadLocally();
        game.Context.TsNow = new TsNow(0, int.MaxValue);
        var context = game.Context.EntityContext = new EntityContext(references, game.ModelView, game.TsNow);
        game.PlayersManager.Init(context, references.NewPlayerNode.Copy().GetNode("player"), "");
        return game;
    }
}
