using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Actors.Systems;

/// <summary>Updates characters' status effects.</summary>
public sealed class EffectSystem() : System<CharacterModel>("effect")
{
    protected override void Update(CharacterModel character, double deltaTime) => character.Effects.Update(deltaTime);
}

/// <summary>Damages starving or dehydrated characters every two seconds.</summary>
public sealed class ConsumableSystem(int consumableDamage) : RateSystem<CharacterModel>("consumable", 0.5f)
{
    protected override void Update(CharacterModel character, double deltaTime)
    {
        if (character.IsDead || !(IsFull(character, StatIds.Hunger) || IsFull(character, StatIds.Thirst)))
            return;
        // Use the forward direction as the source, so that the character falls backwards.
        character.Harm(
            consumableDamage,
            CharacterDamageHit.Unowned(DamageDeliveryKind.Effect, "consumable", character.Forward) with
            {
                Ailment = "consumable",
            }
        );
    }

    static bool IsFull(CharacterModel character, string need)
    {
        var consumable = character.Stats.Get<ConsumableResource>(need);
        return consumable.GetAmount() == consumable.Maximum && consumable.IsRunning;
    }
}

/// <summary>Drains the durability of held items such as torches every four seconds.</summary>
/// <param name="tags">Tags of the equipment cells that drain.</param>
public sealed class UseDurabilitySystem(IReadOnlyCollection<string> tags)
    : RateSystem<CharacterModel>("use_durability", 0.25f)
{
    protected override void Update(CharacterModel character, double deltaTime)
    {
        // Iterate by index: a destroyed backpack removes its cells.
        for (var part = 0; part < character.Equip.InventoryParts.Count; part++)
        for (var i = 0; i < character.Equip.InventoryParts[part].Cells.Count; i++)
        {
            if (
                character.Equip.InventoryParts[part].Cells[i]
                    is not TagInventoryCell { Stack: UseDurabilityInventoryStack stack } cell
                || !tags.Contains(cell.Tag)
            )
                continue;
            stack.AddDurability(-stack.Description.Dot);
            if (stack.Durability <= 0)
                character.Equip.RemoveStack(stack);
        }
    }
}
