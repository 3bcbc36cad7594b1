using Emberhold.Framework.Data;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Tests.Model.Construction;

/// <summary>An empty base of 6 by 6 cells, a few structure kinds, and a player who pays in coins.</summary>
public abstract class BaseFixture : IDisposable
{
    const string StaticData = """
        {
            "resources": {"coins": {"type": "static_resource", "default": 1000}, "lit_until": {"type": "static_resource"} },
            "prices": {"skip": {"type": "static_resource_amount", "resource": "coins",
                "amount": {"type": "workbench_skip_price", "seconds_argument": "seconds", "period": 10} } },
            "inventory_stacks": {
                "wood": {"type": "limited", "max_amount": 20},
                "plank": {"type": "limited", "max_amount": 10},
                "fat": {"type": "limited", "max_amount": 20},
                "axe": {"type": "durability", "max_durability": 50}
            },
            "inventories": {"cell": {"cells": {"0": {"type": "simple"} } },
                "box": {"cells": {"0": {"type": "simple"}, "1": {"type": "simple"} } } },
            "builder_grades": {
                "boards": {"health": 10, "build_price": {COINS: 1}},
                "slabs": {"health": 20, "build_price": {COINS: 2}},
                "wattle": {"health": 10, "foundation_level_requirement": 1, "build_price": {COINS: 1}},
                "logs": {"health": 30, "foundation_level_requirement": 2, "build_price": {COINS: 5},
                    "broke_reward": {"type": "remove_building"} }
            },
            "builder_foundaments": {"floor": {"grades": ["boards", "slabs"]} },
            "builder_walls": {"wall": {"grades": ["wattle", "logs"]} },
            "builder_furnitures": {
                "stool": {"type": "decoration", SMALL, "health": 5, "max_amount": 1, "count_tag": "seat"},
                "bench": {"type": "decoration", "size_x": 2, "size_z": 1, "max_amount": 2, "count_tag": "seat",
                    "foundament_checker": {"type": "any"} },
                "table": {"type": "decoration", "size_x": 2, "size_z": 2, "max_amount": 9, "build_price": {COINS: 3},
                    "foundament_checker": {"type": "min", "minimum_level_requirement": 1} },
                "crate": {"type": "gradable_container", SMALL, "max_amount": 9, "inventory": "box",
                    "paint_prices": {"red": {COINS: 4}},
                    "next_grade": {"type": "gradable_container", "next_furniture_description_id": "trunk",
                        "price": {COINS: 7}, "reward": {"type": "add_inventory", "inventory": "cell"} } },
                "trunk": {"type": "container", "size_x": 2, "size_z": 1, "inventory": "box",
                    "foundament_checker": {"type": "any"} },
                "saw": {"type": "workbench", SMALL, "max_amount": 9, "workbench": "saw"},
                "idle_saw": {"type": "workbench", SMALL, "workbench": "idle_saw"},
                "stove": {"type": "workbench", SMALL, "workbench": "stove"},
                "ward": {"type": "shredder", SMALL, "workbench": "stove", "reward": {"type": "player_entity",
                    "reward": {"type": "set_resource_amount", "resource": "lit_until",
                        "amount": {"type": "argument", "argument": "ts"} } } },
                "idol": {"type": "decoration", SMALL,
                    "build_price": {"type": "static_resource", "resource": "removed", "amount": 1} },
                "stand": {"type": "dummy", SMALL, "inventory": "box"},
                "site": {"type": "collection", SMALL, "collection": "site"}
            },
            "builder_collections": {"site": {"collections": {"wood": 5, "axe": 1}, "reward": {"type": "note", "text": "built"} } },
            "workbench_recipes": {
                "plank": {"type": "regular", "price": [["wood", 2]], "reward_stack": ["plank", 1]}
            },
            "workbench_reduce_timers": {"ad": {"type": "fixed_seconds", "seconds": 70} },
            "workbenches": {
                "saw": {"type": "regular", "recipes": {"plank": 60}, "skip_price": "skip", "reduce_timer": "ad", CELLS, "recipes_time_modifier": {"type": "single", "amount": 1} },
                "idle_saw": {"type": "regular", "recipes": {"plank": 60}, CELLS, "recipes_time_modifier": {"type": "single", "amount": 0} },
                "stove": {"type": "fuel", "recipes": {"plank": 50}, "fuel_inventory": "cell", "fuel": {"fat": 60}, CELLS, "recipes_time_modifier": {"type": "single", "amount": 1} }
            },
            "locations": {
                "home": {GRID, "builder_grid_type": "home"},
                "woods": {GRID},
                "camp": {GRID, "builder_grid_type": "home", "buildings": {
                    "foundaments": [{"id": "floor", "grade": 1, "position": [0, 0]}],
                    "walls": [{"id": "wall", "position": [1, 0], "broken": true}],
                    "furnitures": [
                        {"type": "gradable_container", "id": "crate", "position": [0, 0], "rotation": 2, "color_id": "red",
                            "stacks": [{"stack_id": "wood", "stack": {"amount": {"type": "single", "amount": 3} } },
                                {"stack_id": "axe", "probability": -1, "stack": {} }]},
                        {"type": "workbench", "id": "stove", "position": [1, 0],
                            "input_stack": {"stack_id": "wood", "stack": {"amount": 4} },
                            "fuel_stack": {"stack_id": "fat", "stack": {"amount": 1} } },
                        {"type": "collection", "id": "site", "position": [2, 0], "collection": {"wood": 9, "fat": 1} },
                        {"type": "dummy", "id": "stand", "position": [3, 0], "pose": 2, "gender": 1,
                            "inventories": {"0": {"inventory": {"cells": {"hand": {"stack_id": "axe"} } } } } }
                    ]
                } }
            }
        }
        """;

    protected BaseFixture()
    {
        var data = StaticData
            .Replace("COINS", """ "type": "static_resource", "resource": "coins", "amount" """)
            .Replace("SMALL", """ "size_x": 1, "size_z": 1, "foundament_checker": {"type": "any"} """)
            .Replace("GRID", """ "chunk_scale": 12, "chunk_grid_size": 6, "chunks_count_x": 1, "chunks_count_z": 1 """)
            .Replace("CELLS", """ "input_inventory": "box", "output_inventory": "cell" """);
        Game = new TestGame(data);
        Player.Add("resources", new ResourceCollection(Game.References.ResourceDescriptions, []));
        Home = Load("{}");
    }

    protected TestGame Game { get; }

    protected TestEntity Player => Game.Player;

    protected IResource Coins => Player.Resource("coins");

    protected LocationModel Home { get; set; }

    protected BuilderModel Builder => Home.Builder;

    protected GradeableBuildingDescription Floor => Game.References.BuilderFoundaments["floor"];

    protected GradeableBuildingDescription Wall => Game.References.BuilderWalls["wall"];

    public void Dispose() => Game.Dispose();

    protected FurnitureBuildingDescription Kind(string id) => Game.References.BuilderFurnitures[id];

    protected IFurnitureBuilding Build(string id, int x = 0, int y = 0) =>
        Builder.BuildFurniture(Player, Home, x, y, 0, Kind(id), sendEvent: false);

    protected LocationModel Load(string builder, string id = "home")
    {
        var location = new LocationModel(id, Game.Context, JsonReader.ReadNode($$"""{"builder": {{builder}} }"""));
        location.Attach();
        return location;
    }

    protected void Reload() => Home = Load(Builder.ToSavedText());
}
