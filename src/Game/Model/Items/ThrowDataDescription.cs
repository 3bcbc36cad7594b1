using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Items;

/// <summary>How an item is thrown. Times are seconds since the thrower was ready, angles degrees.</summary>
public sealed class ThrowDataDescription(DataNode node)
{
    /// <summary>The bounds of a throw that is aimed.</summary>
    public float ThrowMinDistance { get; } = node.GetFloat("throw_min_distance");

    public float ThrowMaxDistance { get; } = node.GetFloat("throw_max_distance");

    /// <summary>How far it flies without aiming.</summary>
    public float SneakThrowDistance { get; } = node.GetFloat("sneak_throw_distance");

    public int ThrowAngle { get; } = node.GetInt("throw_angle");

    public int SneakThrowAngle { get; } = node.GetInt("sneak_throw_angle");

    /// <summary>How long it takes to get ready.</summary>
    public float PrepareThrowTime { get; } = node.GetFloat("prepare_throw_time");

    /// <summary>When it leaves the hand.</summary>
    public float ThrowingTime { get; } = node.GetFloat("throwing_time");

    public float SneakThrowingTime { get; } = node.GetFloat("sneak_throwing_time");

    /// <summary>When the thrower has his hands free again.</summary>
    public float TotalThrowTime { get; } = node.GetFloat("total_throw_time");

    /// <summary>When the thrown thing is used up.</summary>
    public float LifeTime { get; } = node.GetFloat("life_time");
}
