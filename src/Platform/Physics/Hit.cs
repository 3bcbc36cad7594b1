using System.Numerics;

namespace Emberhold.Platform.Physics;

/// <summary>
/// What a ray or a sweep met. The normal leads away from the collider, towards whoever came; the distance is how far the
/// middle of the sphere got.
/// </summary>
public readonly record struct Hit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);
