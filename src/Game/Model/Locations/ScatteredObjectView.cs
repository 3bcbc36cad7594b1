using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Locations;

/// <summary>Presentation data of an object that is scattered over a location. Vector2 values are min/max ranges.</summary>
public abstract class ScatteredObjectView(string id, DataNode node) : Description(id)
{
    /// <summary>Each instance picks one template.</summary>
    [DslField("prefabs", "templates")]
    public List<string> Templates { get; } = node.GetStringList("prefabs");

    [DslField("scale", Required = true)]
    public Vector2 Scale { get; } = node.GetFloatList("scale").GetVector2();

    /// <summary>Yaw in degrees.</summary>
    [DslField("rotation", Required = true)]
    public Vector2 Rotation { get; } = node.GetFloatList("rotation").GetVector2();

    /// <summary>Offset from the generated position in metres.</summary>
    [DslField("translate", Required = true)]
    public Vector2 Translate { get; } = node.GetFloatList("translate").GetVector2();

    /// <summary>Places the object in the location's zone A.</summary>
    [DslField("set_zone_a")]
    public bool SetZoneA { get; } = node.GetBool("set_zone_a");

    [DslField(type: "sprites")]
    public string UseIcon { get; } = node.GetString("use_icon");
}
