using System.Collections;
using System.Numerics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction;

/// <summary>Four pulsing corners around the selected structure.</summary>
public sealed class BuilderSelectorController : Component, IUpdate
{
    const float PulseAmplitude = 0.05f;
    const float PulseSpeed = 5;

    Transform? target;
    Vector2 halfSize;
    float phase;

    /// <summary>Each is modelled as the corner at -x, -z of the frame.</summary>
    public required IReadOnlyList<Transform> Corners { get; init; }

    /// <param name="size">Along the target's x and z axes.</param>
    public void Show(Transform followed, Vector2 size)
    {
        (target, halfSize, Object.Active) = (followed, size / 2, true);
        Update();
    }

    public void Hide() => (target, Object.Active) = (null, false);

    public void Update()
    {
        if (target is null)
            return;
        Transform.SetWorldPose(target.Position, target.Rotation);
        phase = (phase + World.Time.Delta * PulseSpeed) % MathF.Tau;
        var reach = halfSize + new Vector2(MathF.Sin(phase) * PulseAmplitude);
        for (var i = 0; i < Corners.Count; i++)
            Corners[i]
                .SetLocalPose(
                    new Vector3(i < 2 ? -reach.X : reach.X, 0, i is 0 or 3 ? -reach.Y : reach.Y),
                    Angles.FromYaw(i * 90)
                );
    }
}

/// <summary>Turns a structure's body about the vertical axis, always the shorter way round.</summary>
public sealed class BuilderRotationController : Component
{
    const float DegreesPerSecond = 300;

    float angle;
    float target;

    public void SetRotation(float yaw, bool instant)
    {
        target = yaw;
        StopRoutines();
        if (instant)
            Apply(target);
        else
            StartRoutine(Turn());
    }

    protected override void OnDisabled() => SetRotation(target, instant: true);

    void Apply(float yaw) => Transform.LocalRotation = Angles.FromYaw(angle = yaw);

    IEnumerator Turn()
    {
        for (var left = Angles.Difference(angle, target); left != 0; )
        {
            left = left.MoveTowards(0, DegreesPerSecond * World.Time.Delta);
            Apply(target - left);
            yield return null;
        }
    }
}
