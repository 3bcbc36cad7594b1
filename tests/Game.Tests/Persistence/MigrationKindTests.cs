/*
 * Runs single save migrations against small saves and compares the whole result, so an unwanted
 * side effect fails as surely as a missing change. The cases come from a JSON file and are looked
 * up by name. `Edit` builds both the input and the expected save from dotted paths, `Migrate`
 * creates the migration from its record and applies it in place, and `Leaves` flattens both saves
 * to text for the comparison.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Persistence.Migrations;
using Xunit;

namespace Emberhold.Game.Tests.Persistence;

/// <summary>
/// Each case has a migration record, a save and the expected changes; everything else must stay as it was. The save and
/// the changes map dotted paths to values, and null removes a key.
/// </summary>
public sealed class MigrationKindTests : IDisposable
{
    /// <summary>
    /// Static because `Names` supplies the theory's data before any test instance exists. The path
    /// starts at the test binaries, so the JSON file has to be copied to the output folder.
    /// </summary>
    static readonly DataNode Cases = JsonReader.ReadNode(
        File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "Persistence/MigrationCases.json"))
    );

    /// <summary>
    /// The game data that migrations can look up through `game.References`. A case that names an
    /// item, stack, map or avatar relies on its definition here.
    /// </summary>
    readonly TestGame game = new(
        """
        {
            "inventories": {"character": {"cells": {"0": {"type": "simple"}, "1": {"type": "simple"}}}, "backpack_small": {"cells": {"0": {"type": "simple"}}}},
            "inventory_stacks": {"wood": {"type": "limited", "max_amount": 10}, "relic": {"type": "limited", "max_amount": 1}},
            "inbox_items": {"groups": {"goods": {"max_amount": 12}}, "items": {"wood_pack": {"group": "goods", "stack": "wood"}}},
            "items": {
                "wood": {"type": "resource"},
                "pack": {"type": "equip", "equip_behaviour": {"type": "backpack", "inventory": "backpack_small"}}
            },
            "builder_furnitures": {"chest": {
                "type": "container", "foundament_checker": {"type": "empty"}, "open_tool_finder": {"type": "null"}
            }, "stand": {"type": "dummy", "foundament_checker": {"type": "empty"}, "open_tool_finder": {"type": "null"}}},
            "global_maps": {"0": {
                "seconds_per_energy": 1, "enter_map_reward": {}, "event_groups": {}, "code_locations": {}, "map_points": {"groups": {}},
                "locations": {"camp": {"levels": ["camp_0"]}}, "events": {"fair": {"type": "preset", "locations": ["camp"]}}
            }},
            "weapons": {"hooves": {
                "hit_states": {"type": "serial", "states_count": [0]},
                "critical_character_requirement": {}, "critical_target_requirement": {},
                "critical_modifier": 1, "default_modifier": 1
            }},
            "tools": {"none": {}},
            "avatars": {"deer": {
                "behaviour": {"type": "null"}, "stats": {"health": 40}, "default_weapon": "hooves", "default_tool": "none"
            }},
            "resources": {"experience": {"type": "experience", "modifier": 1, "levels": [{"experience": 0}, {"experience": 100}, {"experience": 300}]}},
            "researches": {"axes": {
                "start_requirement": {}, "requirement": {}, "level_requirement": {}, "clear_reward": {},
                "price": {"type": "static_resource", "resource": "research_points", "amount": 2}
            }}
        }
        """
    );

    public static TheoryData<string> Names => [.. Cases.Keys];

    public void Dispose() => game.Dispose();

    [Theory]
    [MemberData(nameof(Names))]
    public void ChangesOnlyWhatItShould(string name)
    {
        var test = Cases.GetNode(name);
        var save = Edit(new DataNode { ["player"] = new DataNode() }, test.GetNode("save"));
        // Built from a copy, because `Migrate` changes `save` in place and would otherwise change
        // the expectation along with it.
        var expected = Edit(save.Copy(), test.GetNode("changes"));

        Migrate(test.GetNode("record"), save);

        // Sorted, so the order of keys does not matter. List positions still do, because they are
        // part of each path.
        Assert.Equal(Leaves(expected).Order(), Leaves(save).Order());
    }

    [Fact]
    public void SpikesOverTheLimitBecomeJunk()
    {
        var furniture = new DataNode();
        // With 305 spikes and 5 expected junk heaps, the limit is 300.
        for (var i = 0; i < 305; i++)
            furniture[$"{i}"] = new DataNode { ["description_id"] = "furniture_spikes" };
        var save = Edit([], new DataNode { ["locations.home.builder.furnitures.items"] = furniture });

        Migrate(new DataNode { ["type"] = "remove_spikes" }, save);

        Assert.Equal(5, Leaves(save).Count(leaf => leaf.EndsWith("furniture_junk_heap", StringComparison.Ordinal)));
    }

    /// <summary>
    /// Builds the migration by the record's "type" through the factory, so a case also covers the
    /// type's registration and the reading of its fields.
    /// </summary>
    void Migrate(DataNode record, DataNode save) =>
        FactoryManager
            .Factory.Build<IMigration>(
                record.GetString("type"),
                record,
                new MigrationContext(game.References, game.TsNow)
            )
            .Migrate(save);

    /// <summary>
    /// Changes `save` itself and returns it. "player.coins" with 5 walks to "player", creating it
    /// if missing, and sets "coins" there; a path without a dot edits the top level.
    /// </summary>
    static DataNode Edit(DataNode save, DataNode edits)
    {
        // Copied because the edits come from the shared `Cases`; a migration that changed an
        // inserted node would otherwise alter the case itself.
        foreach (var (path, value) in edits.Copy())
        {
            var keys = path.Split('.');
            var parent = keys[..^1].Aggregate(save, (node, key) => (DataNode)(node[key] = node.GetOrCreateNode(key)));
            if (value is null)
                parent.Remove(keys[^1]);
            else
                parent[keys[^1]] = value;
        }
        return save;
    }

    /// <summary>
    /// {"a": {"b": 1}} gives ".a.b = 1", ".a" and an empty path. Containers add their own path, so
    /// an empty node left behind differs from a removed one.
    /// </summary>
    static IEnumerable<string> Leaves(object? value, string path = "") =>
        value switch
        {
            DataNode node => node.SelectMany(entry => Leaves(entry.Value, $"{path}.{entry.Key}")).Append(path),
            List<object?> list => list.SelectMany((item, i) => Leaves(item, $"{path}[{i}]")).Append(path),
            _ => [$"{path} = {RawValue.ToText(value)}"],
        };
}
