namespace Emberhold.Game.Model.Construction;

/// <summary>The result of checking an operation on a floor or wall.</summary>
public enum ECheckBuilding
{
    OK,
    ERROR_PRICE,

    /// <summary>The cell is taken, or the structure would lack support.</summary>
    ERROR_REQUIREMENT,

    /// <summary>The cell holds no structure.</summary>
    ERROR,
}

/// <summary>The result of checking a furniture placement. The default value is a refusal.</summary>
public enum ECheckPlaceFurnitureState
{
    ERROR_LIMIT,
    ERROR_PRICE,
    ERROR_PLACE,
    ERROR_FOUNDAMENT_LEVEL,
    ERROR_RRQUIREMENT,
    OK,
}

/// <summary>The result of checking whether furniture can be picked up. The default value is a refusal.</summary>
public enum ECheckRemoveFurnitureState
{
    ERROR_NO_FURNITURE,
    ERROR_NO_INVENTORY_PLACE,
    ERROR_NOT_PICKABLE,

    /// <summary>The cell is not the first one of the footprint.</summary>
    ERROR_WRONG_FURNITURE,
    ERROR_SOMETHING_INSIDE,
    ERROR_BROKEN,
    OK,
}
