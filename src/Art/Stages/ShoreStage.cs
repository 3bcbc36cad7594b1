/*
 * One outdoor scene is assembled from generated meshes, with the pond's outline as its common
 * rule. ToShore gives the signed distance to the water's edge, and the land's height, its colours,
 * the reeds and the plants all derive from it, so changing it moves everything together. Build
 * adds the parts to the world one by one, then the sun and camera. Reeds and Blades draw from the
 * one seeded random source, so the order of their calls is part of the result.
 */
using System.Numerics;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>Procedural meshes used by locations: a pond with reeds, a roofed store and ground markers.</summary>
public sealed class ShoreStage : Stage
{
    /// <summary>
    /// Side length of the land; reeds are also sought across this span, from -50 to 50 on each
    /// axis.
    /// </summary>
    const float Size = 100;

    /// <summary>Height of the dry land in metres.</summary>
    const float Bank = 0.2f;

    static readonly Material Lit = new("lit", "shore");

    /// <summary>
    /// The fixed seed repeats the same reeds for each new stage. An extra draw anywhere changes all
    /// that follow, and a second Build on one instance carries on the sequence.
    /// </summary>
    readonly RandomSource random = new(11);

    public override string Name => "shore";

    public override void Build(World world)
    {
        Land().MoveTo(world.Scene);
        var water = ProceduralMeshHelper.CreateEmptySceneObject(
            new Material("water", "pond") { Blend = Blend.Transparent },
            "water",
            "Water"
        );
        ProceduralMeshHelper.GeneratePlaneMesh(water, 16, 24);
        // The water lies at -0.25, a height the land reaches where ToShore is -1, so the visible
        // waterline is about a metre inside the zero line.
        water.Transform.Position = new Vector3(2, -0.25f, 4);
        water.MoveTo(world.Scene);
        Reeds().MoveTo(world.Scene);
        var meadow = world.Scene.Create("meadow");
        meadow.Transform.Position = new Vector3(0, Bank, 0);
        // The value turns positive 0.9 m from the shore, just past the 0.8 m where the slope
        // levels off at Bank, the height at which the meadow is placed.
        Grass.Sow(meadow, 60, 3, static at => ToShore(at.X, at.Z) / 6 - 0.15f);
        Litter.Strew(meadow, 60, 4, static at => at.Length() > 16, static at => ToShore(at.X, at.Z) > 4);
        Forest.Grow(world.Scene.Create("forest"), 16, 48, 330, seed: 4, static at => at.Z < -8);
        Store(world.Scene.Create("store"));
        Mark(world.Scene, ProceduralMeshHelper.GenerateCircleMesh(90, 0.3f, 3), new Vector3(-4.5f, 0.3f, -6), 30);
        Mark(world.Scene, ProceduralMeshHelper.GenerateArrowMesh(new Vector2(0.4f, 3)), new Vector3(-6, 0.3f, -5), -60);

        var sun = world.Scene.Create("sun");
        sun.Transform.Rotation = Daylight.RotationAt(16);
        Daylight.At(16).Apply(world.Graphics, sun.AddComponent<SunLight>());
        var camera = world.Scene.Create("camera");
        camera.Transform.Position = new Vector3(-3, 7, -17);
        camera.Transform.LookAt(new Vector3(0.5f, 0, -1));
        camera.AddComponent(new Camera { FieldOfView = 40 });
    }

    /// <summary>Signed distance to the shore in metres; negative in the pond.</summary>
    static float ToShore(float x, float z) => new Vector2(x - 2, z - 4).Length() - 8 + MathF.Sin(x * 0.9f) * 0.8f;

    /// <summary>
    /// The ground rises by 0.25 per metre between two limits: it is flat at 0.2 from 0.8 m outside
    /// the shore, and flat at -1 from 4 m inside it.
    /// </summary>
    static float HeightAt(float x, float z) => Math.Clamp(ToShore(x, z) * 0.25f, -1, Bank);

    static Color ColorAt(Vector3 at)
    {
        // The product of sines is scaled into 0 to 1, giving broad patches of two greens. The
        // sand's factor is 0 at a height of -0.75 and passes 1 just above zero. Green takes over
        // from sand between about 0.83 m and 2.5 m from the shore.
        var dry = MathF.Sin(at.X * 0.33f) * MathF.Sin(at.Z * 0.27f + 1) * 0.5f + 0.5f;
        var green = Color.Lerp(Color.FromHex("#5E6B41"), Color.FromHex("#7C7A4A"), dry);
        var sand = Color.Lerp(Palette.Slate, Color.FromHex("#8A7A58"), at.Y * 1.2f + 0.9f);
        return Color.Lerp(sand, green, ToShore(at.X, at.Z) * 0.6f - 0.5f);
    }

    static SceneObject Land()
    {
        var land = ProceduralMeshHelper.CreateEmptySceneObject(Lit, "land", "Ground");
        var mesh = ProceduralMeshHelper.GeneratePlaneMeshWithOffset(land, 100, Size);
        // Heights are written into a copy of the positions, so SetPositions has to put them back.
        // Colours are computed after the loop because ColorAt reads the new height. Normals and
        // bounds come last, since those of the flat plane no longer fit.
        var positions = mesh.Positions.ToArray();
        foreach (ref var at in positions.AsSpan())
            at.Y = HeightAt(at.X, at.Z);
        mesh.SetPositions(positions);
        mesh.SetColors(Array.ConvertAll(positions, ColorAt));
        mesh.RecalculateNormals();
        mesh.RecalculateBounds();
        land.GetComponent<MeshRenderer>()!.ReceivesShadow = true;
        return land;
    }

    SceneObject Reeds()
    {
        var material = new Material("grass", "reeds")
        {
            Color = Palette.Moss * 0.8f,
            VisibleSides = Sides.Both,
            Texture = Blades(),
        };
        material.SetKeyword("TEXTURED", true);
        material.Values.Set("_TipColor", Color.FromHex("#C2B27C"));
        var reeds = ProceduralMeshHelper.CreateEmptySceneObject(material, "reeds", "Default");
        var tufts = new List<ProceduralMeshHelper.GrassInfo>();
        // Random spots are drawn until 500 fall where the ground is between -0.5 and 0, the strip
        // from 2 m inside the shore up to its edge. The loop ends only because such a strip
        // exists, so keep one when changing HeightAt.
        while (tufts.Count < 500)
        {
            var at = new Vector3(random.Range(-Size, Size) / 2, 0, random.Range(-Size, Size) / 2);
            at.Y = HeightAt(at.X, at.Z);
            if (at.Y is > -0.5f and < 0)
                tufts.Add(
                    new()
                    {
                        Position = at,
                        Rotation = Angles.FromYaw(random.Range(0f, 360f)),
                        Scale = new Vector3(0.9f, random.Range(0.8f, 1.5f), 1),
                        Tiling = [2, 1],
                    }
                );
        }
        ProceduralMeshHelper.GenerateGrassMesh(reeds, tufts);
        return reeds;
    }

    /// <summary>A texture atlas of two tufts of white blades, some with a brown head.</summary>
    Texture Blades()
    {
        // The image is 256 by 128 with four bytes per pixel. Blades 0 to 7 stand in the left tile
        // and 8 to 15 in the right, matching the tiling of 2 by 1 given to the tufts. Pixels no
        // blade covers stay zero and so fully transparent.
        const int size = 128;
        var pixels = new byte[size * 2 * size * 4];
        for (var blade = 0; blade < 16; blade++)
        {
            var foot = blade / 8 * size + random.Range(14, size - 22);
            var lean = random.Range(-0.12f, 0.12f);
            var height = random.Range(size / 2, size);
            for (var y = 0; y < height; y++)
            {
                // Every fourth blade has a head, 7 wide over its top 25 rows. Elsewhere the width
                // tapers from 8 at the foot to just over 2 at the tip.
                var isHead = blade % 4 == 0 && y > height - 26;
                var width = isHead ? 7 : 2 + 6 * (1 - (float)y / height);
                for (var x = 0; x < width; x++)
                {
                    // The centre shifts by lean times y, so a lean of 0.1 moves it 10 pixels at
                    // row 100. Filling with 255 also sets alpha, which the brown of a head leaves
                    // alone.
                    var pixel = pixels.AsSpan(((int)(foot + x - width / 2 + lean * y) + y * size * 2) * 4, 4);
                    pixel.Fill(255);
                    if (isHead)
                        (pixel[0], pixel[1], pixel[2]) = (120, 78, 60);
                }
            }
        }
        return new Texture("blades", size * 2, size, pixels);
    }

    static void Store(SceneObject store)
    {
        store.Transform.Position = new Vector3(5, 0.2f, -6.5f);
        store.Transform.Yaw = 20;
        store.AddComponent(new MeshRenderer { Material = Lit });
        var post = new MeshBuilder { Color = Timber.Wood * 0.8f };
        post.Post(Vector3.Zero, new Vector3(0, 2, 0), 0.12f, 0.1f);
        var (wood, crate) = (post.Build("post"), Stores.Crate());
        // The index gives the four corners: i % 2 picks x as -2 or 2, and i / 2 picks z as -1.5 or
        // 1.5, so i = 3 stands at (2, 1.5).
        for (var i = 0; i < 4; i++)
            Put(wood, new Vector3(i % 2 * 4 - 2, 0, i / 2 * 3 - 1.5f));
        Put(crate, new Vector3(-1.4f, 0, 0.7f));
        Put(crate, new Vector3(-0.5f, 0, 0.8f));
        Put(Stores.Barrel(), new Vector3(-1.3f, 0, -0.4f));
        Put(Stores.Sack(), new Vector3(-0.4f, 0, -0.2f));
        Put(Stores.Woodpile(), new Vector3(1, 0, 0.6f));
        // Combining runs once all parts are children of the store and before the roof is added, so
        // the roof keeps its own object and board texture.
        ProceduralMeshHelper.CombineMesh(store, includeInactive: false);
        ProceduralMeshHelper
            .CreateRoofSceneObjectWithMesh(
                "roof",
                2.02f,
                new Material("lit", "roof") { Texture = Boards() },
                [new Bounds(Vector3.Zero, new Vector3(2.3f, 1, 1.8f))]
            )
            .SetParent(store);

        // Positions are local to the store, so the parts follow its place and its turn of 20
        // degrees.
        void Put(Mesh mesh, Vector3 at)
        {
            var part = new SceneObject(mesh.Name, store);
            part.Transform.LocalPosition = at;
            part.AddComponent(new MeshRenderer(mesh, Lit));
        }
    }

    static Texture Boards()
    {
        const int size = 64;
        var pixels = new byte[size * size * 4];
        for (var at = 0; at < size * size; at++)
        {
            // Boards are 8 rows high, and the first row of each is darkened as a seam. The others
            // take one of four shades, 0.8, 0.88, 0.96 or 1.04, by board number. Pixel 1000 is in
            // image row 15, which is board 1, row 7, shade 0.88.
            var (board, row) = (at / size / 8, at / size % 8);
            var color = Timber.Wood * (row == 0 ? 0.5f : 0.8f + board * 5 % 4 * 0.08f);
            var ((r, g, b, a), offset) = ((Color32)color, at * 4);
            (pixels[offset], pixels[offset + 1], pixels[offset + 2], pixels[offset + 3]) = (r, g, b, a);
        }
        return new Texture("boards", size, size, pixels);
    }

    static void Mark(Scene scene, Mesh mesh, Vector3 at, float yaw)
    {
        var material = new Material("unlit", "mark")
        {
            Color = Palette.Amber.WithAlpha(0.6f),
            Blend = Blend.Transparent,
        };
        var mark = ProceduralMeshHelper.CreateEmptySceneObject(material, mesh.Name, "Effects");
        // The object is created without a shape, so the finished mesh is assigned here, and the
        // pose is set before the object joins the scene.
        mark.GetComponent<MeshRenderer>()!.Mesh = mesh;
        mark.Transform.SetLocalPose(at, Angles.FromYaw(yaw));
        mark.MoveTo(scene);
    }
}
