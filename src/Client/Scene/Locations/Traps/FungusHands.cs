using System.Numerics;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Noise;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Traps;

/// <summary>One grasping tendril. Its <see cref="Target"/> is the point that the tip reaches for.</summary>
public sealed class FungusHandController : Component
{
    readonly float shakeDesync = RandomSource.Cosmetic.Range(0f, 100f);

    public required Transform Target { get; init; }

    /// <summary>The rest point.</summary>
    public required Transform DefaultTarget { get; init; }

    /// <summary>World height at which it grasps.</summary>
    public float ActiveTargetHeight { get; init; } = 1.25f;

    public float ShakeAmplitude { get; init; } = 0.5f;

    public float ShakeSpeed { get; init; } = 0.5f;

    public Vector3 GetGoal(Transform? victim, float time)
    {
        if (victim is null)
            return DefaultTarget.Position;
        var phase = shakeDesync + time * ShakeSpeed;
        var shake = new Vector3(Noise(phase, 0.5f), Noise(0.5f, phase), 0) * ShakeAmplitude;
        return victim.Position with { Y = ActiveTargetHeight } + shake;

        static float Noise(float x, float y) => (float)CoherentNoise.Perlin.At(new Vector3(x, y, 0)) / 2;
    }
}

/// <summary>Makes its hands reach for the first character that enters its trigger, until any character leaves.</summary>
public sealed class FungusHandsController : Component, ITriggerReceiver, IFixedStep
{
    Transform? victim;
    float speed;
    float time;

    public List<FungusHandController> Hands { get; } = [];

    /// <summary>Fraction of the remaining distance that is covered per second.</summary>
    public float HandsSpeed { get; init; } = 5;

    public float HandsSpeedAcceleration { get; init; } = 5;

    public void FixedStep(float seconds)
    {
        time += seconds;
        foreach (var hand in Hands)
            hand.Target.Position = Vector3.Lerp(
                hand.Target.Position,
                hand.GetGoal(victim, time),
                Math.Min(seconds * speed, 1)
            );
        speed = speed.MoveTowards(HandsSpeed, seconds * HandsSpeedAcceleration);
    }

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (victim is null && SceneObjectController.CharacterOf(other) is not null)
            (victim, speed) = (other.Transform, 0);
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        if (victim is not null && SceneObjectController.CharacterOf(other) is not null)
            (victim, speed) = (null, 0);
    }
}
