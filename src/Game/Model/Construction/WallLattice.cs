namespace Emberhold.Game.Model.Construction;

/// <summary>
/// Conversions between floor cells and the wall grid. The wall grid is a doubled lattice: floor cell (x, y) has its
/// centre at (2x + 1, 2y + 1), and walls stand on the cells that have one odd and one even coordinate. Furniture uses
/// floor coordinates.
/// </summary>
public static class WallLattice
{
    public const int SideCount = 4;

    public static bool CheckWallCoords(int x, int y) => (x + y) % 2 != 0;

    /// <summary>Returns the wall cell on a side of a floor cell: 0 is -y, 1 is -x, 2 is +y, 3 is +x.</summary>
    public static (int X, int Y) FoundamentToWallCoords(int x, int y, int side) =>
        side switch
        {
            0 => (2 * x + 1, 2 * y),
            1 => (2 * x, 2 * y + 1),
            2 => (2 * x + 1, 2 * y + 2),
            3 => (2 * x + 2, 2 * y + 1),
            _ => throw new ArgumentOutOfRangeException(nameof(side)),
        };

    public static (int X, int Y) FurnitureToUpWallCoords(int x, int y) => FoundamentToWallCoords(x, y, 0);

    public static (int X, int Y) FurnitureToLeftWallCoords(int x, int y) => FoundamentToWallCoords(x, y, 1);

    public static (int X, int Y) FurnitureToBottomWallCoords(int x, int y) => FoundamentToWallCoords(x, y, 2);

    public static (int X, int Y) FurnitureToRightWallCoords(int x, int y) => FoundamentToWallCoords(x, y, 3);

    /// <summary>
    /// Returns one of the two floor cells beside a wall: index 0 is on the side of the larger coordinate. At the edge
    /// of the base one of them lies outside the grid.
    /// </summary>
    public static (int X, int Y) WallToFoundamentCoords(int x, int y, int index)
    {
        if (index is not (0 or 1) || !CheckWallCoords(x, y))
            throw new ArgumentException($"({x}, {y}) is not a wall cell with a side {index}.");
        return x % 2 != 0 ? ((x - 1) / 2, y / 2 - index) : (x / 2 - index, (y - 1) / 2);
    }

    /// <inheritdoc cref="WallToFoundamentCoords"/>
    public static (int X, int Y) WallToFurnitureCoords(int x, int y, int index) => WallToFoundamentCoords(x, y, index);
}
