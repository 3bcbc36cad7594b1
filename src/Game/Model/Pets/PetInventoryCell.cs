using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Inventories;
using Emberhold.Game.Model.Inventories.Cells;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Pets;

public sealed class PetInventoryCellDescription(string id, DataNode node) : TagInventoryCellDescription(id, node)
{
    /// <summary>Only pets that know this perk.</summary>
    [DslField("perk", "pet_perks")]
    public string PerkId { get; } = node.GetString("perk");

    /// <summary>Awarded for every pet that comes, with its "breed".</summary>
    public IReward AddReward { get; } = node.TryGetDescription<IReward>("add_reward");

    public IReward ClearReward { get; } = node.TryGetDescription<IReward>("clear_reward");

    /// <summary>Its perks help the owner as long as it is here.</summary>
    public bool UseBehaviour { get; } = node.GetBool("use_behaviour", true);
}

/// <summary>A place for a pet that goes along.</summary>
public sealed class PetInventoryCell(Inventory part, PetInventoryCellDescription description, DataNode saved)
    : EquipInventoryCell(part, description, saved)
{
    public override bool Check(IInventoryStack stack) =>
        stack is IPetInventoryStackBase pet
        && base.Check(stack)
        && (description.PerkId == "" || pet.Perks.Contains(description.PerkId));

    protected override void PutOn(IInventoryStack stack)
    {
        if (description.UseBehaviour)
            base.PutOn(stack);
        var breed = ((IPetInventoryStackBase)stack).PetDescription.Breed;
        description.AddReward.Award(Entity!, new Arguments { ["breed"] = breed });
    }

    protected override void TakeOff(IInventoryStack stack)
    {
        description.ClearReward.Award(Entity!);
        if (description.UseBehaviour)
            base.TakeOff(stack);
    }
}
