using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items;

namespace Emberhold.Game.Model.Actions.Interaction;

/// <summary>The reason why an item cannot be used from an inventory now.</summary>
public enum UseBlocker
{
    None,
    NotUsable,

    /// <summary>The item's own check fails, e.g. food for a character that is not hungry.</summary>
    NoEffect,

    /// <summary>An earlier use, e.g. of a bandage, still works and excludes another.</summary>
    AtWork,
    NotAtHome,
    Raid,
    NoKennel,
    KennelFull,
    Defecation,
}

/// <summary>The rules for using an item. Equipping one is a move between cells, which its inventories check.</summary>
public static class ItemUsage
{
    /// <summary>Uses the item if it is usable and its own check passes.</summary>
    public static bool TryUse(ItemUse use)
    {
        var item = use.Stack.GetDescription();
        if (!item.Useable || !item.UseBehaviour.Check(use))
            return false;
        item.UseBehaviour.Use(use);
        return true;
    }

    /// <summary>Checks the use button's action. The quick slots are less strict: they need only <see cref="TryUse"/>.</summary>
    public static UseBlocker FindBlocker(ItemUse use)
    {
        var (player, character, item) = (use.Player, use.Character, use.Stack.GetDescription());
        var action = player.Context.References.InventoryStackViews.GetValueOrDefault(item.Id)?.UseBehaviour;
        if (action is "build" or "open_pet_box" && (use.Location is null || !player.GlobalMapMovement().IsHomeLocation))
            return UseBlocker.NotAtHome;
        var blocker = action switch
        {
            "build" when use.Inventories != character.Inventories => UseBlocker.NotUsable,
            "build" => BuilderModel.IsRaided(player) ? UseBlocker.Raid : UseBlocker.None,
            _ when !item.Useable => UseBlocker.NotUsable,
            "use" => UseBlocker.None,
            "open_pet_box" => FindKennel(use) is not { } kennel ? UseBlocker.NoKennel
            : kennel.OutputInventories.FreeCellsCount() == 0 ? UseBlocker.KennelFull
            : UseBlocker.None,
            _ => UseBlocker.NotUsable,
        };
        if (blocker != UseBlocker.None)
            return blocker;
        if (!item.UseBehaviour.Check(use))
            return item.UseBehaviour.IsAtWork(character) ? UseBlocker.AtWork : UseBlocker.NoEffect;
        return character.IsDefecateMaximum() || character.States["defecating"].Activated
            ? UseBlocker.Defecation
            : UseBlocker.None;
    }

    /// <summary>Moves the young pet of a box into the kennel and uses up the box. Returns null if there is no room.</summary>
    public static ChildPetInventoryStack? OpenPetBox(ItemUse use)
    {
        var box = (PetBoxInventoryStack)use.Stack;
        if (FindKennel(use)?.AddChildPet(use.Player, box).AddedCellInfo is not { } added)
            return null;
        box.GetDescription().UseBehaviour.Use(use);
        return (ChildPetInventoryStack)added.Cell.Stack!;
    }

    static PetWorkbench? FindKennel(ItemUse use) =>
        use
            .Location?.Builder()
            .Furnitures.Select(static piece => (piece as WorkbenchFurnitureBuilding)?.Workbench)
            .OfType<PetWorkbench>()
            .FirstOrDefault();
}
