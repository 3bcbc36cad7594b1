using Emberhold.Framework.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actors;

/// <summary>Test game with hunter and wolf avatars, a few items and a player character.</summary>
public abstract class CharacterFixture : IDisposable
{
    const string Families = """
        {
            "resources": {
                "experience": {"type": "experience", "modifier": 1, "levels": [{"experience": 10}, {"experience": 20}]},
                "player_first_loot": {"type": "static_resource", "default": 1}
            },
            "stats": {
                "health": {"type": "limited_resource", "max_amount": 100, "default": 100},
                "min_health": {"type": "static_resource"},
                "hunger": {"type": "consumable_resource", "period": 10, "step": 1, "maximum": 100},
                "thirst": {"type": "consumable_resource", "period": 5, "step": 1, "maximum": 100},
                "defecate": {"type": "consumable_resource", "period": 20, "step": 1, "maximum": 100},
                "breath": {"type": "recovery_resource", "time_recovery": 2, "max_amount": 10},
                "cold": {"type": "limited_resource", "max_amount": 100},
                "warm_modifier": {"type": "static_resource"},
                "armor": {"type": "static_resource"},
                "move_speed_modifier": {"type": "static_resource", "default": 1},
                "maximum_move_blend": {"type": "static_resource", "default": 1},
                "stealth_speed_modifier": {"type": "static_resource"},
                "root_effect_count": {"type": "static_resource"},
                "attack_speed_modifier": {"type": "static_resource", "default": 1},
                "attitude": {"type": "static_resource"},
                "can_use": {"type": "static_resource"},
                "gender": {"type": "static_resource"}
            },
            "states": {
                "default": {"type": "simple", "activate_on_create": true},
                "busy": {"type": "simple"},
                "stun": {"type": "simple"},
                "block_hits": {"type": "simple"},
                "warming": {"type": "simple", "serialized": false},
                "in_swamp": {"type": "simple", "serialized": false},
                "cancel_action": {"type": "trigger", "serialized": false},
                "cold": {"type": "cold", "move_speed_modifier": 0.8, "attack_speed_modifier": 0.5},
                "freezing": {"type": "cold", "move_speed_modifier": 0.5, "attack_speed_modifier": 0.25},
                "heavyload": {"type": "speed_modifier", "speed_modifier": 0.6},
                "player_stealth": {"type": "speed_modifier", "speed_modifier": 0.4}
            },
            "effects": {
                "bleeding": {"type": "tick", "time": 2, "ticks": 3, "ticks_inc": 1,
                    "start_reward": {"type": "stat", "resource": "armor", "amount": 1},
                    "tick_reward": {"type": "stat", "resource": "health", "amount": -5},
                    "stop_reward": {"type": "stat", "resource": "armor", "amount": 10}},
                "wound": {"type": "tick", "time": 2, "ticks": 9, "ticks_inc": 1,
                    "tick_reward": {"type": "damage", "amount": 15}},
                "stun": {"type": "stun", "time": 4, "stacking": "ignore"}
            },
            "inventories": {
                "bag": {"cells": {"0": {"type": "simple"}, "1": {"type": "simple"}, "2": {"type": "simple"}}},
                "pack": {"cells": {"0": {"type": "simple"}, "1": {"type": "simple"}}},
                "body": {"cells": {
                    "hand": {"type": "equip", "tag": "weapon"},
                    "chest": {"type": "equip", "tag": "chest"},
                    "back": {"type": "equip", "tag": "backpack"},
                    "quick": {"type": "tag", "tag": "quick"}
                }},
                "loot_16": {"cells": {"0": {"type": "simple"}, "1": {"type": "simple"}, "2": {"type": "simple"}}},
                "loot_24": {"cells": {"0": {"type": "simple"}, "1": {"type": "simple"}, "2": {"type": "simple"}}}
            },
            "inventory_stacks": {
                "arrow": {"type": "limited", "max_amount": 10, "tags": ["quick"]},
                "meat": {"type": "limited", "max_amount": 5},
                "letter": {"type": "single"},
                "spear": {"type": "weapon", "max_durability": 20, "tags": ["weapon"]},
                "torch": {"type": "use_durability", "max_durability": 20, "dot": 3, "tags": ["weapon", "quick"]},
                "shirt": {"type": "durability", "max_durability": 20, "tags": ["chest"]},
                "pack": {"type": "single", "tags": ["backpack"]}
            },
            "items": {
                "spear": {"type": "weapon", "weapon": "spear", "equip_behaviour": {"type": "weapon"}},
                "torch": {"type": "weapon", "weapon": "torch", "equip_behaviour": {"type": "weapon"}},
                "shirt": {"type": "equip", "equip_behaviour": {"type": "durability",
                    "stats": {"armor": 2}, "stats_modifiers": {"move_speed_modifier": 0.7}}},
                "pack": {"type": "equip", "equip_behaviour": {"type": "backpack", "inventory": "pack"}}
            },
            "weapons": {
                "fists": WEAPON, "fangs": WEAPON, "spear": WEAPON, "torch": WEAPON
            },
            "tools": {"hands": {"speed_modifier": 1}},
            "location_objects": {"default": {}, "beast": {}},
            "avatars": {
                "hunter": {
                    "behaviour": {"type": "null"}, "default_weapon": "fists", "default_tool": "hands", "move_speed": 4,
                    "stats": {"cold": 0}, "stat_criticals": {"cold": 50}, "inventory": "bag", "equip": "body",
                    "death_reward": {"type": "note", "text": "mourned"}
                },
                "wolf": {
                    "behaviour": {"type": "null"}, "default_weapon": "fangs", "default_tool": "hands", "move_speed": 5,
                    "stats": {"health": 40, "cold": 0}, "stat_criticals": {"cold": 90},
                    "inventory": "bag", "equip": "body", "location_object_id": "beast",
                    "disable_drop_equip": ["pack"],
                    "inventory_items": [["meat", [2, 2]]], "equip_items": [["spear", [7, 7]]],
                    "death_reward": {"type": "note", "text": "paid"}
                }
            },
            "avatar_extensions": {
                "old_wolf": {"base_id": "wolf", "move_speed": 0, "stats": {"health": 25}},
                "ghost": {"base_id": "forgotten"}
            },
            "avatars_view": {"hunter": {"name": "Hunter"}, "wolf": {"name": "Wolf"}}
        }
        """;

    const string Weapon = """
        {
            "hit_states": {"type": "serial", "states_count": [0]}, "critical_modifier": 1, "default_modifier": 1,
            "critical_character_requirement": {}, "critical_target_requirement": {}
        }
        """;

    /// <param name="extraData">Additional static-data records.</param>
    protected CharacterFixture(string extraData = "{}")
    {
        var families = JsonReader.ReadNode(Families.Replace("WEAPON", Weapon));
        foreach (var (key, records) in JsonReader.ReadNode(extraData))
        {
            var family = families.GetOrCreateNode(key);
            families[key] = family;
            foreach (var (id, record) in (DataNode)records!)
                family.Add(id, record);
        }
        var text = new JsonWriter(new CustomStringBuilder(64));
        text.WriteDict(families);
        Game = new TestGame(text.GetString());
        Game.TakeReports();
        Game.Player.Add("resources", new ResourceCollection(Game.References.ResourceDescriptions, []));
        Hero = Game.Player.Add("character", Create("hunter"));
        Location = new TestEntity("forest", Game.Context);
        Game.Location = Location;
        Others = Location.Add("characters", new Characters(Location, Game.Context, []));
    }

    protected TestGame Game { get; }

    protected TestEntity Location { get; }

    /// <summary>The location's NPCs.</summary>
    protected Characters Others { get; }

    /// <summary>The player's character.</summary>
    protected CharacterModel Hero { get; }

    public void Dispose() => Game.Dispose();

    /// <summary>Creates a character outside any collection.</summary>
    protected CharacterModel Create(string avatar, string uid = "-1")
    {
        Assert.True(Game.References.TryGetAvatarDescription(avatar, out var description));
        var character = new CharacterModel(uid, description, Game.Context, []);
        character.Init(avatar, Game.Clock.Now, false, 0, null, Game.Player, "");
        return character;
    }

    protected void Give(CharacterModel character, string item, int amount = 1) =>
        Assert.True(character.Inventories.Add(Game.References.InventoryStacks[item].CreateStack(amount)).Result);

    protected void Wear(CharacterModel character, string tag, string item) =>
        character.TaggedEquip[tag].Add(Game.References.InventoryStacks[item].CreateStack(1));
}
