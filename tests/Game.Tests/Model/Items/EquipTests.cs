using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Players.Resources;
using Xunit;

namespace Emberhold.Game.Tests.Model.Items;

public sealed class EquipTests : IDisposable
{
    readonly TestGame game = new(
        GameContent.With(
            """
            {
                "stats": {
                    "armor": {"type": "static_resource", "default": 1},
                    "speed": {"type": "static_resource", "default": 1.5}
                },
                "inventories": {
                    "bag": {"cells": {"0": {"type": "simple"}, "1": {"type": "simple"}}},
                    "pack": {"cells": {"0": {"type": "simple"}}},
                    "equipment": {"cells": {
                        "chest": {"type": "equip", "tag": "chest"},
                        "back": {"type": "equip", "tag": "back"},
                        "hand": {"type": "equip", "tag": "hand"}
                    }}
                },
                "inventory_stacks": {
                    "shirt": {"type": "durability", "max_durability": 10, "tags": ["chest"]},
                    "charm": {"type": "single", "tags": ["chest"]},
                    "club": {"type": "weapon", "max_durability": 10, "tags": ["hand"]},
                    "pack": {"type": "single", "tags": ["back"]},
                    "wood": {"type": "limited", "max_amount": 5}
                },
                "items": {
                    "shirt": {"type": "equip", "equip_behaviour":
                        {"type": "durability", "stats": {"armor": 0.3}, "stats_modifiers": {"speed": 0.9, "health": 0}}},
                    "charm": {"type": "equip", "equip_behaviour": {"type": "composite", "behaviours": [
                        {"type": "effect", "effect_reward": {"type": "stat", "resource": "health", "amount": -7}}, {}, {"type": "states"}
                    ]}},
                    "club": {"type": "weapon", "weapon": "club", "equip_behaviour":
                        {"type": "composite", "behaviours": [{"type": "weapon"}]}},
                    "pack": {"type": "equip", "equip_behaviour": {"type": "backpack", "inventory": "pack"}}
                },
                "weapons": {"club": {
                    "hit_states": {"type": "serial", "states_count": [0]}, "critical_character_requirement": {},
                    "critical_target_requirement": {}, "critical_modifier": 2, "default_modifier": 1,
                    "stats": {"weight": -0.2}
                }},
                "weapon_stats": {"damage": {}, "weight": {"type": "character_modify", "stat": "speed"}},
                "weapon_stat_amounts": {"damage": {"stat": "damage"}, "weight": {"stat": "weight"}}
            }
            """
        )
    );

    CharacterModel hunter;

    public EquipTests() => hunter = game.LoadCharacter("""{"0": {"id": "bag"}}""", """{"0": {"id": "equipment"}}""");

    public void Dispose() => game.Dispose();

    /// <summary>Armor and speed.</summary>
    (double, double) Stats => (hunter.Stat("armor").GetAmount(), hunter.Stat("speed").GetAmount());

    [Theory]
    [InlineData("shirt", 0, 1.3, 1.35)]
    [InlineData("club", 2, 1, 1.3)]
    public void WornOutItemHasNoEffectUntilRepaired(string id, int cell, double armor, double speed)
    {
        hunter.Equip.Add(game.References.InventoryStacks[id].CreateStack());
        AssertStats(armor, speed);
        hunter = hunter.SaveAndLoad();
        AssertStats(armor, speed);

        Wear(-4);
        AssertStats(armor, speed);
        Wear(-6);
        AssertStats(1, 1.5);
        Wear(-1);
        hunter = hunter.SaveAndLoad();
        Wear(3);
        AssertStats(armor, speed);
        Wear(-3);
        hunter.Equip.RemoveStack(0, cell);
        Assert.Equal((1, 1.5), Stats);

        void Wear(int diff) =>
            ((IDurabilityInventoryStack)hunter.Equip.InventoryParts[0].Cells[cell].Stack!).AddDurability(diff);
    }

    [Fact]
    public void StackAddedHandlerMayRemoveTheItem()
    {
        var chest = hunter.Equip.InventoryParts[0].Cells[0];
        chest.StackAdded += (cell, _) => cell.Clear();
        hunter.Equip.Add(game.References.InventoryStacks["shirt"].CreateStack());
        Assert.Equal((1, 1.5), Stats);
        Assert.True(hunter.Equip.IsEmpty);
    }

    [Fact]
    public void DurabilityHandlerMayRemoveTheBrokenItem()
    {
        var chest = hunter.Equip.InventoryParts[0].Cells[0];
        chest.Add(game.References.InventoryStacks["shirt"].CreateStack());
        var shirt = (IDurabilityInventoryStack)chest.Stack!;
        shirt.DurabilityChanged += (_, _, _) => chest.Clear();
        shirt.AddDurability(-10);
        Assert.Equal((1, 1.5), Stats);
    }

    [Fact]
    public void EffectRewardAppliesOnEveryEquipAndIsNotReverted()
    {
        for (var i = 0; i < 2; i++)
        {
            hunter.Equip.Add(game.References.InventoryStacks["charm"].CreateStack());
            hunter.Equip.ClearCells();
        }
        Assert.Equal(86, hunter.Stat("health").GetAmount());
    }

    [Fact]
    public void NonEmptyBackpackCannotBeUnequipped()
    {
        hunter.Equip.Add(game.References.InventoryStacks["pack"].CreateStack());
        Assert.Equal(3, hunter.Inventories.CellsCount());
        hunter = hunter.SaveAndLoad();
        Assert.Equal(3, hunter.Inventories.CellsCount());
        Assert.False(CanPutInto(1));
        Assert.True(CanPutInto(0));

        hunter.Inventories.Add(game.References.InventoryStacks["wood"].CreateStack(5));
        hunter.Inventories.DragItemTo(0, 0, hunter.Inventories, 1, 0, false);
        Assert.False(CanPutInto(0));
        Assert.False(hunter.Equip.CheckRemoveStack(0, 1));

        hunter.Inventories.RemoveStackAmount("wood", 5);
        hunter.Equip.DragItemTo(0, 1, hunter.Inventories, 0, 0, false);
        Assert.Equal(2, hunter.Inventories.CellsCount());
        Assert.Equal(1, hunter.Inventories.StackAmount("pack"));

        bool CanPutInto(int part) => hunter.Equip.CheckDragItemTo(0, 1, hunter.Inventories, part, 0);
    }

    void AssertStats(double armor, double speed)
    {
        Assert.Equal(armor, Stats.Item1, 6);
        Assert.Equal(speed, Stats.Item2, 6);
    }
}
