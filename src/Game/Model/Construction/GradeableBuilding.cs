using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Construction;

/// <summary>A placed floor or wall.</summary>
public sealed class GradeableBuilding : Building
{
    /// <summary>Record id of a wall with a door.</summary>
    public const string DoorId = "door";

    /// <summary>Record id of a wall with a window.</summary>
    public const string WindowId = "window";

    /// <summary>Throws if the saved grade does not exist, so that a base never loads with lost upgrades.</summary>
    public GradeableBuilding(EntityContext context, GradeableBuildingDescription description, DataNode saved)
        : base(description.Id, context, saved)
    {
        GradeableBuildingDescription = description;
        GradeIndex = Saved.Int("grade").Of(() => GradeIndex);
        SetMaxHealth();
    }

    public GradeableBuildingDescription GradeableBuildingDescription { get; }

    public int GradeIndex { get; private set; }

    /// <summary>True for stone, which only a blasting charge breaks.</summary>
    public bool WithstandsWeapons => GradeIndex >= 2;

    public GradeDescription CurrentGradeDescription => GradeableBuildingDescription.Grades[GradeIndex];

    /// <summary>Null at the last grade.</summary>
    public GradeDescription? NextGradeDescription =>
        GradeableBuildingDescription.Grades.ElementAtOrDefault(GradeIndex + 1);

    public override BuildingDescription Description => CurrentGradeDescription;

    /// <summary>Pays for the next grade without checking the price. Does nothing at the last grade.</summary>
    public void Grade(IEntity player)
    {
        if (NextGradeDescription is not { } next)
            return;
        next.BuildPrice.Pay(player, Arguments.None);
        GradeIndex++;
        next.BuildReward.Award(player);
        SetGrade(GradeIndex);
    }

    public void SetGrade(int index)
    {
        GradeIndex = index;
        SetMaxHealth();
        CallChanged();
    }
}
