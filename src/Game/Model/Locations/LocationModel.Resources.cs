using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Gathering;

namespace Emberhold.Game.Model.Locations;

/// <summary>Result of a resource search. If several failures apply, the highest value is reported.</summary>
public enum ResourceSearch : byte
{
    Found,
    NothingThere,
    NoTool,

    /// <summary>The inventory requirement failed, for example because the bag is full.</summary>
    NotAllowed,
}

// Gatherable resources.
public sealed partial class LocationModel
{
    /// <summary>Finds the nearest resource of the given kinds that the character can gather. Never throws.</summary>
    public ResourceSearch FindNearResource(
        out ResourceObjectModel? found,
        IReadOnlyList<string> kinds,
        Vector3 position,
        CharacterModel character,
        IReadOnlyCollection<ResourceObjectModel> ignored
    )
    {
        found = null;
        try
        {
            var best = float.MaxValue;
            var result = ResourceSearch.NothingThere;
            foreach (var kind in kinds)
            {
                // Evaluated once per kind.
                ResourceSearch? kindResult = null;
                foreach (var resource in ResourceObjects[kind])
                {
                    var distance = Vector3.DistanceSquared(resource.Position, position);
                    if (distance >= best || !resource.CanUse || ignored.Contains(resource))
                        continue;
                    kindResult ??= CheckGathering(resource.Description, character);
                    if (kindResult != ResourceSearch.Found)
                        break;
                    (found, best) = (resource, distance);
                }
                if (kindResult > result)
                    result = kindResult.Value;
            }
            return found is null ? result : ResourceSearch.Found;
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(
                exception,
                "LocationControllerObjectsCollection::find_near_resource_error"
            );
            return found is null ? ResourceSearch.NothingThere : ResourceSearch.Found;
        }
    }

    /// <summary>Restores renewable resources to full health.</summary>
    public void UpdateResources()
    {
        foreach (var kind in Description.RenewableResourceObjects)
        foreach (var resource in ResourceObjects[kind])
            resource.Amount = resource.Description.Health;
    }

    static ResourceSearch CheckGathering(ResourceObjectDescription resource, CharacterModel character) =>
        !resource.ToolFinder.CheckTool(character) ? ResourceSearch.NoTool
        : !resource.InventoryRequirement.Check(character) ? ResourceSearch.NotAllowed
        : ResourceSearch.Found;
}
