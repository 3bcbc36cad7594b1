/*
 * Reads a prepared set of floors, walls and furniture from data and places it in a BuilderModel.
 * Build resolves each floor and wall id through the references of the location's context, then
 * uses the builder's Set methods, which check nothing. The data must therefore be valid by itself:
 * positions inside the grid, and no cell used twice by the same kind of structure.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Construction.Furniture;

namespace Emberhold.Game.Model.Construction;

/// <summary>The ready-made base of a new location.</summary>
public sealed class BaseLayout(DataNode node)
{
    public List<BuildingGradeLocationDescription> Foundaments { get; } =
        node.GetNodeList("foundaments").ConvertAll(entry => new BuildingGradeLocationDescription(entry));

    public List<BuildingGradeLocationDescription> Walls { get; } =
        node.GetNodeList("walls").ConvertAll(entry => new BuildingGradeLocationDescription(entry));

    public List<BuildingFurnitureLocationDescription> Furnitures { get; } =
        node.GetDescriptionList<BuildingFurnitureLocationDescription>("furnitures");

    /// <summary>Places all structures, without checks, prices or events.</summary>
    public void Build(BuilderModel builder, IEntity location)
    {
        var references = location.Context.References;
        foreach (var floor in Foundaments)
            builder.SetFoundament(
                floor.Position.X,
                floor.Position.Y,
                references.BuilderFoundaments[floor.Id],
                floor.Grade
            );
        foreach (var wall in Walls)
            builder.SetWall(
                wall.Position.X,
                wall.Position.Y,
                references.BuilderWalls[wall.Id],
                wall.Grade,
                wall.IsBroken
            );
        // The location is passed along because placing a piece also fills it.
        foreach (var furniture in Furnitures)
            builder.SetFurniture(location, furniture);
    }
}

/// <summary>The placement of a floor or wall in a <see cref="BaseLayout"/>.</summary>
public sealed class BuildingGradeLocationDescription(DataNode node)
{
    /// <summary>
    /// Zero-based index into the description's grades. A floor of grade 0 has foundament level 1.
    /// </summary>
    public int Grade { get; } = node.GetInt("grade");

    [DslField(type: "floors_and_walls", Required = true)]
    public string Id { get; } = node.GetString("id");

    /// <summary>
    /// A cell for floors, but a point of the finer wall lattice for walls.
    /// </summary>
    public (int X, int Y) Position { get; } = node.GetCell("position");

    /// <summary>Ignored for floors.</summary>
    [DslField("broken")]
    public bool IsBroken { get; } = node.GetBool("broken");
}

/// <summary>
/// Turns a list of integers into a coordinate pair. Numbers after the second are ignored, so [3, 7,
/// 9] gives (3, 7), while [3] throws a FormatException.
/// </summary>
static class CellGetters
{
    /// <summary>Reads a required pair of grid coordinates.</summary>
    public static (int X, int Y) GetCell(this DataNode node, string key) =>
        node.GetIntList(key) is [var x, var y, ..] ? (x, y) : throw new FormatException($"\"{key}\" needs two numbers");
}
