/*
 * Switches one part of a held item between its place in the item's view and a free rigid body. The
 * constructor records the parent and local pose that Prepare later restores, so it must run while
 * the part is still in its template place. Prepare leaves physics alone; MakeStatic is what ends
 * the effect of MakeDynamic.
 */
using System.Numerics;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Equipment;

/// <summary>A part of a held item that becomes a rigid body when the item is dropped.</summary>
public sealed class TemplatePhysicsContainer
{
    /// <summary>
    /// Edge of the generated box on the axes that GenerateBoxSize does not stretch.
    /// </summary>
    const float MinBoxSize = 0.25f;

    readonly SceneObject part;
    readonly SceneObject parent;
    readonly Vector3 localPosition;
    readonly Quaternion localRotation;
    readonly BoxCollider? generatedCollider;

    public TemplatePhysicsContainer(SceneObject part)
    {
        this.part = part;
        parent = part.Parent!;
        (localPosition, localRotation) = (part.Transform.LocalPosition, part.Transform.LocalRotation);
        Body = part.GetComponent<Body>() ?? part.AddComponent(new Body { IsKinematic = true });
        Collider =
            part.GetComponent<Collider>()
            ?? (generatedCollider = part.AddComponent(new BoxCollider { Enabled = false }));
    }

    public Body Body { get; }

    public Collider Collider { get; }

    /// <summary>A box around the grip that is long on the axis on which the item reaches furthest.</summary>
    public static Vector3 GenerateBoxSize(Vector3 extent)
    {
        // An extent of (0.1, 0.8, 0.2) picks y and gives (0.25, 1.04, 0.25). On a tie the earlier
        // axis wins, and without a positive extent the box stays a cube.
        var longest = 0;
        for (var axis = 1; axis < 3; axis++)
            if (extent[axis] > extent[longest])
                longest = axis;
        var size = new Vector3(MinBoxSize);
        if (extent[longest] > 0)
            size[longest] = extent[longest] * 1.3f;
        return size;
    }

    public void Prepare()
    {
        if (part.Parent != parent)
            part.SetParent(parent);
        part.Transform.SetLocalPose(localPosition, localRotation);
    }

    public void MakeStatic()
    {
        Body.IsKinematic = true;
        Collider.Enabled = false;
        part.Layer = Layers.Default;
    }

    public void MakeDynamic(Vector3 extent, Vector3 velocity, Vector3 angularVelocity)
    {
        // Only a box made by the constructor is resized; a collider the part already had keeps its
        // shape.
        if (generatedCollider is not null)
            generatedCollider.Size = GenerateBoxSize(extent);
        part.Layer = Layers.Physical;
        Collider.Enabled = true;
        Body.IsKinematic = false;
        Body.Velocity = velocity;
        Body.AngularVelocity = angularVelocity;
    }
}
