/*
 * Builds a prop that passes for a character: one skeleton bone, a lathed mesh and an animator with
 * a still clip and a vanishing clip. The shared parts are made once, when the static initialisers
 * fill Figure through Build and BuildMachine. Each BuildView call then assembles a scene object
 * from Figure and hangs bounds, a navigation obstacle and effects on its container. Snare borrows
 * the skeleton and the animator, so changes to either reach it too.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Effects;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>Model of the powder keg. The first hit lights its fuse; further hits do nothing until it explodes.</summary>
static class PowderKeg
{
    /// <summary>
    /// Must stay above Figure: static initialisers run in textual order, and both Figure's
    /// arguments and the Build call among them read this field.
    /// </summary>
    public static readonly Skeleton Skeleton = new(new Bone("Hips", null, new Vector3(0, 0.5f, 0)));

    public static Figure Figure { get; } = new("powder_keg", Skeleton, Build(), BuildMachine(), 0.42f, 1);

    public static SceneObject BuildView()
    {
        var view = CharacterViews.Build<BarrelExplosiveController, BarrelExplosiveContainer>(Figure);
        var keg = (BarrelExplosiveContainer)view.CharacterContainer;
        keg.MeshRenderer.OwnMaterial().RemoveTag(XRayReplacement.Tag);
        // Half-width 0.42 and height 1 repeat the numbers given to Figure, so change them
        // together; the obstacle below reads its size from Figure.
        keg.Bounds = Bounds.Between(new Vector3(-0.42f, 0, -0.42f), new Vector3(0.42f, 1, 0.42f));
        keg.Obstacle = view.Object.AddNavigationObstacle(
            new Vector3(2 * Figure.Radius, Figure.Height, 2 * Figure.Radius),
            isRound: true
        );
        keg.BloodSfx = CharacterViews.AddEffect(keg.HitTransfrom.Object, "dust", lifetime: 1.2f);
        keg.BurnSfx = CharacterViews.AddEffect(
            Figure.Anchor("fuse", view.Object, new Vector3(0.14f, 1.2f, 0)).Object,
            "fuse"
        );
        keg.DestructionSfx = CharacterViews.AddEffect(
            Figure.Anchor("blast", view.Object, new Vector3(0, 0.5f, 0)).Object,
            "explosion"
        );
        return view.Object;
    }

    /// <summary>A prop that stands still and vanishes when it dies.</summary>
    public static AnimatorMachine BuildMachine()
    {
        var still = new ClipBuilder("still", 1, loops: true).Pose(0, new KeyPose { { "Hips", PartPose.Rest } }).Build();
        // Shrinking the hips hides the model because the mesh hangs rigidly on that bone: a height
        // of 1 becomes 0.001.
        var gone = new ClipBuilder("gone", 0.1f)
            .Pose(0, new KeyPose { { "Hips", PartPose.Rest with { Scale = new Vector3(0.001f) } } })
            .Build();
        return CharacterMachine.Make(new BodyClips(still, still, still, still, gone) { WalkFraction = 0.5f });
    }

    static Mesh Build()
    {
        var keg = new MeshBuilder { Color = Timber.Wood };
        keg.Lathe([new(0.33f, 0), new(0.41f, 0.35f), new(0.41f, 0.65f), new(0.33f, 1)], 10);
        keg.Color = Color.FromHex("#B23A28");
        keg.Lathe([new(0.415f, 0.36f), new(0.415f, 0.64f)], 10);
        keg.Color = Carpentry.Iron;
        // Both hoops clear the bulging wood. At height 0.16 the staves have radius 0.33 + 0.08 *
        // 0.16 / 0.35, about 0.367, and at 0.22 about 0.38, against the hoop's 0.395.
        foreach (var height in (ReadOnlySpan<float>)[0.16f, 0.78f])
            keg.Lathe([new(0.395f, height), new(0.395f, height + 0.06f)], 10);
        keg.Color = Palette.Bone;
        keg.Tube([new(0, 0.98f, 0), new(0.03f, 1.14f, 0), new(0.14f, 1.2f, 0)], [0.022f, 0.02f, 0.018f], 4);
        // Bone 0 is the hips, the skeleton's single bone. Weights are set after the last shape so
        // that the fuse gets them as well.
        keg.Weigh(static _ => BoneWeights.Rigid(0));
        return AnimalParts.Finish(keg, Skeleton, "powder keg");
    }
}
