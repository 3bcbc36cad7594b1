using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Actors.Pets;

static class WorkbenchStacks
{
    /// <summary>Returns the stack in the workbench cell identified by the arguments, or null.</summary>
    public static T? GetWorkbenchStack<T>(this IArguments arguments)
        where T : class, IInventoryStack
    {
        var inventories = arguments.GetEntity("workbench")!.Get<IInventories>(arguments.GetString("inventories"));
        var part = inventories.InventoryParts[(int)arguments.GetLong("inventory_part")];
        return (T?)part.Cells[(int)arguments.GetLong("cell_index")].Stack;
    }
}

/// <summary>
/// Base class of rewards that modify the pet in a workbench cell. Ignores an empty cell and throws for other items.
/// </summary>
public abstract class WorkbenchInventoryStackReward<T>(DataNode node) : Reward(node)
    where T : class, IPetInventoryStackBase
{
    public sealed override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        if (arguments.GetWorkbenchStack<T>() is { } pet)
            Change(pet, entity, arguments);
        return EmptyResult();
    }

    protected abstract void Change(T pet, IEntity entity, IArguments arguments);

    protected string ResolveColor(IEntity entity, T pet, string color, IEnumerable<string>? parentColors) =>
        PetColorResolver.ResolveAndTrack(
            entity.Context.References.PetColorsView,
            color,
            parentColors,
            pet.Id,
            pet.PetDescription.Breed,
            $"{GetType().Name}.OnAward"
        );
}

/// <summary>Adds a perk to an adult pet if its rank allows.</summary>
[DslRequiresArgument("workbench", "inventories")]
public sealed class AddPetPerkReward(DataNode node) : WorkbenchInventoryStackReward<PetInventoryStack>(node)
{
    [DslField(type: "pet_perks")]
    readonly string perk = node.GetString("perk");

    protected override void Change(PetInventoryStack pet, IEntity entity, IArguments arguments) => pet.AddPerk(perk);
}

[DslRequiresArgument("workbench", "inventories")]
public sealed class PetColorReward(DataNode node) : WorkbenchInventoryStackReward<PetInventoryStack>(node)
{
    [DslField(type: "pet_colors_view")]
    readonly string color = node.GetString("color");

    protected override void Change(PetInventoryStack pet, IEntity entity, IArguments arguments) =>
        pet.Color = ResolveColor(entity, pet, color, null);
}

/// <summary>Records a parent colour on a young pet.</summary>
[DslRequiresArgument("workbench", "inventories")]
public sealed class ChildPetColorReward(DataNode node) : WorkbenchInventoryStackReward<ChildPetInventoryStack>(node)
{
    [DslField(type: "pet_colors_view")]
    readonly string color = node.GetString("color");

    protected override void Change(ChildPetInventoryStack pet, IEntity entity, IArguments arguments) =>
        pet.AddParentColor(ResolveColor(entity, pet, color, pet.ParentColors));
}

sealed class PetRewardTypes : TypeTable<IReward>
{
    public PetRewardTypes()
    {
        Add<AddPetPerkReward>("add_pet_perk");
        Add<PetColorReward>("pet_color");
        Add<ChildPetColorReward>("child_pet_color");
    }
}
