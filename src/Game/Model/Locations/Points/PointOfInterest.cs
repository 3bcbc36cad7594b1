using System.Numerics;
using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Game.Model.Locations.Points;

/// <summary>A data-defined position, such as a destination, escape point or spawn point.</summary>
public interface IPointOfInterest : ITyped
{
    /// <summary>
    /// True for authored points and character positions. Other points may need snapping to the navmesh.
    /// </summary>
    bool IsPositionFixed { get; }

    /// <summary>Evaluates the point. The result can differ between calls.</summary>
    Vector3 Generate(in PointQuery query);
}

/// <summary>Inputs for evaluating a point.</summary>
/// <param name="Owner">The character that the point is for.</param>
public readonly record struct PointQuery(
    IEntity Player,
    LocationModel Location,
    CharacterModel Owner,
    IArguments Arguments
)
{
    public Vector3 PlayerPosition => Player.Character().Position;
}

public abstract class PointOfInterest(DataNode node) : IPointOfInterest
{
    public string Type { get; } = node.GetString("type");

    public virtual bool IsPositionFixed => false;

    public abstract Vector3 Generate(in PointQuery query);
}

sealed class PointOfInterestTypes : TypeTable<IPointOfInterest>
{
    public PointOfInterestTypes()
    {
        Add<SimplePointOfInterest>("point");
        Add<ArgumentPointOfInterest>("argument");
        Add<LocationPointOfInterest>("location");
        Add<LocationAvatarPointOfInterest>("location_avatar", "location_alive_avatar");
        Add<OwnerPointOfInterest>("owner");
        Add<PlayerPointOfInterest>("player");
        Add<TargetPointOfInterest>("target");

        Add<RandomPointOfInterest>("random");
        Add<RequirementElsePointOfInterest>("requirement_else");
        Add<RandomShiftPointOfInterest>("random_shift");
        Add<RandomPointOnRadiusPointOfInterest>("random_point_on_radius");
        Add<SpawnPointNearPlayerPointOfInterest>("spawn_point_near_player");
        Add<ClosestResourcePointOfInterest>("closest_resources");
        Add<EscapePointOfInterest>("escape");
    }
}
