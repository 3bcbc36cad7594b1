/*
 * Turns a description of a body into scene objects. Build creates the bones first, then the
 * animator and the skinned renderer that use them, and gives human skeletons an aim. BuildAnimated
 * starts from Build, adds the container, controller and listener, links them to each other and
 * hangs empty anchor objects on the bones. Anchor and CreateMaterial are also open to other code
 * that needs attachment points or character materials.
 */
using System.Numerics;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Effects;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>A kind of animated body: skeleton, state machine and size. Without a mesh it is a human dressed from the catalogue.</summary>
/// <param name="Radius">Metres. Paths are planned for humans, so a body that is much wider gets stuck between trees.</param>
sealed record Figure(string Name, Skeleton Skeleton, Mesh? Mesh, AnimatorMachine Machine, float Radius, float Height)
{
    /// <summary>
    /// Shared by the figures that Build makes, so changing it on one renderer's material would show
    /// on the others.
    /// </summary>
    static readonly Material Material = CreateMaterial(Color.White);

    /// <summary>Adds the bones, animator and renderer to a root object.</summary>
    public SceneObject Build()
    {
        var body = new SceneObject(Name);
        // Keeps the order of the skeleton, because the renderer and the Bone lookup below both
        // address bones by index.
        var bones = Array.ConvertAll(Skeleton.Build(body), static bone => bone.Transform);
        var animator = body.AddComponent(new Animator(Machine));
        body.AddComponent(
            new SkinnedRenderer
            {
                Mesh = Mesh,
                Bones = bones,
                Material = Material,
            }
        );
        // Aiming looks up arms, neck and head by name, which other skeletons need not have.
        if (Skeleton == HumanBody.Skeleton)
            animator.Aim = new BodyAim(Arm("Left"), Arm("Right"), Bone("Neck"), Bone("Head"));
        return body;

        Transform Bone(string name) => bones[Skeleton[name]];
        Arm Arm(string side) => new(Bone($"{side}Arm"), Bone($"{side}Forearm"), Bone($"{side}Hand"));
    }

    /// <summary>A figure with an animator controller and attachment points, as previews and character views need it.</summary>
    public TContainer BuildAnimated<TContainer>()
        where TContainer : CharacterContainer, new()
    {
        var body = Build();
        // Decides both the type of controller and whether hand and back anchors are made.
        var isHuman = Skeleton == HumanBody.Skeleton;
        var container = body.AddComponent<TContainer>();
        var controller = body.AddComponent(
            isHuman ? new CharacterAnimatorController() : new CharacterDeathAnimatorController()
        );
        body.AddComponent(new CharacterAnimatorListener { CharacterAnimatorController = controller });
        container.AnimatorController = controller;
        container.Animator = body.GetComponent<Animator>()!;
        container.CommonAnimatorController = Machine;
        // The same renderer is stored alone and in the list, so code that goes through Renderers
        // reaches the body too.
        container.Renderers.Add(container.MeshRenderer = body.GetComponent<SkinnedRenderer>()!);
        // Every skeleton used here must have a bone named Hips. It also stands in as the hit point
        // when there is no Chest.
        container.DeathTransfrom = body.Find("Hips")!.Transform;
        container.HitTransfrom = (body.Find("Chest") ?? body.Find("Hips")!).Transform;
        // Floats 0.4 above the top of the body: a figure 0.9 high gets its name at 1.3.
        container.NameTransform = Anchor("name", body, new Vector3(0, Height + 0.4f, 0));
        controller.CharacterContainer = container;
        controller.SpineTransform = body.Find("Spine")?.Transform;
        // The anchors below need hand bones, so other bodies leave with those transforms unset.
        if (!isHuman)
            return container;
        controller.RightHandTransform = Anchor("right grip", body.Find("RightHand")!, new Vector3(0, -0.07f, 0.02f));
        controller.LeftHandTransform = Anchor("left grip", body.Find("LeftHand")!, new Vector3(0, -0.07f, 0.02f));
        controller.BackTransform = Anchor("back", body.Find("Chest")!, new Vector3(0, 0, -0.19f));
        return container;
    }

    /// <summary>
    /// Position and angles, in degrees, are relative to the parent, so the anchor follows a bone as
    /// it moves.
    /// </summary>
    public static Transform Anchor(string name, SceneObject parent, Vector3 position, Vector3 angles = default)
    {
        var anchor = new SceneObject(name, parent).Transform;
        anchor.SetLocalPose(position, Angles.ToRotation(angles));
        return anchor;
    }

    /// <summary>
    /// Returns a new material on each call, so a caller can tint its own without touching other
    /// figures. The tag is what lets the x-ray replacement recognise characters.
    /// </summary>
    public static Material CreateMaterial(Color tint)
    {
        var material = new Material("lit", "characters") { Color = tint };
        material.SetKeyword("FILL", true);
        material.SetTag(XRayReplacement.Tag, XRayReplacement.CharacterTag);
        return material;
    }
}
