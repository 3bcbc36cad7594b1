using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Construction.Furniture;

sealed class FurnitureDescriptionTypes : TypeTable<FurnitureBuildingDescription>
{
    public FurnitureDescriptionTypes()
    {
        Add<FurnitureBuildingDescription>("decoration", "junk", "spawn_point");
        Add<TrapFurnitureBuildingDescription>("trap");
        Add<ContainerFurnitureBuildingDescription>("container");
        Add<SafeContainerFurnitureBuildingDescription>("safe_container");
        Add<GradableContainerFurnitureBuildingDescription>("gradable_container");
        Add<WorkbenchFurnitureBuildingDescription>("workbench");
        Add<WeaponStandFurnitureBuildingDescription>("weapon_stand");
        Add<ShredderBuildingDescription>("shredder");
        Add<CollectionFurnitureBuildingDescription>("collection");
        Add<DummyBuildingDescription>("dummy");
    }
}

sealed class FurnitureTypes : TypeTable<IFurnitureBuilding>
{
    public FurnitureTypes()
    {
        Add<DecorationFurnitureBuilding>("decoration");
        Add<JunkFurnitureBuilding>("junk");
        Add<SpawnPointFurnitureBuilding>("spawn_point");
        Add<TrapFurnitureBuilding>("trap");
        Add<ContainerFurnitureBuilding>("container");
        Add<SafeContainerFurnitureBuilding>("safe_container");
        Add<GradableContainerFurnitureBuilding>("gradable_container");
        Add<WorkbenchFurnitureBuilding>("workbench");
        Add<WeaponStandFurnitureBuilding>("weapon_stand");
        Add<ShredderBuilding>("shredder");
        Add<CollectionFurnitureBuilding>("collection");
        Add<DummyBuilding>("dummy");
    }
}
