using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Cells;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Actors.Pets;

public sealed class PetInventoryCellDescription(string id, DataNode node) : TagInventoryCellDescription(id, node)
{
    /// <summary>If set, only pets with this perk are accepted.</summary>
    [DslField("perk", "pet_perks")]
    public string PerkId { get; } = node.GetString("perk");

    /// <summary>Awarded when a pet is added; receives the "breed" argument.</summary>
    public IReward AddReward { get; } = node.TryGetDescription<IReward>("add_reward");

    public IReward ClearReward { get; } = node.TryGetDescription<IReward>("clear_reward");

    /// <summary>True if the pet's perks apply to the owner while it is in the cell.</summary>
    public bool UseBehaviour { get; } = node.GetBool("use_behaviour", true);
}

/// <summary>A slot for a companion pet.</summary>
public sealed class PetInventoryCell(Inventory part, PetInventoryCellDescription description, DataNode saved)
    : EquipInventoryCell(part, description, saved)
{
    public override bool Check(IInventoryStack stack) =>
        stack is IPetInventoryStackBase pet
        && base.Check(stack)
        && (description.PerkId == "" || pet.Perks.Contains(description.PerkId));

    protected override void Equip(IInventoryStack stack)
    {
        if (description.UseBehaviour)
            base.Equip(stack);
        var breed = ((IPetInventoryStackBase)stack).PetDescription.Breed;
        description.AddReward.Award(Entity!, new Arguments { ["breed"] = breed });
    }

    protected override void Unequip(IInventoryStack stack)
    {
        description.ClearReward.Award(Entity!);
        if (description.UseBehaviour)
            base.Unequip(stack);
    }
}
