using Emberhold.Framework.Data;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Tests.Model.WorldMap;

/// <summary>A straight road: home at 0, a wood at 100, and event points at 20, 40 and 120. Running costs 1 energy per 20.</summary>
public abstract class MapFixture : IDisposable
{
    const string StaticData = """
        {
            "resources": {"energy": {"type": "recovery_resource", "time_recovery": 1000, "max_amount": 10} },
            "locations": {"home": {}, "wood": {}, "camp": {}, "cellar": {} },
            "inventories": {"bag": {"cells": {"0": {"type": "simple"}, "1": {"type": "simple"} } } },
            "global_maps_view": {"0": {"events": {}, "locations": {"camp": {"event": "fair"} } } },
            "global_maps": {"0": {
                "min_speed": 1, "max_speed": 4, "seconds_per_energy": 5, "random": "loot", "enter_map_reward": {},
                "map_points": {
                    "points": [[0, 0], [100, 0], [20, 0], [40, 0], [120, 0]],
                    "groups": {"near": [2], "all": [0, 2, 3, 4]}
                },
                "locations": {
                    "home": {"levels": ["home"]},
                    "wood": {"levels": ["wood"], "point_id": 1},
                    "camp": {"type": "event", "levels": ["camp", "cellar"]},
                    "tent": {"type": "event", "levels": ["camp"]}
                },
                "event_groups": {"both": ["fair", "tent"]},
                "events": {
                    "fair": {"type": "regular_time", "event_time": 30, "locations": ["camp"], "points_group": "near",
                        "complete_player_reward": {"type": "note", "text": "over"} },
                    "tent": {"type": "random", "probability": 1, "time_range": [50, 60], "locations": ["tent"], "points_group": "all"}
                },
                "code_locations": {"vault": {"code_length": 4, "period": 600, "global_map_location": "wood", "levels": [0],
                    "enter_reward": {"type": "note", "text": "open"} } }
            } }
        }
        """;

    readonly World world = new();

    protected MapFixture()
    {
        Game.Player.Add(
            "resources",
            new ResourceCollection(
                Game.References.ResourceDescriptions,
                JsonReader.ReadNode("""{"energy": {"amount": 10} }""")
            )
        );
        Map = Game.Player.Add(
            "global_map",
            new GlobalMapMovement(Game.Player, new DataNode { ["inside_location"] = false })
        );
    }

    protected TestGame Game { get; } = new(StaticData);

    protected GlobalMapMovement Map { get; private set; }

    public void Dispose()
    {
        Game.Dispose();
        world.Dispose();
        GC.SuppressFinalize(this);
    }

    protected GlobalMapLocationDescription Place(string id) => Map.GlobalMapDescription.Locations[id];

    protected void Pass(double seconds)
    {
        SkipClock(seconds);
        Map.Update();
    }

    /// <summary>Saves, lets time pass with the game closed, and loads.</summary>
    protected void Restart(double seconds = 0, Func<string, string>? edit = null)
    {
        var text = Map.ToSavedText();
        SkipClock(seconds);
        Map = Game.Player.Exchange(
            "global_map",
            new GlobalMapMovement(Game.Player, JsonReader.ReadNode(edit?.Invoke(text) ?? text))
        );
        Map.Update();
    }

    void SkipClock(double seconds) => Game.Clock.Update(seconds);
}
