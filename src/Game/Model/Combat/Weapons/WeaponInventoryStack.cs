using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Combat.Weapons;

public class WeaponInventoryStackDescription(string id, DataNode node) : DurabilityInventoryStackDescription(id, node)
{
    public List<string> Slots { get; } = node.GetStringList("slots");
}

public class WeaponInventoryStack(WeaponInventoryStackDescription description, DataNode saved)
    : BaseDurabilityInventoryStack<WeaponInventoryStackDescription>(description, saved)
{
    /// <summary>Adds the weapon's stat bonuses to the character.</summary>
    public void Equip(IEntity character) => AddStats(character, 1);

    public void Unequip(IEntity character) => AddStats(character, -1);

    void AddStats(IEntity character, int sign)
    {
        var references = character.Context.References;
        var weapon = references.Items.Get<WeaponItemDescription>(Id).WeaponDescription;
        foreach (var (id, description) in references.WeaponStats)
            if (description is CharacterModifyWeaponStatDescription modified)
            {
                var stat = character.Stat(modified.Stat);
                stat.SetRounded(stat.GetAmount() + sign * references.WeaponStatAmounts[id].Generate(weapon, this));
            }
    }
}

public sealed class UseDurabilityInventoryStackDescription(string id, DataNode node)
    : WeaponInventoryStackDescription(id, node)
{
    /// <summary>Durability lost every four seconds while held.</summary>
    public int Dot { get; } = node.GetInt("dot");
}

/// <summary>An item that loses durability while held, such as a torch.</summary>
public sealed class UseDurabilityInventoryStack(UseDurabilityInventoryStackDescription description, DataNode saved)
    : WeaponInventoryStack(description, saved)
{
    public new UseDurabilityInventoryStackDescription Description => description;
}
