using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Locations;

/// <summary>Presentation data of a location.</summary>
public sealed class LocationViewDescription(string id, DataNode node) : Description(id)
{
    /// <summary>The scene to load.</summary>
    [DslField(type: "scene_views")]
    public string Scene { get; } = node.GetString("scene");

    /// <summary>Displayed danger rating, 0 to 5.</summary>
    public int Difficulty { get; } = node.GetInt("difficulty");
}
