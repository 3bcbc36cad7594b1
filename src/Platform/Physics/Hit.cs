using System.Numerics;

namespace Emberhold.Platform.Physics;

/// <summary>
/// Result of a raycast or sphere cast. The normal points out of the collider; the distance is that travelled by the
/// sphere's centre.
/// </summary>
public readonly record struct Hit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);
