using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;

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

/// <summary>Met if the "breed" argument equals the given breed.</summary>
[DslRequiresArgument("breed")]
public sealed class PetBreedRequirement(DataNode node) : Requirement(node)
{
    readonly string breed = node.GetString("breed");

    public override bool Check(IEntity entity, IArguments arguments) => arguments.GetString("breed") == breed;
}

public sealed class PetColorRareRequirement(DataNode node) : Requirement(node)
{
    /// <summary>Name of the argument that holds the colour id.</summary>
    readonly string colorArgument = node.GetString("color_argument");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Context.References.PetColors[arguments.GetString(colorArgument)].IsRare;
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

sealed class PetRequirementTypes : TypeTable<IRequirement>
{
    public PetRequirementTypes()
    {
        Add<PetBreedRequirement>("pet_breed");
        Add<PetColorRareRequirement>("pet_color_rare");
    }
}
