using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Sounds;

/// <summary>A sound or a piece of music as the data knows it.</summary>
public sealed class AudioView(string id, DataNode node) : Description(id)
{
    [DslField(type: "sounds")]
    public string Path { get; } = node.GetString("path");

    /// <summary>Seconds that have to pass before it begins again.</summary>
    public double Delay { get; } = node.GetDouble("delay");

    /// <summary>Seconds after which it ends, however long the clip is; 0 plays all of it.</summary>
    public double Length { get; } = node.GetDouble("length");

    /// <summary>How it fades with the distance; empty for the way of its loudness.</summary>
    public string VolumeCurve { get; } = node.GetString("volume_curve");

    /// <summary>0 is heard the same everywhere, 1 only from its place; below 0 it depends on whether it follows something.</summary>
    [DslField("spacial_blend")]
    public float SpatialBlend { get; } = node.GetFloat("spacial_blend", -1);

    /// <summary>It carries twice as far.</summary>
    public bool IsLoud { get; } = node.GetBool("is_loud");

    public bool Loop { get; } = node.GetBool("loop");
}
