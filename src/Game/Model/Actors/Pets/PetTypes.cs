using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Actors.Pets;

/// <summary>Applies an adult companion pet's perks to its owner.</summary>
public sealed class PetPerksEquipBehaviour : EquipBehaviour
{
    public PetPerksEquipBehaviour(DataNode _) { }

    protected override void Begin(IEntity entity, IInventoryStack stack)
    {
        foreach (var perk in PerksOf(entity, stack))
            perk.ApplyReward.Award(entity);
    }

    protected override void End(IEntity entity, IInventoryStack stack)
    {
        foreach (var perk in PerksOf(entity, stack))
            perk.CancelReward.Award(entity);
    }

    static IEnumerable<PetPerkDescription> PerksOf(IEntity entity, IInventoryStack stack) =>
        stack is PetInventoryStack pet ? pet.Perks.Select(perk => entity.Context.References.PetPerks[perk]) : [];
}

sealed class PetStackTypes : TypeTable<IInventoryStack, InventoryStackDescription>
{
    public PetStackTypes()
    {
        Add<PetInventoryStack>("pet");
        Add<ChildPetInventoryStack>("child_pet");
        Add<PetBoxInventoryStack>("pet_box");
    }
}

sealed class PetCellTypes : TypeTable<IInventoryCell, InventoryCellDescription>
{
    public PetCellTypes() => Add<PetInventoryCell, PetInventoryCellDescription>("pet");
}

sealed class PetEquipBehaviourTypes : TypeTable<IEquipBehaviour>
{
    public PetEquipBehaviourTypes() => Add<PetPerksEquipBehaviour>("pet_perks");
}
