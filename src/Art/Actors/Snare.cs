/*
 * Builds the set snare as a character that reuses the keg's controller and container types,
 * one-bone skeleton and animator. Figure is made once from Build, which calls Draw, binds the
 * vertices to the bone and finishes the mesh. Draw adds geometry without weights, so it can also
 * serve a builder that is weighted differently or not at all.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Actors;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>A baited noose that the player sets. Like the keg it is a character, so it has a behaviour and is saved.</summary>
static class Snare
{
    public static Figure Figure { get; } =
        new("snare", PowderKeg.Skeleton, Build(), PowderKeg.BuildMachine(), 0.1f, 0.8f);

    public static SceneObject BuildView()
    {
        var view = CharacterViews.Build<BarrelExplosiveController, BarrelExplosiveContainer>(Figure);
        var snare = (BarrelExplosiveContainer)view.CharacterContainer;
        view.Object.Layer = Layers.CharacterNonCollision;
        // The bounds reach 0.4 to each side, matching the noose and not the much smaller 0.1 given
        // to Figure.
        snare.Bounds = Bounds.Between(new Vector3(-0.4f, 0, -0.4f), new Vector3(0.4f, 0.8f, 0.4f));
        // One dust effect fills both slots, so a hit and the destruction play the same object.
        snare.BloodSfx = snare.DestructionSfx = CharacterViews.AddEffect(
            snare.HitTransfrom.Object,
            "dust",
            lifetime: 1.2f
        );
        return view.Object;
    }

    public static void Draw(MeshBuilder mesh)
    {
        mesh.Color = Palette.Bone;
        // Eleven points at steps of 36 degrees: the last, at 360, repeats the first and closes the
        // loop. The radii must stay equal in number to the points.
        mesh.Tube(
            [.. Enumerable.Range(0, 11).Select(static i => Angles.Direction(i * 36) * 0.42f + Vector3.UnitY * 0.14f)],
            [.. Enumerable.Repeat(0.035f, 11)],
            4
        );
        mesh.Pole(Timber.Wood, new(0, 0, 0.7f), new(0, 0.9f, 0.4f), 0.045f);
        // The cord runs from just below the stick's top down to height 0.14 and distance 0.42,
        // which is exactly on the noose.
        mesh.Pole(Palette.Bone, new(0, 0.88f, 0.4f), new(0, 0.14f, 0.42f), 0.02f, 3);
        mesh.Color = Palette.Amber;
        mesh.Lathe([new(0.12f, 0), new(0.1f, 0.16f), new(0, 0.24f)], 6);
    }

    static Mesh Build()
    {
        var mesh = new MeshBuilder();
        Draw(mesh);
        mesh.Weigh(static _ => BoneWeights.Rigid(0));
        return AnimalParts.Finish(mesh, PowderKeg.Skeleton, "set snare");
    }
}
