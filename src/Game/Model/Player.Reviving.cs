using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model;

// Revival creates a new character. Two requirements decide which items transfer; the rest stay on the corpse.
public sealed partial class Player
{
    const string Backpack = "backpack";

    static readonly string[] Clothes = ["head", "chest", "legs", "boots", "hands", Backpack];

    static readonly string[] CharacterAttributes = ["gender", "hair_color", "skin_color", "hair", "beard"];

    /// <summary>True if the player has died and will be revived on the next location load.</summary>
    public bool IsNeedRevive { get; private set; }

    /// <summary>The fraction of its health with which the character revives.</summary>
    public double RevivedHealthFraction => References.Amounts["revive_heal_percent"].Generate(this);

    /// <summary>True if some of the character's items would stay on its corpse.</summary>
    public bool LosesItemsByDying =>
        !References.Requirements["transfer_equip_on_death_requirement"].Check(Character)
            ? !Character.Inventories.IsEmpty || !Character.Equip.IsEmpty
            : !References.Requirements["transfer_inventory_on_death_requirement"].Check(Character)
                && !Character.Inventories.IsEmpty;

    public void SetRevive() => IsNeedRevive = true;

    /// <summary>Replaces <see cref="Character"/>; callers must rebind to the new instance.</summary>
    public void ReviveCharacter()
    {
        IsNeedRevive = false;
        var dead = Character;
        var revived = new CharacterModel("-1", dead.AvatarDescription, Context, []);
        revived.Init(Name, TimeNow, true, 0, null, this, "");
        foreach (var attribute in CharacterAttributes)
            revived.Stats[attribute].SetAmount(dead.Stats[attribute].GetAmount());
        var health = revived.Stats.Get<LimitedResource>(StatIds.Health);
        health.SetAmount(RevivedHealthFraction * health.Maximum);

        var keepsEquip = References.Requirements["transfer_equip_on_death_requirement"].Check(dead);
        // The inventory can only be kept together with the equipment, which includes the backpack.
        var keepsInventory =
            keepsEquip && References.Requirements["transfer_inventory_on_death_requirement"].Check(dead);
        if (keepsInventory)
            TransferInventory(dead, revived);
        if (keepsEquip)
            TransferEquip(
                dead.TaggedEquip,
                revived.TaggedEquip,
                References.Amounts["transfer_equip_modifier"].Generate(dead)
            );
        if (!keepsInventory)
            dead.DropLoot(mainInventoryOnly: keepsEquip);
        Character = ExchangeProperty("character", revived);
    }

    /// <summary>Transfers the backpack and carried items. Items that do not fit stay on the corpse.</summary>
    static void TransferInventory(CharacterModel source, CharacterModel target)
    {
        var backpack = source.TaggedEquip.GetValueOrDefault(Backpack);
        if (backpack is not null)
            IInventoryCell.MoveAndReplaceStack(
                backpack,
                target.TaggedEquip.GetValueOrDefault(Backpack),
                clearFrom: false
            );
        var modifier = source.Context.References.Amounts["transfer_inventory_modifier"].Generate(source);
        if (!source.Inventories.TryMoveTo(target.Inventories, modifier))
            AnalyticsService.TrackClientError("Transfer loot of inventory error!");
        source.DropLoot(mainInventoryOnly: true);
        if (backpack is { IsEmpty: false })
            backpack.Clear();
    }

    /// <summary>
    /// Transfers equipment, reducing durability by a fraction of its maximum. The corpse keeps copies of the clothes, which
    /// cannot be looted.
    /// </summary>
    static void TransferEquip(
        OrderedDictionary<string, TagInventoryCell> source,
        OrderedDictionary<string, TagInventoryCell> target,
        double modifier
    )
    {
        foreach (var (tag, cell) in source)
        {
            if (cell.Stack is not { IsEmpty: false } stack)
                continue;
            if (!target.TryGetValue(tag, out var targetCell))
            {
                AnalyticsService.TrackClientError($"Could not find tagged equip for '{tag}' in target inventory.");
                continue;
            }
            if (stack is IDurabilityInventoryStack worn)
            {
                worn.ReduceDurabilityByFractionOfMax(modifier);
                if (worn.IsBroken)
                {
                    // Clearing the backpack would lose what is left in it.
                    if (tag != Backpack)
                        cell.Clear();
                    continue;
                }
            }
            IInventoryCell.MoveAndReplaceStack(cell, targetCell, clearFrom: !Clothes.Contains(tag));
        }
    }
}
