/*
 * Models and animates a stump creature and assembles its scene object. The trunk mesh, skeleton
 * and animator machine are made once into a shared Figure, while the boughs are separate meshes
 * hung on the arm bones so that they can come off. Build gives the bare figure with boughs;
 * BuildView adds the character components, lighting, effects and, through Severable, a hidden
 * loose copy of each bough. Static fields initialise in textual order, so the colours and skeleton
 * must stay above Figure, whose initialiser reads them.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Actors.Npcs;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>The boss of the Root Hall: a hollow stump on its roots, with two boughs that can be cut off.</summary>
static class MotherStump
{
    static readonly Color Bark = Color.FromHex("#5A4434");
    static readonly Color Spore = Color.FromHex("#C9D65E");
    static readonly Material Material = new("lit", "boughs");

    /// <summary>
    /// Positions are heights in the model, not offsets from the parent: the arm at 2.1 sits in the
    /// wall of a trunk 2.6 high. Only the left arm is listed, yet the right one is looked up by
    /// name too.
    /// </summary>
    static readonly Skeleton Skeleton = new(
        new Bone("Hips", null, new Vector3(0, 0.5f, 0)),
        new Bone("Chest", "Hips", new Vector3(0, 1.1f, 0)),
        new Bone("LeftArm", "Chest", new Vector3(-0.7f, 2.1f, 0))
    );

    static readonly Figure Figure = new("mother_stump", Skeleton, BuildTrunk(), BuildMachine(), 1, 3.2f);

    /// <summary>The plain figure, with both boughs.</summary>
    public static SceneObject Build()
    {
        var body = Figure.Build();
        // The figure's mesh has no boughs, so each is parented to its arm bone and moves with it.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            AddBough(body.Find(AnimalParts.Side(side) + "Arm")!, side);
        return body;
    }

    public static SceneObject BuildView()
    {
        var view = CharacterViews.Build<WitchCharacterController, WitchCharacterContainer>(Figure).WithMinimapIcons();
        // The cast holds because WitchCharacterContainer is the container type passed to Build
        // above.
        var container = (WitchCharacterContainer)view.CharacterContainer;
        // The trunk is thicker than the silhouette's depth bias, so it would show through itself.
        container.MeshRenderer.OwnMaterial().RemoveTag(XRayReplacement.Tag);
        // The initialiser runs first, so both boughs and their loose copies are in the scene
        // before the controller is added.
        container.WitchAnimatorController = view.Object.AddComponent(
            new CharacterAnimatorControllerWitch { Left = Severable(container, -1), Right = Severable(container, 1) }
        );
        // One phase serves all five times of day, so the light around the boss does not follow the
        // clock.
        var gloom = new LightPhase(Color.FromHex("#6F7F58"), Color.FromHex("#3A4640"));
        container.SunLightSystemDataToLerp = new SunLightSystemData
        {
            Morning = gloom,
            Day = gloom,
            Evening = gloom,
            DarkestNight = gloom,
            Night = gloom,
        };
        container.AttackSplashSfx = new SceneObject("pods", view.Object).AddComponent(
            new SfxMultipleInstanceController
            {
                TemplateId = "spore_burst",
                AutoDestruction = true,
                DestructionDelay = 1.5f,
            }
        );
        container.DeathSplashSfx = CharacterViews.AddEffect(view.Object, "pyre");
        container.FxPlaces.Add(CharacterViews.AddEffect(view.Object, "burning_bark"));
        container.FxPlaces.Add(
            CharacterViews.AddEffect(view.Object.AddChild("rim", new Vector3(0, 2.5f, 0)), "dripping_sap")
        );
        return view.Object;
    }

    /// <summary>
    /// Prepares one side for cutting: the bough on the shoulder, an inactive loose one with
    /// physics, and an effect at each. Only the attached bough joins the container's renderers.
    /// </summary>
    static SeverableHand Severable(CharacterContainer container, float side)
    {
        var shoulder = container.Object.Find(AnimalParts.Side(side) + "Arm")!;
        var bough = AddBough(shoulder, side);
        container.Renderers.Add(bough);
        // Parented to the character's root rather than the shoulder, so the arm's sway does not
        // move it.
        var cut = new SceneObject("cut bough", container.Object) { Active = false, Layer = Layers.Ragdoll };
        AddBough(cut, side);
        // On the right side the box spans x from 0 to 1.2 and z from -0.1 to 0.7, covering the
        // limb from shoulder to wrist; the fingertips stick out.
        cut.AddComponent(
            new BoxCollider { Center = new Vector3(side * 0.6f, 0, 0.3f), Size = new Vector3(1.2f, 0.4f, 0.8f) }
        );
        cut.AddComponent<Body>();
        return new SeverableHand(
            bough,
            shoulder.Transform,
            CharacterViews.AddEffect(shoulder, "spore_burst", 1.5f),
            cut,
            cut.Transform,
            CharacterViews.AddEffect(cut, "dust", 1.5f)
        );
    }

    /// <summary>
    /// Coordinates start at the shoulder, and side mirrors x, so one routine serves both arms and
    /// both the attached and loose boughs.
    /// </summary>
    static MeshRenderer AddBough(SceneObject parent, float side)
    {
        var bough = new MeshBuilder { Color = Bark * 1.1f };
        var wrist = new Vector3(side * 1.1f, 0.1f, 0.6f);
        bough.Tube([default, new(side * 0.6f, -0.25f, 0.1f), wrist], [0.26f, 0.18f, 0.13f], 6);
        for (var finger = -1; finger <= 1; finger++)
        {
            // Squaring treats the outer fingers alike: the middle one reaches 0.25 forward, the
            // others 0.1, forming a cup for the spore ball.
            var spread = new Vector3(finger * 0.3f, 0.1f, 0.25f - finger * finger * 0.15f);
            bough.Tube(
                [wrist, wrist + spread, wrist + spread * 1.3f + new Vector3(0, 0.4f, 0)],
                [0.09f, 0.06f, 0.005f],
                4
            );
        }
        bough.Color = Spore * 0.85f;
        bough.Ball(wrist + new Vector3(0, 0.28f, 0.08f), new Vector3(0.36f));
        return new SceneObject("bough", parent).AddComponent(new MeshRenderer(bough.Build("bough"), Material));
    }

    static AnimatorMachine BuildMachine()
    {
        var idle = new ClipBuilder("idle", 4, loops: true)
            .Pose(0, Swaying(0, -2, 0))
            .Pose(0.5f, Swaying(3, 2, 10))
            .Build();
        var walk = new ClipBuilder("walk", 1.4f, loops: true)
            .Pose(0, Swaying(6, -7, 14))
            .Pose(0.5f, Swaying(6, 7, -8))
            .Build();
        var lob = new ClipBuilder("lob", 1.6f)
            .Pose(0, Swaying(0, 0, 0))
            .Pose(0.2f, Swaying(-16, 0, -85))
            .Pose(0.32f, Swaying(18, 0, 30))
            .Pose(0.6f, Swaying(10, 0, 24))
            .Pose(1, Swaying(0, 0, 0))
            .Build();
        var hit = new ClipBuilder("hit", 0.6f)
            .Pose(0, Swaying(0, 0, 0))
            .Pose(0.2f, Swaying(-8, 4, -20))
            .Pose(1, Swaying(0, 0, 0))
            .Build();
        // Unlike lob and hit, this ends slumped instead of returning to the neutral pose. With
        // lays the squashed chest over the one from Swaying.
        var die = new ClipBuilder("die", 2)
            .Pose(0, Swaying(0, 0, 0))
            .Pose(0.3f, Swaying(-14, 0, -70))
            .Pose(1, Swaying(0, 0, 70).With(new KeyPose { { "Chest", Fungi.Squashed(38, 10, 0.8f) } }))
            .Build();
        return CharacterMachine.Make(
            new BodyClips(idle, walk, walk, hit, die) { WalkFraction = 0.5f },
            new ActionClips("ActionAttackMeleeFists", idle, lob) { Impact = 0.6f }
        );
    }

    /// <summary>
    /// Roll turns hips and chest opposite ways and splits the arms: with roll 7 and arms -8, the
    /// left arm gets 6 and the right -22.
    /// </summary>
    static KeyPose Swaying(float pitch, float roll, float arms) =>
        new()
        {
            { "Hips", 0, roll * 1.5f, 0 },
            { "Chest", pitch, -roll, roll },
            { "LeftArm", arms + roll * 2, 0, 0 },
            { "RightArm", arms - roll * 2, 0, 0 },
        };

    static Mesh BuildTrunk()
    {
        var body = new MeshBuilder { Color = Bark };
        body.Lathe([new(1.05f, 0.1f), new(0.85f, 0.7f), new(0.76f, 1.4f), new(0.82f, 2.1f), new(0.74f, 2.6f)], 11);
        // Eleven steps match the trunk's eleven sides, one splinter each.
        for (var i = 0; i < 11; i++)
        {
            var outward = Angles.Direction(i * 360f / 11);
            body.Color = Bark * (0.8f + i % 3 * 0.14f);
            body.Post(
                outward * 0.6f + Vector3.UnitY * 2.4f,
                outward * 0.78f + Vector3.UnitY * (2.95f + i * 7 % 5 * 0.13f),
                0.22f,
                0,
                4
            );
            // Skips i = 1, 4, 7 and 10, leaving seven roots that run down to the ground.
            if (i % 3 != 1)
                body.Tube(
                    [outward * 0.6f + Vector3.UnitY * 0.8f, outward * 1.25f + Vector3.UnitY * 0.38f, outward * 1.8f],
                    [0.3f, 0.2f, 0.04f],
                    5
                );
        }
        // Shaking and moss come before the spores, shelves and face are added, so those keep their
        // smooth shapes and own colours.
        body.Shake(0.03f, 7);
        body.Paint(
            static (at, normal, color) => at.Y < 1 && normal.Y > 0.6f ? Color.Lerp(color, Palette.Moss, 0.7f) : color
        );
        for (var i = 0; i < 7; i++)
        {
            body.Color = Spore * (0.7f + i % 3 * 0.12f);
            body.Ball(Angles.Direction(i * 137.5f) * (0.1f + i * 0.05f) + Vector3.UnitY * 2.68f, new Vector3(0.42f));
            body.Color = Color.FromHex("#B9774A");
            // i * 3 % 7 visits 0, 3, 6, 2, 5, 1, 4, so neighbouring shelves sit at different
            // heights between 1 and 2.02.
            body.Ball(
                Angles.Direction(60 + i * 40) * 0.8f + Vector3.UnitY * (1 + i * 3 % 7 * 0.17f),
                new Vector3(0.5f, 0.13f, 0.5f),
                detail: 0
            );
        }
        Face(body);
        var (hips, chest) = (Skeleton["Hips"], Skeleton["Chest"]);
        // Runs after all geometry is in place, so the face is weighted too. The blend goes from
        // hips at height 0.7 to chest at 1.7, halfway at 1.2.
        body.Weigh(at => BoneWeights.Blend(hips, chest, Math.Clamp(at.Y - 0.7f, 0, 1)));
        return AnimalParts.Finish(body, Skeleton, "mother stump");
    }

    static void Face(MeshBuilder body)
    {
        var hollow = Palette.Slate * 0.35f;
        body.Color = hollow;
        body.Ball(new Vector3(0, 1.35f, 0.68f), new Vector3(0.55f, 0.7f, 0.3f));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
            using (body.At(new Vector3(side * 0.3f, 2.05f, 0.71f), new Vector3(0, side * 22, side * 22)))
            {
                // Set again for each eye, because the previous pass left the bright spore colour
                // active.
                body.Color = hollow;
                body.Ball(default, new Vector3(0.44f, 0.28f, 0.2f));
                body.Color = Spore * 1.5f;
                body.Ball(new Vector3(0, 0, 0.07f), new Vector3(0.18f, 0.13f, 0.12f), detail: 0);
            }
    }
}
