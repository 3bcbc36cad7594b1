/*
 * Maps the type key of a furniture record to the class that represents the piece.
 * FurnitureBuildings passes the same key to the factory, both for new pieces and for loaded ones.
 */
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Construction.Furniture;

sealed class FurnitureTypes : TypeTable<IFurnitureBuilding, FurnitureBuildingDescription>
{
    public FurnitureTypes()
    {
        Add<DecorationFurnitureBuilding>("decoration");
        Add<JunkFurnitureBuilding>("junk");
        Add<SpawnPointFurnitureBuilding>("spawn_point");
        Add<TrapFurnitureBuilding>("trap");
        Add<ContainerFurnitureBuilding>("container");
        Add<SafeContainerFurnitureBuilding, SafeContainerFurnitureBuildingDescription>("safe_container");
        Add<GradableContainerFurnitureBuilding, GradableContainerFurnitureBuildingDescription>("gradable_container");
        Add<WorkbenchFurnitureBuilding>("workbench");
        // The description is named explicitly because the stand inherits the broader
        // WorkbenchFurnitureBuildingDescription as its T, while its constructor needs the weapon
        // stand's own.
        Add<WeaponStandFurnitureBuilding, WeaponStandFurnitureBuildingDescription>("weapon_stand");
        Add<ShredderBuilding>("shredder");
        Add<CollectionFurnitureBuilding>("collection");
        Add<DummyBuilding>("dummy");
    }
}
