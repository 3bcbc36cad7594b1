using System.Numerics;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;

namespace Emberhold.Game.Model.Progression.Supplies;

/// <summary>Finds the containers of a location from which the player can take items or in which they can leave some.</summary>
public static class ItemStores
{
    /// <summary>The tag of those who guard what is in their place.</summary>
    const string RaiderTag = "raider";

    /// <summary>The containers in a location that the player may take from without a fight.</summary>
    public static IEnumerable<(Vector3 Position, IInventories Contents)> Find(LocationModel location) =>
        FindChests(location)
            .Concat(
                location
                    .Builder.Furnitures.OfType<WorkbenchFurnitureBuilding>()
                    .Select(station => (location.GetWorldPosition(station), station.Workbench.OutputInventories))
            )
            .Concat(
                location
                    .Builder.Furnitures.OfType<DummyBuilding>()
                    .Select(stand => (location.GetWorldPosition(stand), stand.Inventories))
            )
            .Concat(location.PlayerBags.Select(static bag => (bag.Position, bag.Inventories)));

    /// <summary>Returns the chests in which the player can leave something; elsewhere than at home it would not last.</summary>
    public static IEnumerable<(Vector3 Position, IInventories Contents)> FindWithRoom(LocationModel location) =>
        location.Id != LocationModel.HomeId
            ? []
            : FindChests(location)
                .Where(static chest =>
                    chest.Contents.Cells.Any(static cell => cell.IsEmpty && cell.Description.IsWritable)
                );

    /// <summary>
    /// Returns the bodies and containers with the item in a place away from home, except those that the player cannot open or reach,
    /// has yet to discover or would have to take from living raiders. Of a container behind a closed door, the position is the door's.
    /// </summary>
    /// <param name="tool">A tool that counts as carried; may be empty.</param>
    public static IEnumerable<(Vector3 Position, IInventories Contents)> FindLoot(
        LocationModel location,
        string itemId,
        CharacterModel looter,
        string tool = ""
    )
    {
        if (
            location.Id == LocationModel.HomeId
            || location.Characters.Any(static npc => !npc.IsDead && npc.AvatarDescription.Tags.Contains(RaiderTag))
        )
            yield break;
        foreach (var body in location.Characters)
            if (body.IsDead && HasItem(body.Inventories) && CanReach(body.Position))
                yield return (body.Position, body.Inventories);
        foreach (var loot in location.LootObjects)
            if (
                HasItem(loot.Inventories)
                && (loot.UnlockModel.IsUnlocked || !loot.IsHidden && loot.CanUnlock(location))
                && LootAccess.FindEntrance(location, loot) is { } entrance
                && CanReach(entrance)
            )
                yield return (entrance, loot.Inventories);

        bool HasItem(IInventories contents) => contents.StackAmount(itemId) > 0;

        bool CanReach(Vector3 point) => LootAccess.CanReach(location, point, looter, tool);
    }

    static IEnumerable<(Vector3 Position, IInventories Contents)> FindChests(LocationModel location)
    {
        foreach (var chest in location.Builder.Furnitures.OfType<ContainerFurnitureBuilding>())
            yield return (location.GetWorldPosition(chest), chest.Inventories);
        foreach (var crate in location.LootObjects)
            if (crate.UnlockModel.IsUnlocked || location.Id == LocationModel.HomeId)
                yield return (crate.Position, crate.Inventories);
    }
}
