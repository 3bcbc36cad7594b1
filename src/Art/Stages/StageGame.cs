using Emberhold.Client.App;
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Sets up static data and a new player, without a server, for stages that need them.</summary>
public static class StageGame
{
    /// <summary>Parsed once for all stages of the process.</summary>
    static readonly Lazy<DataNode> Shipped = new(() => ReferencesTree.Read(Path.Combine(Content.Folder, "references")));

    /// <param name="data">JSON of records by family and id, whose fields replace those of the game's content.</param>
    public static GameManager Begin(World world, string? data = null)
    {
        FactoryManager.Init(typeof(GameManager).Assembly);
        var game = GameManager.Create(world, new GameBuild([]));
        var references = game.Context.References = LoadReferences(data ?? "{}");
        game.Context.TsNow = new TsNow(0, int.MaxValue);
        var context = game.Context.EntityContext = new EntityContext(references, game.ModelView, game.TsNow);
        game.PlayersManager.Init(context, references.NewPlayerNode.Copy().GetNode("player"), "");
        return game;
    }

    static References LoadReferences(string data)
    {
        var document = Overlay(Shipped.Value, JsonReader.ReadNode(data), depth: 2);
        var references = new References();
        references.Build(document);
        return references;

        static DataNode Overlay(DataNode source, DataNode changes, int depth)
        {
            var target = new DataNode(source.Count);
            foreach (var (key, value) in source)
                target[key] = value;
            foreach (var (key, value) in changes)
                target[key] =
                    depth > 0 && source.TryGetValue(key, out var old)
                        ? Overlay((DataNode)old!, (DataNode)value!, depth - 1)
                        : value;
            return target;
        }
    }
}
