using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Items;

/// <summary>Throw parameters. Times are seconds from the end of the wind-up; angles are degrees.</summary>
public sealed class ThrowDataDescription(DataNode node)
{
    /// <summary>Minimum distance of an aimed throw.</summary>
    public float ThrowMinDistance { get; } = node.GetFloat("throw_min_distance");

    public float ThrowMaxDistance { get; } = node.GetFloat("throw_max_distance");

    /// <summary>Distance of an unaimed throw.</summary>
    public float SneakThrowDistance { get; } = node.GetFloat("sneak_throw_distance");

    public int ThrowAngle { get; } = node.GetInt("throw_angle");

    public int SneakThrowAngle { get; } = node.GetInt("sneak_throw_angle");

    /// <summary>Duration of the wind-up.</summary>
    public float PrepareThrowTime { get; } = node.GetFloat("prepare_throw_time");

    /// <summary>Time at which the item is released.</summary>
    public float ThrowingTime { get; } = node.GetFloat("throwing_time");

    public float SneakThrowingTime { get; } = node.GetFloat("sneak_throwing_time");

    /// <summary>Time at which the thrower can act again.</summary>
    public float TotalThrowTime { get; } = node.GetFloat("total_throw_time");

    /// <summary>Time at which the thrown item expires.</summary>
    public float LifeTime { get; } = node.GetFloat("life_time");
}
