using System.Numerics;
using Emberhold.Game.Model.Construction;

namespace Emberhold.Game.Model.Locations;

public sealed partial class LocationModel
{
    public BuilderModel Builder { get; }

    /// <summary>Activates the base. Called when the location is created or loaded.</summary>
    public void Attach() => Builder.Attach();

    public void Detach() => Builder.Detach();

    /// <summary>Replaces the base with the description's layout.</summary>
    public void ReloadBuilder()
    {
        LastUpdate = Context.TsNow.Now;
        Builder.ClearAll();
        Description.Buildings.Build(Builder, this);
    }

    /// <summary>Returns the centre of a wall, of a floor, or of the first cell of a piece of furniture.</summary>
    public Vector3 GetWorldPosition(IBuilding building) =>
        Builder.Walls.ContainsBuilding(building)
            ? GetWallWorldPosition(building.X, building.Y)
            : Description.GridPointToReal(building.X, building.Y);

    /// <summary>Always false away from home, where the grids of the builder are empty.</summary>
    public bool HasFloor(Vector3 point)
    {
        var (x, y) = Description.RealToGridPoint(point);
        return Builder.GetFoundamentModel(x, y) is not null;
    }

    public Vector3 GetWallWorldPosition(int x, int y)
    {
        var first = WallLattice.WallToFoundamentCoords(x, y, 0);
        var second = WallLattice.WallToFoundamentCoords(x, y, 1);
        return (Description.GridPointToReal(first.X, first.Y) + Description.GridPointToReal(second.X, second.Y)) / 2;
    }
}
