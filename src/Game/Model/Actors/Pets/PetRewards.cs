using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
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

/// <summary>Records a parent colour, taken from the arguments, on a young pet.</summary>
[DslRequiresArgument("workbench", "inventories")]
public sealed class ChildPetArgumentColorReward(DataNode node)
    : WorkbenchInventoryStackReward<ChildPetInventoryStack>(node)
{
    readonly string colorArgument = node.GetString("color_argument");

    protected override void Change(ChildPetInventoryStack pet, IEntity entity, IArguments arguments) =>
        pet.AddParentColor(ResolveColor(entity, pet, arguments.GetString(colorArgument), pet.ParentColors));
}

/// <summary>Adds a pet box to the entity's bag. The box is lost if the bag is full.</summary>
public abstract class PetBoxReward(DataNode node) : Reward(node)
{
    [DslField(type: "inventory_stacks")]
    readonly string stack = node.GetString("stack");

    protected void Give(IEntity entity, string color, int gender, int rank, int maxRank)
    {
        var references = entity.Context.References;
        var box = references.InventoryStacks.Get<PetBoxInventoryStackDescription>(stack);
        var pet = references.InventoryStacks.Get<PetInventoryStackDescription>(box.Stack);
        var state = new DataNode
        {
            ["color"] = PetColorResolver.ResolveAndTrack(
                references.PetColorsView,
                color,
                null,
                stack,
                pet.Breed,
                $"{GetType().Name}.OnAward"
            ),
            ["gender"] = gender,
            ["rank"] = rank,
            ["max_rank"] = maxRank,
        };
        entity.Bag().Add(box.CreateStack(state));
    }
}

/// <summary>Creates a pet box with traits taken from the arguments.</summary>
public sealed class CreatePetBoxReward(DataNode node) : PetBoxReward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        Give(entity, arguments.GetString("color"), Trait("gender"), Trait("rank"), Trait("max_rank"));
        return EmptyResult();

        int Trait(string name) => arguments.GetDouble(name).ToInt();
    }
}

public sealed class CustomCreatePetBoxReward(DataNode node) : PetBoxReward(node)
{
    [DslField(type: "pet_colors_view")]
    readonly string color = node.GetString("color");

    readonly int gender = node.GetInt("gender");
    readonly int rank = node.GetInt("rank");
    readonly int maxRank = node.GetInt("max_rank");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        Give(entity, color, gender, rank, maxRank);
        return EmptyResult();
    }
}

sealed class PetRewardTypes : TypeTable<IReward>
{
    public PetRewardTypes()
    {
        Add<AddPetPerkReward>("add_pet_perk");
        Add<PetColorReward>("pet_color");
        Add<ChildPetColorReward>("child_pet_color");
        Add<ChildPetArgumentColorReward>("child_pet_argument_color");
        Add<CreatePetBoxReward>("create_pet_box");
        Add<CustomCreatePetBoxReward>("custom_create_pet_box");
    }
}
