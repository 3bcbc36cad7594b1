using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Game.Tests.Model.WorldMap;

/// <summary>A player and all locations, without scenes.</summary>
/// <param name="data">Records to add to the shipped data.</param>
public abstract class WorldFixture(string data = "{}") : IDisposable
{
    const string NewPlayer = """{"init_empty_character": true, "global_map": {}}""";

    readonly PlayersManager players = new();

    protected TestGame Game { get; } = new(GameContent.With(data));

    protected LocationsManager Locations { get; } = new();

    protected Player Player => players.Self!;

    public void Dispose() => Game.Dispose();

    /// <param name="locations">Saved locations.</param>
    protected void Load(string locations = "{}", string player = NewPlayer)
    {
        players.Init(Game.Context, JsonReader.ReadNode(player), "");
        Locations.Init(Player, JsonReader.ReadNode(locations));
        Game.GlobalMap = Locations.GlobalMap;
    }

    /// <summary>Puts up furniture at home, without a price.</summary>
    protected IFurnitureBuilding AddFurniture(string id, int x = 2)
    {
        var (home, kind) = (Locations.GetLocation("home", 0), Game.References.BuilderFurnitures[id]);
        return home.Builder.BuildFurniture(Player, home, x, 2, 0, kind, sendEvent: false, isFree: true);
    }

    /// <summary>Travels to a map location by way of the map.</summary>
    protected LocationModel Enter(string place, int level = 0)
    {
        Locations.SetAsCurrent(null);
        Locations.SetLocation(Player.GlobalMapMovement.GlobalMapDescription.Locations[place], level, "");
        Locations.SetAsCurrent(Locations.GetPlayerLocation());
        return Locations.Current!;
    }

    /// <summary>Leaves a dead player with an item there.</summary>
    protected void LoseBag(LocationModel location, string item, int amount = 1) =>
        location.Characters.CreateDeadAvatar("player", Vector3.Zero, Player)!.Inventories.Give(item, amount);
}
