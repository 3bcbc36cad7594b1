using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Locations;

/// <summary>How a place is shown.</summary>
public sealed class LocationViewDescription(string id, DataNode node) : Description(id)
{
    /// <summary>In which it is played.</summary>
    [DslField(type: "scene_views")]
    public string Scene { get; } = node.GetString("scene");

    /// <summary>How dangerous players take it to be, from 0 to 5.</summary>
    public int Difficulty { get; } = node.GetInt("difficulty");
}
