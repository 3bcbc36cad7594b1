using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Tests.Model.Actions;

namespace Emberhold.Game.Tests.Model.Combat;

/// <summary>A hero with a weapon of 20 damage and no random rolls, and targets that cannot die by accident.</summary>
public abstract class CombatFixture() : ActionFixture(StaticData)
{
    const string Common = """
        "attack_action": "simple_attack", "attack_damage_time": 0.4, "attack_ending_time": 0.6, "durability_price": 2,
        "hit_states": {"type": "serial", "states_count": [0]}, "critical_target_requirement": {},
        "critical_modifier": 2, "default_modifier": 1, "category": "melee",
        "stats": {"damage": 20, "attack_range": 5, "attack_speed": 1}
        """;

    const string Never = """{"type": "probability", "probability": 0}""";

    const string StaticData = $$"""
        {
            "weapons": {
                "club": { {{Common}}, "critical_character_requirement": {{Never}} },
                "crossbow": { {{Common}}, "critical_character_requirement": {{Never}} },
                "crank_gun": { {{Common}}, "critical_character_requirement": {{Never}} },
                "knife": { {{Common}}, "critical_character_requirement": {} },
                "spear": { {{Common}}, "critical_character_requirement": {}, "weapon_round_requirement": {{Never}} }
            }
        }
        """;

    protected const string Swing = """{"type": "simple_attack"}""";

    protected IDurabilityInventoryStack Hold(string itemId, string slot = "weapon")
    {
        var cell = Hero.TaggedEquip[slot];
        if (!cell.IsEmpty)
            cell.Clear();
        cell.Add(Game.References.InventoryStacks[itemId].CreateStack());
        return (IDurabilityInventoryStack)cell.Stack!;
    }

    protected CharacterModel AddTarget(float x, float z, int armor = 0)
    {
        var target = AddNpc("bear", x, z);
        target.Stats["armor"].SetAmount(armor);
        target.Stats["health"].SetAmount(200);
        return target;
    }

    protected static int DamageTo(CharacterModel target) => 200 - (int)target.Stats["health"].GetAmount();

    protected static int WearOf(IDurabilityInventoryStack stack) => stack.GetMaximumDurability() - stack.Durability;

    protected void Finish() => RunUntil(() => IsIdle, maxSeconds: 20);
}
