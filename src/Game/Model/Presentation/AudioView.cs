using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Presentation;

/// <summary>Playback settings of a sound or a music track.</summary>
public sealed class AudioView(string id, DataNode node) : Description(id)
{
    [DslField(type: "sounds")]
    public string Path { get; } = node.GetString("path");

    /// <summary>Minimum seconds between plays.</summary>
    public double Delay { get; } = node.GetDouble("delay");

    /// <summary>Sounds of one group share the delay. Each is a group of its own by default.</summary>
    public string DelayGroup { get; } = node.GetString("delay_group", id);

    /// <summary>Maximum playback time in seconds; 0 plays the whole clip.</summary>
    public double Length { get; } = node.GetDouble("length");

    /// <summary>
    /// The distance attenuation curve; empty for the default curve, which depends on <see cref="IsLoud"/>.
    /// </summary>
    public string VolumeCurve { get; } = node.GetString("volume_curve");

    /// <summary>0 is 2D and 1 is fully 3D. If negative, it depends on whether the sound follows an object.</summary>
    [DslField("spacial_blend")]
    public float SpatialBlend { get; } = node.GetFloat("spacial_blend", -1);

    /// <summary>Doubles the audible range.</summary>
    public bool IsLoud { get; } = node.GetBool("is_loud");

    public bool Loop { get; } = node.GetBool("loop");
}
