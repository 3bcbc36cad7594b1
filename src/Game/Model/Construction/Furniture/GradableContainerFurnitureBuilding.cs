using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Construction.Furniture;

/// <summary>The requirement, price and reward of an upgrade.</summary>
[DslGivesArgument("player")]
public class GradeModelDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Checked on the upgraded entity.</summary>
    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");

    [DslEntityScope(EntityScope.Player)]
    public IPrice Price { get; } = node.TryGetDescription<IPrice>("price");

    /// <summary>Awarded to the upgraded entity. A chest gains its extra cells this way.</summary>
    public IReward Reward { get; } = node.TryGetDescription<IReward>("reward");
}

/// <summary>An upgrade that turns a chest into another kind.</summary>
[DslGivesArgument("player")]
public sealed class BuildingGradeModelDescription(string id, DataNode node) : GradeModelDescription(id, node)
{
    [DslField("next_furniture_description_id", "builder_furnitures", Required = true)]
    readonly string nextFurnitureId = node.GetString("next_furniture_description_id");

    public ContainerFurnitureBuildingDescription GetBuildingDescription(References references) =>
        references.BuilderFurnitures.Get<ContainerFurnitureBuildingDescription>(nextFurnitureId);
}

sealed class GradeModelTypes : TypeTable<GradeModelDescription>
{
    public GradeModelTypes()
    {
        Add<GradeModelDescription>("");
        Add<BuildingGradeModelDescription>("gradable_container");
    }
}

public sealed class GradableContainerFurnitureBuildingDescription(string id, DataNode node)
    : ContainerFurnitureBuildingDescription(id, node)
{
    public BuildingGradeModelDescription NextGrade { get; } =
        (BuildingGradeModelDescription)BuildTypedDescription<GradeModelDescription>(id, node.TryGetNode("next_grade"));
}

/// <summary>A chest that upgrades along a chain of records, which ends at a plain container record.</summary>
public sealed class GradableContainerFurnitureBuilding(
    EntityContext context,
    ContainerFurnitureBuildingDescription description,
    DataNode saved
) : ContainerFurnitureBuilding(context, description, saved)
{
    /// <summary>The handler unsets the chest and adds it again, which refreshes its view and its footprint.</summary>
    public event Action? OnGradeUp;

    public bool IsGradable => NextGrade is not null;

    BuildingGradeModelDescription? NextGrade =>
        (Description as GradableContainerFurnitureBuildingDescription)?.NextGrade;

    /// <summary>Free when there is no next grade.</summary>
    public IPrice GetGradeUpPrice() => NextGrade?.Price ?? new FreePrice(EmptyRaw.Default);

    /// <summary>The current record when there is no next grade.</summary>
    public ContainerFurnitureBuildingDescription GetNextGradeBuildingDescription() =>
        NextGrade?.GetBuildingDescription(Context.References) ?? Description;

    /// <summary>Checks that the next grade has room and suitable ground where the chest stands.</summary>
    public bool CheckFoundationForNextBuilding(BuilderModel builder) =>
        builder.CheckFurnitureFits(this, X, Y, GetNextGradeBuildingDescription());

    /// <param name="arguments">Must hold the paying "player".</param>
    public bool CheckGradeUp(BuilderModel builder, IArguments arguments) =>
        NextGrade is { } grade
        && grade.Requirement.Check(this, arguments)
        && grade.Price.Check(arguments.GetEntity("player")!, arguments)
        && CheckFoundationForNextBuilding(builder);

    /// <summary>Upgrades without checking. Does nothing at the last grade.</summary>
    public void GradeUp(IArguments arguments)
    {
        if (NextGrade is not { } grade)
            return;
        // Resolved first, so that a bad record throws before the player has paid.
        var next = GetNextGradeBuildingDescription();
        grade.Price.Pay(arguments.GetEntity("player")!, arguments);
        grade.Reward.Award(this, arguments);
        ChangeDescription(next);
        UnlockModel.ChangeDescription(next.UnlockDescription);
        OnGradeUp?.Invoke();
        CallChanged();
    }
}
