/*
 * Holds the references and tuning values of one vehicle wheel as plain properties, with no
 * behaviour of its own. Whoever builds it must supply the collider and the wheel bone; the
 * steering, fork, handle, spring and friction parts may be null, so readers have to allow for a
 * wheel without them. A small record beside it pairs a texture with its id.
 */
using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Vehicles;

/// <summary>The parts and settings of one wheel of a vehicle.</summary>
public sealed class BikeWheelContainer : Component
{
    public required Collider WheelCollider { get; set; }

    public required Transform WheelBone { get; set; }

    public Vector3 WheelBoneOffset { get; set; }

    public bool IsSteering { get; set; }

    public bool IsMotor { get; set; }

    public bool IsBreaking { get; set; }

    public bool IsSmokes { get; set; }

    public bool UseFork { get; set; }

    public Transform? SteeringWheelBone { get; set; }

    public Transform? ForkBone { get; set; }

    public Transform? ForkDamper { get; set; }

    public Transform? HandleLeft { get; set; }

    public Transform? HandleRight { get; set; }

    public Transform? FrictionSfxTransform { get; set; }

    public Particles? FrictionSfxParticles { get; set; }

    public Transform? WheelSpring { get; set; }

    public Transform? WheelSpringTarget { get; set; }

    /// <summary>Degrees.</summary>
    public float HandlesRotation { get; set; } = 60;

    public float FrictionSfxPower { get; set; } = 5;

    public float FrictionSfxForward { get; set; } = 1;

    public float FrictionSfxSideways { get; set; } = 0.5f;

    public int FrictionSfxEmitCount { get; set; } = 5;
}

/// <summary>The texture of a vehicle's paint pattern.</summary>
public sealed record PaintTexture(string Id, Texture Texture);
