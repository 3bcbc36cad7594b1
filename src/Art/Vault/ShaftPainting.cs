/*
 * Builds a still scene of a lift cage hanging in a deep shaft, seen from above and outside. Build
 * sets sky and fog, adds the walls and the cage as two shared meshes, places glowing caps with a
 * lamp each, and sets up the camera last, because its background is read from the fog. Walls and
 * Cage only draw into the MeshBuilder they are given. Reach ties the parts together: walls, beams,
 * pipes and roots are placed from it, while the heights in Growths are worked out by hand from the
 * beams.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Art.Stages;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Vault;

/// <summary>The lift over the glow of the deepest storey: a loading screen background.</summary>
sealed class ShaftPainting : Stage
{
    /// <summary>Half the width and depth of the shaft.</summary>
    const float Reach = 7;

    /// <summary>
    /// Used at 0.8 of its strength for the caps and in full for their lamps.
    /// </summary>
    static readonly Color Rime = Color.FromHex("#8C6BC8");

    /// <summary>On the beams of the back wall.</summary>
    static readonly Vector3[] Growths =
    [
        new(-4.4f, -6.85f, 6.2f),
        new(1.2f, -10.85f, 6.2f),
        new(5.2f, -6.85f, 6.2f),
        new(-2.2f, -2.85f, 6.4f),
        new(4.9f, 1.15f, 6.4f),
        new(-6.1f, 1.15f, 6.4f),
    ];

    public override string Name => "painting_shaft";

    public override void Build(World world)
    {
        var (graphics, scene) = (world.Graphics, world.Scene);
        var sun = scene.Create("sun").AddComponent(new SunLight { Color = Color.FromHex("#5C78A8"), Intensity = 0.2f });
        // The sun is weak at 0.2, so most of what is seen comes from the lamps and the sky
        // colours.
        sun.Transform.LocalAngles = new Vector3(62, -30, 0);
        (graphics.Sky.LightFromAbove, graphics.Sky.LightFromBelow) = (
            Color.FromHex("#26334A"),
            Color.FromHex("#3C2E5C")
        );
        (graphics.Fog.Color, graphics.Fog.Start, graphics.Fog.End) = (Color.FromHex("#100D1E"), 8, 30);

        var shaft = scene.Create("shaft");
        shaft.AddMesh(TemplateParts.Shared("shaft walls", Walls));
        // The cage is drawn around its own origin and moved to x 2.2. The two lamps below repeat
        // that x, one inside the cage and one under its floor, and have to move with it.
        shaft.AddMesh(TemplateParts.Shared("shaft cage", Cage), new Vector3(2.2f, 0, 0));
        shaft.AddLamp(new Vector3(2.2f, 2.3f, -0.6f), Color.FromHex("#FFC27A"), 7.5f, 3.4f);
        shaft.AddLamp(new Vector3(2.2f, -1.2f, -1), Color.FromHex("#FFC27A"), 5, 1.2f);
        // Heights in Growths are the tops of the beams: a beam drawn at y + 1 = -7 is 0.3 thick,
        // so its top is at -6.85. If the beams in Walls move, these points no longer rest on them.
        foreach (var (index, at) in Growths.Index())
        {
            // The three growths below -4 get size 3 and the others 1.5. Size also drives the lamp:
            // 3 gives a lamp 1.5 up with range 12 and strength 3, and 1.5 gives 0.75, 6 and 1.5.
            // The -1 in z brings it out from the back wall.
            var size = at.Y < -4 ? 3 : 1.5f;
            shaft.AddMesh(VaultModels.Caps(index + 1, Rime * 0.8f), at, index * 70, size, TemplateParts.Emissive);
            shaft.AddLamp(at + new Vector3(0, size * 0.5f, -1), Rime, size * 4, size);
        }

        // Has to come after the fog is set, because the background takes its colour. Parts that
        // fade out at the end of the fog then merge into the backdrop without an edge.
        var camera = scene
            .Create("camera")
            .AddComponent(
                new Camera
                {
                    FieldOfView = 42,
                    Backdrop = Backdrop.Color,
                    Background = graphics.Fog.Color,
                }
            );
        // Stands at z -8.4, outside the shaft, and looks in through the side at z -7, where Walls
        // draws nothing.
        camera.Transform.Position = new Vector3(-2.6f, 2.7f, -8.4f);
        camera.Transform.LookAt(new Vector3(-0.1f, -0.15f, 0));
    }

    static void Walls(MeshBuilder mesh)
    {
        // Seven bays of 2 make 14, which is twice Reach. A different Reach needs a different
        // count, or the walls no longer meet at the corners.
        const int bays = 7;
        for (var level = -9; level < 6; level++)
        for (var i = 0; i < bays; i++)
        {
            // Centres the bays: i from 0 to 6 gives -6 to 6 in steps of 2. The blocks are 1.92
            // wide on that grid, which leaves joints of 0.08.
            var (along, y) = ((i - (bays - 1) / 2f) * 2, level * 2f);
            // The shade depends on bay and level only, so the three walls show the same pattern,
            // with the side walls a tenth darker.
            var shade = FloorPlan.Concrete * (0.62f + MeshBuilder.Scatter(new Vector3(i, level, 0), 3).X * 0.09f);
            mesh.Block(shade, new(along, y, Reach), new(1.92f, 1.92f, 0.5f));
            mesh.Block(shade * 0.9f, new(Reach, y, along), new(0.5f, 1.92f, 1.92f));
            mesh.Block(shade * 0.9f, new(-Reach, y, along), new(0.5f, 1.92f, 1.92f));
        }

        // Beams at y -15, -11 and so on up to 9, along the back and both sides. Growths relies on
        // these heights.
        for (var y = -16f; y < 12; y += 4)
        {
            mesh.Block(Palette.Rust * 0.8f, new(0, y + 1, Reach - 0.4f), new(2 * Reach, 0.3f, 0.35f));
            foreach (var x in (ReadOnlySpan<float>)[-Reach + 0.4f, Reach - 0.4f])
                mesh.Block(Palette.Rust * 0.8f, new(x, y + 1, 0), new(0.35f, 0.3f, 2 * Reach));
        }

        foreach (var (x, radius) in (ReadOnlySpan<(float, float)>)[(-5.4f, 0.28f), (-4.7f, 0.16f), (5.6f, 0.22f)])
            mesh.Pole(Carpentry.Iron * 1.6f, new(x, -18, Reach - 0.7f), new(x, 12, Reach - 0.7f), radius, 7);
        // Tube takes no colour, so it has to be set before the roots are drawn.
        mesh.Color = VaultModels.Rime * 0.7f;
        for (var root = 0; root < 7; root++)
        {
            // Each root climbs from -16 in nine points. root * 3 % 4 runs 0, 3, 2, 1, 0, 3, 2, so
            // the step is 1.2, 2.25, 1.9 or 1.55 and the tips end at different heights: root 0 at
            // -6.4, root 1 at 2. The radii need one entry per point and shrink from 0.3 to 0.044,
            // so they stay above zero.
            var foot = new Vector3(root * 2.1f - 6.4f, -16, Reach - 0.5f);
            mesh.Tube(
                [
                    .. Enumerable
                        .Range(0, 9)
                        .Select(i =>
                            foot
                            + new Vector3(MathF.Sin(i * 1.1f + root * 2) * 0.8f, i * (1.2f + root * 3 % 4 * 0.35f), 0)
                        ),
                ],
                [.. Enumerable.Range(0, 9).Select(static i => 0.3f - i * 0.032f)],
                5
            );
        }
    }

    /// <summary>An open cage on four cables, between its rails.</summary>
    static void Cage(MeshBuilder mesh)
    {
        mesh.Block(Carpentry.Steel * 0.8f, default, new(3, 0.14f, 2.4f));
        VaultModels.Stripes(mesh, new(0, 0.08f, -1.05f), 2.9f);
        mesh.Block(Palette.Rust, new(0, 3.1f, 0), new(3.1f, 0.2f, 2.5f));
        foreach (var (x, z) in Carpentry.Corners(new Vector2(1.4f, 1.1f)))
        {
            mesh.Block(Palette.Rust, new(x, 1.55f, z), new(0.15f, 3.1f, 0.15f));
            // The cables start at 3.2, the upper face of the roof, and stand closer together than
            // the posts, at 0.4 of their distance from the middle.
            mesh.Pole(Carpentry.Soot, new(x * 0.4f, 3.2f, z * 0.4f), new(x * 0.4f, 16, z * 0.4f), 0.045f, 4);
        }

        // Each of the five bays gets a cross. With lean 0 the first rod runs from x -1.4 to -0.84,
        // with 0.56 from -0.84 back to -1.4. Five bays of 0.56 fill the 2.8 between the posts.
        for (var i = 0; i < 5; i++)
            foreach (var lean in (ReadOnlySpan<float>)[0, 0.56f])
                mesh.Pole(
                    Metals.Brass,
                    new(i * 0.56f - 1.4f + lean, 0.1f, 1.1f),
                    new(i * 0.56f - 0.84f - lean, 1.5f, 1.1f),
                    0.03f,
                    4
                );
        // Each rail is 34 long around y -2, so it runs from -19 to 15. At x 1.75 it clears the
        // roof, which ends at 1.55.
        foreach (var x in (ReadOnlySpan<float>)[-1.75f, 1.75f])
            mesh.Block(Carpentry.Iron * 1.5f, new(x, -2, 0.4f), new(0.16f, 34, 0.24f));
        mesh.Turned(Palette.Amber * 1.3f, new(0, 2.62f, 0), 7, new(0.1f, 0), new(0.16f, 0.1f), new(0.14f, 0.36f));
    }
}
