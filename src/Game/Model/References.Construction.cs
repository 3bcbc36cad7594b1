using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<GradeDescription> Grades { get; } = Family.Records<GradeDescription>("builder_grades");

    public Descriptions<GradeableBuildingDescription> BuilderFoundaments { get; }

    public Descriptions<GradeableBuildingDescription> BuilderWalls { get; }

    public Descriptions<FurnitureBuildingDescription> BuilderFurnitures { get; } =
        Family.TypedRecords<FurnitureBuildingDescription>("builder_furnitures");

    /// <summary>Keyed by grade id.</summary>
    public Descriptions<StructureView> GradesViews { get; } = Family.Records<StructureView>("grade_views");

    public Descriptions<StructureView> FurnitureViews { get; } = Family.Records<StructureView>("furniture_views");

    public Descriptions<BuildingCollectionDescription> BuilderCollections { get; } =
        Family.Records<BuildingCollectionDescription>("builder_collections");

    public Descriptions<BuildingCollectionDescription> PlayerCollections { get; } =
        Family.Records<BuildingCollectionDescription>("player_collections");

    public Descriptions<CollectionView> CollectionViews { get; } = Family.Records<CollectionView>("collection_views");

    public Descriptions<WorkbenchDescription> Workbenches { get; } =
        Family.TypedRecords<WorkbenchDescription>("workbenches");

    public Descriptions<WorkbenchRecipeDescription> WorkbenchRecipes { get; } =
        Family.TypedRecords<WorkbenchRecipeDescription>("workbench_recipes");

    public Descriptions<WorkbenchReduceTimerDescription> WorkbenchReduceTimers { get; } =
        Family.TypedRecords<WorkbenchReduceTimerDescription>("workbench_reduce_timers");

    public Descriptions<WorkbenchView> WorkbenchesView { get; } = Family.Records<WorkbenchView>("workbenches_view");

    GradeableBuildingDescription BuildGradeable(string id, DataNode node) => new(id, node, Grades);
}
