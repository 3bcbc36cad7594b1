/*
 * Moves decorative fish around a set of waypoints. OnAwake turns each container into a Fish, and
 * Update advances them by the frame time. A Fish turns a spring-damped yaw towards its target and
 * moves along that yaw, so it swims in curves instead of straight lines. Feed just sets a flag,
 * which Swim acts on once the fish's sated time has run out.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Effects;

/// <param name="Transform">The fish model, a child of the body.</param>
public sealed record SfxFishContainer(Transform Transform, Transform Body, Animator? Animator = null);

/// <param name="Radius">Horizontal distance at which it counts as reached.</param>
public readonly record struct SfxFishWaypoint(Transform Transform, float Radius, bool IsFeeder = false);

/// <summary>Decorative fish that swim between waypoints and rush to a feeder when fed.</summary>
public sealed class SfxFishController : Component, IUpdate
{
    static readonly int SwimSpeed = TextHash.Of("SwimSpeed");

    /// <summary>
    /// Empty until OnAwake has run; containers added after that get no fish.
    /// </summary>
    List<Fish> fishes = [];

    /// <summary>Local height of the models under their bodies.</summary>
    public float Depth { get; init; } = -1;

    public float DepthRange { get; init; } = 1;

    public List<SfxFishContainer> FishContainers { get; init; } = [];

    /// <summary>The last one of several is never drawn.</summary>
    public List<SfxFishWaypoint> Waypoints { get; init; } = [];

    static RandomSource Random => RandomSource.Cosmetic;

    /// <summary>
    /// Feeding twice does not add up, and without a feeder the flag is cleared, because Swim could
    /// not draw a target from an empty list.
    /// </summary>
    public void Feed() => fishes.ForEach(fish => fish.HasFeed = Waypoints.Exists(waypoint => waypoint.IsFeeder));

    public void Update()
    {
        foreach (var fish in fishes)
            fish.Swim(Waypoints, World.Time.Delta);
    }

    protected override void OnAwake() =>
        fishes = FishContainers.ConvertAll(container =>
        {
            container.Body.Position = Draw(Waypoints).Transform.Position;
            container.Transform.LocalPosition = new Vector3(0, Depth + Random.Range(-0.5f, 0.5f) * DepthRange, 0);
            return new Fish(container, Draw(Waypoints));
        });

    /// <summary>
    /// A single waypoint gives index 0, three give index 0 or 1, and an empty list throws.
    /// </summary>
    static SfxFishWaypoint Draw(List<SfxFishWaypoint> waypoints) =>
        waypoints[Random.Range(0, Math.Max(waypoints.Count - 1, 1))];

    sealed class Fish(SfxFishContainer container, SfxFishWaypoint target)
    {
        float satedTime;
        bool swimsToFeed;
        float yaw = Random.Range(0, 360);
        float yawTarget;
        float yawVelocity;
        float speed = 1;
        float speedTarget = 1;

        public bool HasFeed { get; set; }

        public void Swim(List<SfxFishWaypoint> waypoints, float seconds)
        {
            // Counts from the departure for a feeder, so a feed that comes sooner stays pending
            // until this reaches 0.
            satedTime = satedTime.MoveTowards(0, seconds);
            if (HasFeed && satedTime == 0)
                (satedTime, HasFeed, swimsToFeed, target) = (
                    Random.Range(5, 10),
                    false,
                    true,
                    Draw(waypoints.FindAll(w => w.IsFeeder))
                );
            // Height is ignored. In the frame that reaches a target, this still points to the old
            // one.
            var offset = (target.Transform.Position - container.Body.Position) with { Y = 0 };
            if (offset.Length() < target.Radius)
                (swimsToFeed, target) = (false, Draw(waypoints));

            // After a feed the target stays 2 until the speed gets there, then random cruising
            // resumes, which keeps the speed between 0.5 and 2.
            if (swimsToFeed)
                speedTarget = 2;
            else if (speed == speedTarget)
                speedTarget = Random.Range(0.5f, 1.5f);
            speed = speed.MoveTowards(speedTarget, 0.5f * seconds);
            // Almost on top of the target there is no usable direction, so the last yaw target
            // stays.
            if (offset.Length() > 0.01f)
                yawTarget = Angles.YawOf(offset);
            Turn(seconds);

            container.Body.Position += Angles.Direction(yaw) * speed * seconds;
            container.Transform.Rotation = Quaternion.Lerp(
                container.Transform.Rotation,
                Angles.FromYaw(yaw),
                Math.Min(10 * seconds, 1)
            );
            container.Animator?.SetFloat(SwimSpeed, speed);
        }

        /// <summary>Critically damped spring with a smoothing time of 1.5 / speed.</summary>
        void Turn(float seconds)
        {
            // At speed 1 this is about 1.33, at speed 2 about 2.67, so faster fish turn more
            // sharply.
            var omega = 2 * speed / 1.5f;
            var error = -Angles.Difference(yaw, yawTarget);
            var change = (yawVelocity + omega * error) * seconds;
            var decay = MathF.Exp(-omega * seconds);
            yaw += (error + change) * decay - error;
            yawVelocity = (yawVelocity - omega * change) * decay;
        }
    }
}
