/*
 * Declares the kinds of furniture that add no state or behavior to FurnitureBuilding. They keep
 * its defaults: attaching, detaching and Init do nothing, and CheckRemove returns true, so they
 * can be removed without any check of contents. The trap differs only in its description, which
 * carries a reward.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Construction.Furniture;

public sealed class DecorationFurnitureBuilding(
    EntityContext context,
    FurnitureBuildingDescription description,
    DataNode saved
) : FurnitureBuilding<FurnitureBuildingDescription>(context, description, saved);

/// <summary>Debris that can only be taken apart.</summary>
public sealed class JunkFurnitureBuilding(
    EntityContext context,
    FurnitureBuildingDescription description,
    DataNode saved
) : FurnitureBuilding<FurnitureBuildingDescription>(context, description, saved);

/// <summary>A place where the player wakes after dying.</summary>
public sealed class SpawnPointFurnitureBuilding(
    EntityContext context,
    FurnitureBuildingDescription description,
    DataNode saved
) : FurnitureBuilding<FurnitureBuildingDescription>(context, description, saved);

public sealed class TrapFurnitureBuildingDescription(string id, DataNode node) : FurnitureBuildingDescription(id, node)
{
    /// <summary>Awarded to the trap when a character steps into it.</summary>
    public IReward UseReward { get; } = node.TryGetDescription<IReward>("use_reward");
}

/// <summary>
/// The trap does not award UseReward itself. Its narrower T makes Description return the trap's own
/// record, so a caller can read the reward without a cast.
/// </summary>
public sealed class TrapFurnitureBuilding(
    EntityContext context,
    TrapFurnitureBuildingDescription description,
    DataNode saved
) : FurnitureBuilding<TrapFurnitureBuildingDescription>(context, description, saved);
