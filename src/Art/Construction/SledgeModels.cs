/*
 * Describes two structures whose shapes are drawn in code with a MeshBuilder: a sledge and a gate
 * that swings up. The sledge's frame and its four additions have separate draw methods, and its
 * behaviour passes the built additions to the controller as collection objects. The draw methods
 * share the constants and tables at the top, so that parts drawn apart still line up.
 * StructureBehaviours.Gate adds the gate's trigger and colliders.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using static Emberhold.Art.Parts.Carpentry;

namespace Emberhold.Art.Construction;

/// <summary>The sledge in the making, and the gate of its shed.</summary>
static class SledgeModels
{
    const float RunnerZ = 0.4f;
    const float DeckHeight = 0.42f;

    static readonly float[] Sides = [-RunnerZ, RunnerZ];
    static readonly float[] Ribs = [-0.7f, -0.1f, 0.5f];
    static readonly Color Leather = Color.FromHex("#7A4B2E");

    public static StructureModel Frame { get; } =
        new("furniture_sledge_frame", new Vector3(1.9f, 0.9f, 1), DrawFrame)
        {
            Additions = [DrawDeck, DrawShoes, DrawLashings, DrawCover],
            Behaviour = static build => new TransportCollectionStructureController
            {
                CollectionObjects = build.Parts.Additions,
            },
        };

    /// <summary>
    /// Frame is the same instance on every read, while the gate model is made anew.
    /// StructureBehaviours.Gate reads the opening angles from Leaf, so the gate can't do without
    /// one. Its side colliders are sized to end at x = -1 and 1, which is why the width is 2.
    /// </summary>
    public static IEnumerable<StructureModel> All =>
        [
            Frame,
            new("furniture_shed_gate", new Vector3(2, 2.3f, 0.3f), DrawGateposts)
            {
                Leaf = new MovingPart(DrawGate, new Vector3(0, 2.05f, 0), new Vector3(-84, 0, 0)),
                Behaviour = StructureBehaviours.Gate,
            },
        ];

    /// <summary>
    /// Centre line of a runner, flat until x = 0.55 and then curving up. It has four points, and
    /// callers pass one radius for each.
    /// </summary>
    static Vector3[] Runner(float z, float lift) =>
        [new(-0.92f, lift, z), new(0.55f, lift, z), new(0.85f, 0.16f + lift, z), new(0.92f, 0.5f + lift, z)];

    static void DrawFrame(MeshBuilder mesh)
    {
        foreach (var z in Sides)
        {
            // Tube takes no colour of its own, so this is set again for each runner, after the
            // poles of the previous side.
            mesh.Color = Timber.Wood;
            mesh.Tube(Runner(z, 0.08f), [0.05f, 0.05f, 0.045f, 0.035f], 4);
            foreach (var x in Ribs)
                mesh.Pole(Timber.Bark, new(x, 0.08f, z), new(x, DeckHeight, z * 0.9f), 0.04f);
            mesh.Pole(Timber.Wood, new(-0.72f, 0.1f, z), new(-0.9f, 0.95f, z), 0.035f);
        }
        foreach (var x in Ribs)
            mesh.Beam(Timber.Bark, new(x, DeckHeight - 0.05f, -0.46f), new(x, DeckHeight - 0.05f, 0.46f), 0.04f);
        mesh.Beam(Timber.Wood, new(-0.9f, 0.93f, -0.5f), new(-0.9f, 0.93f, 0.5f), 0.035f);
        mesh.Beam(Timber.Wood, new(0.92f, 0.56f, -0.44f), new(0.92f, 0.56f, 0.44f), 0.03f);
    }

    static void DrawDeck(MeshBuilder mesh) =>
        mesh.Boards(
            Plank,
            new Vector3(-0.08f, DeckHeight + 0.01f, 0),
            new Vector3(1.5f, 0.05f, 0.84f),
            Vector3.UnitZ,
            4
        );

    static void DrawShoes(MeshBuilder mesh)
    {
        mesh.Color = Steel;
        foreach (var z in Sides)
            mesh.Tube(Runner(z, 0.035f), [0.062f, 0.062f, 0.055f, 0.04f], 4);
    }

    static void DrawLashings(MeshBuilder mesh)
    {
        // Posts lean inwards from z to 0.9 z between heights 0.08 and 0.42. At 0.24 and 0.33 that
        // gives about 0.95 z and 0.93 z, so the lashings follow the lean.
        foreach (var z in Sides)
        foreach (var x in Ribs)
            mesh.Pole(Straw, new(x, 0.24f, z * 0.95f), new(x, 0.33f, z * 0.93f), 0.062f, 6);
        mesh.Color = Straw;
        mesh.Tube(
            [new(0.92f, 0.56f, -0.3f), new(1, 0.25f, -0.15f), new(1, 0.25f, 0.15f), new(0.92f, 0.56f, 0.3f)],
            [0.02f, 0.02f, 0.02f, 0.02f],
            4
        );
    }

    static void DrawCover(MeshBuilder mesh)
    {
        mesh.Block(Leather, new Vector3(-0.3f, DeckHeight + 0.18f, 0), new Vector3(0.9f, 0.3f, 0.72f), 0.75f);
        // The straps are 0.76 wide against the cover's 0.72, and reach 0.015 higher, so they show
        // around it.
        foreach (var x in (ReadOnlySpan<float>)[-0.52f, -0.08f])
            mesh.Block(Leather * 0.6f, new Vector3(x, DeckHeight + 0.19f, 0), new Vector3(0.07f, 0.31f, 0.76f), 0.76f);
    }

    static void DrawGateposts(MeshBuilder mesh)
    {
        foreach (var x in (ReadOnlySpan<float>)[-0.88f, 0.88f])
            mesh.Beam(Timber.Bark, new(x, 0, 0), new(x, 2.3f, 0), 0.12f);
        mesh.Beam(Timber.Wood, new(-1, 2.15f, 0), new(1, 2.15f, 0), 0.1f);
    }

    static void DrawGate(MeshBuilder mesh)
    {
        // Drawn in the coordinates of the whole gate, not of the hinge: the boards end at 2.035,
        // just under the pivot at 2.05.
        mesh.Boards(Plank, new Vector3(0, 1.06f, 0), new Vector3(1.5f, 1.95f, 0.06f), Vector3.UnitX, 6);
        foreach (var y in (ReadOnlySpan<float>)[0.4f, 1.7f])
            mesh.Block(Iron, new Vector3(0, y, 0), new Vector3(1.5f, 0.09f, 0.1f));
        mesh.Pole(Timber.Wood, new(-0.68f, 0.45f, -0.05f), new(0.68f, 1.65f, -0.05f), 0.045f, 4);
    }
}
