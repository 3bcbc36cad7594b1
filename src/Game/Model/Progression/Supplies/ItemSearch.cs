using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Game.Model.Progression.Supplies;

/// <summary>Finds the places where the player can get an item that is neither in the bag nor at home.</summary>
sealed class ItemSearch(Player player, LocationsManager locations)
{
    readonly Descriptions<ItemSourceDescription> sources = player.References.ItemSources;

    public bool IsFoundHere(string itemId) =>
        locations.Current is { } here
        && sources.TryGetValue(itemId, out var source)
        && source.FindIn(here, player.Character).Any();

    /// <summary>
    /// Whether the item can be found at another location, to which the player is going. On the map, any visited location
    /// counts, so that guidance does not lead elsewhere and back.
    /// </summary>
    public bool IsFoundAt(string locationId, string itemId)
    {
        if (locations.IsHere(locationId) || !sources.TryGetValue(itemId, out var source))
            return false;
        if (locations.GlobalMap.Peek(locationId) is not { } known)
            return source.Places.Contains(locationId);
        var isOnTheWay = locations.Current is null && source.FitsInto(player.Character.Inventories);
        return (isOnTheWay || source.Places.Contains(locationId)) && Offers(known, source);
    }

    /// <summary>Returns the location in which to gather the item, hunt for it or search.</summary>
    public string FindPlace(ItemSourceDescription source) =>
        IsFoundHere(source.Id) && (source.IsItem || source.Places.Exists(locations.IsHere))
            ? locations.Current!.Id
            : source.Places.Find(id =>
                !locations.IsHere(id)
                && locations.GlobalMap.Description.FindPlace(id).Requirements.Check(player, Arguments.None)
                && (locations.GlobalMap.Peek(id) is not { } known || Offers(known, source))
            )
                // A place with nothing left fills up again once the player has been home, but a looted camp only after its time.
                ?? (
                    locations.LastVisited == locations.Home && source.BreakInTools.Count == 0
                        ? source.Places.Find(static id => id != LocationModel.HomeId)
                        : null
                )
                ?? LocationModel.HomeId;

    /// <summary>Returns the floor of this place on which a chest holds the item, so that no trip home is needed; otherwise null.</summary>
    public string? FindChest(string itemId)
    {
        if (locations.Current is not { } here || !sources.TryGetValue(itemId, out var source))
            return null;
        // The levels of a place with changing layouts are no floors.
        var floors = player.GlobalMapMovement.GlobalMapLocationDescription is { RandomLevelAmountId: "" } place
            ? place.Levels.Select(locations.GlobalMap.Peek)
            : [];
        return floors
            .Prepend(here)
            .FirstOrDefault(floor =>
                floor?.LootObjects.Any(loot =>
                    source.LootObjects.Contains(loot.Id) && loot.Inventories.StackAmount(itemId) > 0
                ) == true
            )
            ?.Id;
    }

    /// <summary>
    /// Returns the location of a bag that the player left behind, or that a thief has taken: for a crafted item only here, and for one
    /// that is hard to find again also elsewhere. Null if there is none.
    /// </summary>
    public string? FindLostBag(string itemId)
    {
        var isCrafted = !sources.TryGetValue(itemId, out var source);
        return isCrafted || source!.IsSingleFind ? locations.GlobalMap.GetAll().Find(HasBag)?.Id : null;

        bool HasBag(LocationModel place) =>
            place != locations.Home
            && (place == locations.Current || !isCrafted && IsOnMap(place))
            && place.PlayerBags.Any(bag => bag.Inventories.StackAmount(itemId) > 0);

        // Another layout of this place counts as here, but the player cannot go there.
        bool IsOnMap(LocationModel place) =>
            !locations.IsHere(place.Id) && !locations.GlobalMap.Description.FindPlace(place.Id).IsEvent;
    }

    /// <summary>
    /// Returns the tools that it takes to break into the camp that holds the item, except those whose wall is already broken there or
    /// about to explode, or that lie there in a bag of the player's. None if the item lies on a body.
    /// </summary>
    public IEnumerable<string> FindBreakInTools(ItemSourceDescription source)
    {
        var camp = source
            .Places.Select(locations.GlobalMap.Peek)
            .FirstOrDefault(known => known is not null && Offers(known, source));
        return camp is null ? source.BreakInTools.Keys
            : HasBody(camp, source) ? []
            : source.BreakInTools.Keys.Where(tool =>
                !camp.Builder.Walls.Any(wall => wall.IsDoomed && wall.Description.DestructTools.ContainsKey(tool))
                && (locations.IsHere(camp.Id) || !camp.PlayerBags.Any(bag => bag.Inventories.StackAmount(tool) > 0))
            );
    }

    /// <summary>Whether a body in the location has the item, so that no tool is needed for it.</summary>
    public bool HasBody(LocationModel? place, ItemSourceDescription source) =>
        place is not null
        && source.FindIn(place, player.Character).Any(static found => found.Source is CharacterModel { IsDead: true });

    /// <summary>Whether anything there yields the item, now or on arrival.</summary>
    bool Offers(LocationModel location, ItemSourceDescription source) =>
        source.FindIn(location, player.Character).Any()
        || location != locations.Current
            && location.Description.RenewResourcesRequirement.Check(player)
            && source.Gatherable.Exists(kind => location.Description.RenewableResourceObjects.Contains(kind.Id));
}
