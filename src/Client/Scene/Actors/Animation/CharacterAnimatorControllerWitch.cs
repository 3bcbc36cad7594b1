/*
 * Replaces a figure's attached hands with separate physical copies that fly off. CutHand hides the
 * attached renderer, wakes the copy, moves it out of this object's hierarchy and has CopyPose
 * align it joint by joint. Since a cut copy no longer hangs beneath this object, OnDestroyed has
 * to remove it through DestroyHands.
 */
using System.Numerics;
using Emberhold.Client.Scene.Effects;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors.Animation;

/// <summary>A hand that can be severed: its renderer on the body and the hidden physical copy that replaces it.</summary>
public sealed record SeverableHand(
    Renderer SelfRenderer,
    Transform SelfStartJoint,
    SfxInstanceController SelfBloodSfx,
    SceneObject CutObject,
    Transform CutStartJoint,
    SfxInstanceController CutBloodSfx
);

/// <summary>Replaces a boss's hands with severed copies that fall as rigid bodies.</summary>
public sealed class CharacterAnimatorControllerWitch : Component
{
    public required SeverableHand Left { get; init; }

    public required SeverableHand Right { get; init; }

    public void CutHands(IReadOnlyList<Vector3> leftForces, IReadOnlyList<Vector3> rightForces, Vector3 modelRotation)
    {
        CutHand(Left, leftForces, modelRotation);
        CutHand(Right, rightForces, modelRotation);
    }

    /// <param name="forces">Initial velocities of the copy's joints, in model space.</param>
    public void CutHand(SeverableHand hand, IReadOnlyList<Vector3> forces, Vector3 modelRotation)
    {
        // Only the renderer goes off; the attached joints stay, because CopyPose still reads their
        // poses below.
        hand.SelfRenderer.Enabled = false;
        hand.SelfBloodSfx.Play();
        hand.CutObject.Active = true;
        if (Object.Parent is { } parent)
            hand.CutObject.SetParent(parent, keepWorldPose: true);
        else
            hand.CutObject.MoveTo(World.Scene, keepWorldPose: true);
        CopyPose(hand.CutStartJoint, hand.SelfStartJoint, forces, Angles.ToRotation(modelRotation), 0);
        hand.CutBloodSfx.Play();
    }

    public void DestroyHands()
    {
        // DestroyHands can run before OnDestroyed repeats it, so a copy may already be gone.
        foreach (var hand in (ReadOnlySpan<SeverableHand>)[Left, Right])
            if (hand.CutObject.Exists())
                hand.CutObject.Destroy();
    }

    protected override void OnDestroyed() => DestroyHands();

    /// <summary>
    /// Poses a joint before its children, since moving the parent later would carry them along.
    /// Children pair up by name; one without a counterpart is skipped with its subtree and uses up
    /// no index.
    /// </summary>
    static void CopyPose(
        Transform copy,
        Transform original,
        IReadOnlyList<Vector3> forces,
        Quaternion rotation,
        int index
    )
    {
        copy.SetWorldPose(original.Position, original.Rotation);
        if (copy.Object.GetComponent<Body>() is { } body)
        {
            // In an unbranched chain the joints take forces 0, 1, 2 in turn; a joint past the end
            // of the list gets zero velocity.
            body.Velocity = Vector3.Transform(forces.ElementAtOrDefault(index), rotation);
            body.AngularVelocity = Vector3.Zero;
        }
        foreach (var child in copy.Object.Children)
            if (original.Object.Children.FirstOrDefault(other => other.Name == child.Name) is { } match)
                CopyPose(child.Transform, match.Transform, forces, rotation, ++index);
    }
}
