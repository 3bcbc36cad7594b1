using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Construction;

/// <summary>The number of intact walls in the current location, or of broken ones; 0 on the map.</summary>
public sealed class WallCountAmount(DataNode node) : Amount(node)
{
    readonly bool broken = node.GetBool("broken");

    /// <summary>Counts from 0 for the lowest grade.</summary>
    readonly int minGrade = node.GetInt("min_grade");

    /// <summary>If given, only the wall in this cell counts.</summary>
    readonly (int X, int Y)? position = node.ContainsKey("position") ? node.GetCell("position") : null;

    internal static BuilderModel? Builder => GameRoot.Current.Location?.TryGet<BuilderModel>("builder");

    public override double Generate(IEntity entity, IArguments arguments) =>
        Builder?.Walls.Count(wall =>
            wall.IsBroken == broken
            && wall.GradeIndex >= minGrade
            && (position is not var (x, y) || (wall.X, wall.Y) == (x, y))
        ) ?? 0;
}

/// <summary>Notifies when a wall is built or removed in the location that was current at attachment.</summary>
public sealed class WallCountAmountObserver(IEntity entity, WallCountAmount amount) : AmountObserver(entity, amount)
{
    BuilderModel? builder;

    public override void Attach()
    {
        Detach();
        builder = WallCountAmount.Builder;
        builder?.OnAddGradeBuilding += OnAdded;
        builder?.OnRemoveGradeBuilding += OnRemoved;
    }

    public override void Detach()
    {
        builder?.OnAddGradeBuilding -= OnAdded;
        builder?.OnRemoveGradeBuilding -= OnRemoved;
    }

    void OnAdded(GradeableBuilding building, int x, int y) => CallChanged();

    void OnRemoved(GradeableBuilding building, int x, int y, bool useSfx) => CallChanged();
}

sealed class WallAmountTypes : TypeTable<IAmount>
{
    public WallAmountTypes() => Add<WallCountAmount>("wall_count");
}

sealed class WallAmountObserverTypes : TypeTable<IAmountObserver>
{
    public WallAmountObserverTypes() => Add<WallCountAmountObserver>("wall_count");
}
