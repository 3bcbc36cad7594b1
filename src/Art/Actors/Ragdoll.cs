/*
 * Turns a table of capsule parts into physics bodies on the bones of an existing character. Add
 * goes through the table once, giving each named bone a disabled collider, a kinematic body and,
 * unless the part is a root, a joint to its parent's body. The table's order matters twice:
 * parents must precede children, and the returned bodies keep the same order.
 */
using System.Numerics;
using Emberhold.Client.Scene.Actors.Death;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>One ragdoll part: a capsule along a bone, jointed to its parent part.</summary>
readonly record struct RagdollPart(string Bone, string? Parent, float Middle, float Radius, float Height, float Mass);

/// <summary>Adds ragdoll bodies to a skeleton.</summary>
static class Ragdoll
{
    /// <summary>Human parts, in the order in which impulses are applied.</summary>
    public static readonly RagdollPart[] Human =
    [
        new("Hips", null, 0.02f, 0.13f, 0.28f, 12),
        new("Chest", "Hips", 0.06f, 0.15f, 0.36f, 15),
        new("Head", "Chest", 0.1f, 0.12f, 0.26f, 5),
        new("LeftArm", "Chest", -0.14f, 0.06f, 0.28f, 3),
        new("LeftForearm", "LeftArm", -0.16f, 0.055f, 0.36f, 3),
        new("RightArm", "Chest", -0.14f, 0.06f, 0.28f, 3),
        new("RightForearm", "RightArm", -0.16f, 0.055f, 0.36f, 3),
        new("LeftThigh", "Hips", -0.21f, 0.08f, 0.42f, 8),
        new("LeftShin", "LeftThigh", -0.24f, 0.07f, 0.5f, 6),
        new("RightThigh", "Hips", -0.21f, 0.08f, 0.42f, 8),
        new("RightShin", "RightThigh", -0.24f, 0.07f, 0.5f, 6),
    ];

    /// <summary>The bodies are kinematic and their colliders off until a <see cref="RagdollPhaseController"/> activates them.</summary>
    public static Body[] Add(SceneObject character, RagdollPart[] parts)
    {
        // Runs parallel to parts, so an index found in one is valid in the other; the parent
        // lookup below depends on it.
        var bodies = new Body[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            var part = parts[i];
            // A missing bone ends the call with an exception, and bones handled earlier keep the
            // components they were given.
            var bone =
                character.Find(part.Bone)
                ?? throw new InvalidOperationException($"{character.Path} has no bone {part.Bone}");
            bone.Layer = Layers.Ragdoll;
            bone.AddComponent(
                new CapsuleCollider
                {
                    Center = new Vector3(0, part.Middle, 0),
                    Radius = part.Radius,
                    Height = part.Height,
                    Enabled = false,
                }
            );
            bodies[i] = bone.AddComponent(new Body { Mass = part.Mass, IsKinematic = true });
            // The parent's body must already exist. LeftForearm at index 4 finds LeftArm at index
            // 3, filled one pass earlier; a parent listed later would yield an empty slot, and an
            // unlisted one gives index -1, which throws.
            if (part.Parent is not null)
                bone.AddComponent(
                    new Joint { Connected = bodies[Array.FindIndex(parts, one => one.Bone == part.Parent)] }
                );
        }
        return bodies;
    }
}
