using System.Numerics;

namespace Emberhold.Game.Model.Progression.Supplies;

public enum SupplyAction
{
    /// <summary>Take the item out of a chest or a station.</summary>
    Take,

    /// <summary>Take the item out of the inbox.</summary>
    Collect,

    /// <summary>Gather, hunt or loot it.</summary>
    Gather,

    /// <summary>Learn its recipe. The materials come afterwards.</summary>
    Learn,

    /// <summary>Craft it by hand from materials that the player carries.</summary>
    Craft,

    /// <summary>Light a fire or step up to one that burns, for a recipe that needs it.</summary>
    Fire,

    /// <summary>Eat or drink it.</summary>
    Use,

    /// <summary>Mend it at the anvil.</summary>
    Mend,

    /// <summary>Load a station.</summary>
    Work,

    /// <summary>Leave something in a chest, because the bag has no room for the item.</summary>
    Store,

    /// <summary>Destroy something, because neither the bag nor a chest has room.</summary>
    Discard,

    /// <summary>The station has all that it needs.</summary>
    Wait,

    /// <summary>Put up a piece of furniture.</summary>
    Place,

    /// <summary>Upgrade a floor or wall.</summary>
    Upgrade,
}

/// <param name="ItemId">The item that the action yields; for <see cref="SupplyAction.Place"/> the furniture.</param>
/// <param name="LocationId">Empty if it can be done anywhere.</param>
/// <param name="TargetId">The recipe to learn or craft, or the furniture to work at or to clear of another product.</param>
/// <param name="MaterialId">The item to put into the station or chest next.</param>
/// <param name="Position">Position of the floor or wall to upgrade.</param>
/// <param name="GoalId">
/// What the item is needed for: the need that a material is part of, the material that a tool or station yields, or the tool that a
/// material is part of. Empty if the item is a need itself.
/// </param>
/// <param name="Amount">Missing amount of the item, for all that the goal consists of.</param>
/// <param name="IsRest">Whether the player has some of the item already.</param>
/// <param name="LacksRoom">Whether the bag and all chests are full, so that it can only be done once something is gone.</param>
public sealed record SupplyStep(
    SupplyAction Action,
    string ItemId,
    string LocationId = "",
    string TargetId = "",
    string MaterialId = "",
    Vector3 Position = default,
    string GoalId = "",
    int Amount = 1,
    bool IsRest = false,
    bool LacksRoom = false
)
{
    /// <summary>Returns the id of the errand guide that shows how to take such a step.</summary>
    public static string GetGuide(SupplyAction action) =>
        action switch
        {
            SupplyAction.Learn => "craft",
            SupplyAction.Wait => "work",
            _ => action.ToString().ToLowerInvariant(),
        };
}
