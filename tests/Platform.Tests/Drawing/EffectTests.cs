/*
 * Draws small scenes in a real window and reads back pixels to check skinning, cutaway shading,
 * lines, trails, particles and blending. The base class supplies a black scene seen from z = -10,
 * so anything bright in a picture was drawn by the test itself. Most tests place an object, ask
 * IsBrightAt whether a world position is lit, change something and ask again. Values set on
 * World.Graphics reach the shaders of the whole scene, while those on a material apply to its own
 * objects.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Drawing;

/// <summary>
/// Tests in one xunit collection do not run in parallel, so the classes that share this name never
/// use their windows at the same time.
/// </summary>
[Collection("Window")]
public sealed class EffectTests : DrawnScene
{
    static readonly Material Bright = new("unlit");

    /// <summary>
    /// Takes a new picture on every call, so changes made since the last one are seen without a
    /// tick. The position is taken in the plane z = 0.
    /// </summary>
    bool IsBrightAt(float x, float y)
    {
        var at = Camera.WorldToScreen(new Vector3(x, y, 0));
        return Test.TakePicture()[(int)at.X, (int)at.Y].G > 0.5f;
    }

    /// <summary>
    /// Moves the object from x = 0 to 2.7 with a tick after each step, because a trail is laid as
    /// time passes. The tests then look at x = 2, which lies on this path.
    /// </summary>
    void Swing(Trail trail)
    {
        for (var i = 0; i < 10; i++)
        {
            trail.Transform.Position = new Vector3(i * 0.3f, 0, 0);
            Test.Tick();
        }
    }

    [Fact]
    public void SkinnedMeshFollowsItsBones()
    {
        var builder = new MeshBuilder();
        builder.Box(new Vector3(0, 0.5f, 0), Vector3.One);
        builder.Bone = 1;
        builder.Box(new Vector3(0, 2.5f, 0), Vector3.One);
        var mesh = builder.Build("body");
        // A bind pose takes a vertex from mesh space into the space of its bone. The head rests at
        // y = 2, so its matrix moves the upper box down by 2.
        mesh.BindPoses = [Matrix4x4.Identity, Matrix4x4.CreateTranslation(0, -2, 0)];

        var body = World.Scene.Create("body");
        var head = new SceneObject("head", body);
        head.Transform.LocalPosition = new Vector3(0, 2, 0);
        body.AddComponent(new SkinnedRenderer(mesh, [body.Transform, head.Transform], Bright));
        Assert.True(IsBrightAt(0, 0.5f));
        Assert.True(IsBrightAt(0, 2.8f));

        // Turning by -90 degrees about z swings the box from above the head joint to its right:
        // its centre goes from (0, 2.5) to (0.5, 2).
        head.Transform.LocalRotation = Angles.ToRotation(0, 0, -90);
        Assert.False(IsBrightAt(0, 2.8f));
        Assert.True(IsBrightAt(0.5f, 2));
        body.Transform.Position = new Vector3(-3, 0, 0);
        Assert.True(IsBrightAt(-2.5f, 2));
        Assert.True(IsBrightAt(-3, 0.5f));
        Assert.False(IsBrightAt(0, 0.5f));
    }

    [Fact]
    public void SwellingMorphsOnlyItsOwnRenderer()
    {
        var builder = new MeshBuilder();
        builder.Box(default, Vector3.One);
        var mesh = builder.Build("body");
        // A skinned renderer needs weights, so every vertex is tied fully to the single bone.
        mesh.SetWeights(Array.ConvertAll(mesh.Positions.ToArray(), static _ => BoneWeights.Rigid(0)));
        mesh.SetSwelling(Array.ConvertAll(mesh.Positions.ToArray(), static corner => corner * 2));
        var (thin, fat) = (World.Scene.Create("thin"), World.Scene.Create("fat"));
        thin.Transform.Position = new Vector3(-3, 0, 0);
        thin.AddComponent(new SkinnedRenderer(mesh, [thin.Transform], Bright));
        var body = fat.AddComponent(new SkinnedRenderer(mesh, [fat.Transform], Bright));
        Assert.False(IsBrightAt(0.8f, 0));
        body.Swelling = 0.5f;
        Assert.True(IsBrightAt(0.8f, 0));
        Assert.False(IsBrightAt(1.3f, 0));
        // The thin box stands at x = -3, so -2.2 is the same 0.8 from its centre that is now
        // bright on the fat one. The amount of swelling belongs to the renderer, though both share
        // the mesh.
        Assert.False(IsBrightAt(-2.2f, 0));
    }

    /// <summary>
    /// The camera is at z = -10, so z = -2 lies before the centre and z = 2 behind it. The tree is
    /// invisible at the centre, half drawn 1.5 to the side and solid at 3.3. Low parts, as at y =
    /// -0.9, stay solid too.
    /// </summary>
    [Theory]
    [InlineData(0, 0, -2, 0)]
    [InlineData(1.5f, 0, -2, 8)]
    [InlineData(3.3f, 0, -2, 16)]
    [InlineData(0, -0.9f, -2, 16)]
    [InlineData(0, 0, 2, 16)]
    public void TreeIsSeeThroughOnlyBeforeTheCutawayCentre(float x, float y, float z, int pixels)
    {
        var builder = new MeshBuilder();
        builder.Box(new Vector3(0, 0, z), new Vector3(8, 8, 0.1f));
        // The glow makes the surface bright without depending on the scene's lights. The wall test
        // below does the same.
        var material = new Material("lit") { Glow = 5 };
        material.SetKeyword("CUTAWAY", true);
        World.Scene.Create("tree").AddComponent(new MeshRenderer(builder.Build("tree"), material));
        World.Graphics.Values.Set("_Cutaway", new Vector4(0, 0, 0, 3));

        var (at, picture) = (Camera.WorldToScreen(new Vector3(x, y, z)), Test.TakePicture());
        // Counts the lit pixels in a block of 4 × 4, since partial visibility is drawn as a
        // pattern of whole pixels: half visible means 8 of 16.
        var drawn = Enumerable.Range(0, 16).Count(i => picture[(int)at.X - 2 + i % 4, (int)at.Y - 2 + i / 4].G > 0.5f);
        Assert.Equal(pixels, drawn);
    }

    /// <summary>
    /// The wall is 2.2 high. Before the centre it keeps its foot at y = 0.3 but loses the part at
    /// 0.7, unless _IsBuilding is 1. Walls behind the centre, or 3 to the side, keep their full
    /// height.
    /// </summary>
    [Theory]
    [InlineData(0, -2, 0.3f, 0, true)]
    [InlineData(0, -2, 0.7f, 0, false)]
    [InlineData(0, -2, 0.7f, 1, true)]
    [InlineData(0, 2, 0.7f, 0, true)]
    [InlineData(3, -2, 0.7f, 0, true)]
    public void WallBeforeTheCutawayCentreIsLoweredToItsFoot(float x, float z, float y, float isBuilding, bool isDrawn)
    {
        var builder = new MeshBuilder();
        builder.Box(new Vector3(0, 1.1f, 0), new Vector3(2, 2.2f, 0.1f));
        var material = new Material("lit") { Glow = 5 };
        material.SetKeyword("CUTAWAY", true);
        material.Values.Set("_WallHeight", 2.2f);
        var wall = World.Scene.Create("wall");
        wall.AddComponent(new MeshRenderer(builder.Build("wall"), material));
        wall.Transform.Position = new Vector3(x, 0, z);
        World.Graphics.Values.Set("_Cutaway", new Vector4(0, 0, 0, 3));
        World.Graphics.Values.Set("_IsBuilding", isBuilding);

        var at = Camera.WorldToScreen(new Vector3(x, y, z));
        Assert.Equal(isDrawn, Test.TakePicture()[(int)at.X, (int)at.Y].G > 0.5f);
    }

    [Fact]
    public void LineFollowsItsPointsAndTrailFollowsItsObject()
    {
        var line = World.Scene.Create("line").AddComponent(new LineRenderer { Material = Bright });
        // A width of 0.5 reaches 0.25 to either side, so y = 2.5 lies clear of a line at y = 2.
        line.StartWidth = line.EndWidth = 0.5f;
        line.SetPoints([new Vector3(-3, 2, 0), new Vector3(3, 2, 0)]);
        Assert.True(IsBrightAt(0, 2));
        Assert.False(IsBrightAt(0, 2.5f));
        line.SetPoints([new Vector3(0, -2, 0), new Vector3(0, 0, 0)]);
        Assert.True(IsBrightAt(0, -1));
        Assert.False(IsBrightAt(0, 2));
        line.SetPoints([]);
        Assert.False(IsBrightAt(0, -1));

        var trail = World.Scene.Create("blade").AddComponent(new Trail { Material = Bright, Width = 1 });
        Swing(trail);
        Assert.True(IsBrightAt(2, 0));
        // The object now stands still for 0.7 s, long enough for the old part of the trail to
        // expire.
        for (var i = 0; i < 7; i++)
            Test.Tick(0.1);
        Assert.False(IsBrightAt(2, 0));
    }

    [Fact]
    public void ClearedTrailDisappearsAtOnce()
    {
        var trail = World.Scene.Create("blade").AddComponent(new Trail { Material = Bright, Width = 1 });
        Swing(trail);
        // Emission is switched off first, so the following tick cannot lay new points after the
        // clearing.
        trail.Emits = false;
        trail.Clear();
        Test.Tick();
        Assert.False(IsBrightAt(2, 0));
    }

    [Fact]
    public void ParticlesEmitAtTheirRateAndExpire()
    {
        // Emission lasts 1 s and a particle lives 0.6 s, so the last ones vanish at about 1.6 s.
        // The counts below rest on this and on a default tick of about 1/60 s.
        var look = new ParticleLook
        {
            Mesh = Mesh.Square,
            Material = Bright,
            Rate = 60,
            Bursts = [new Burst(0.5f, 20)],
            Duration = 1,
            Loops = false,
            Life = 0.6f,
        };
        var top = World.Scene.Create("fire");
        var particles = new SceneObject("sparks", top).AddComponent(new Particles(look) { PlayOnEnable = false });
        Test.Tick();
        Assert.False(particles.IsAlive);

        // Playing the system on the parent must start the one on the child as well. The child is
        // the one being counted.
        top.AddComponent(new Particles(look) { PlayOnEnable = false }).Play();
        for (var i = 0; i < 29; i++)
            Test.Tick();
        // 29 ticks at 60 particles per second give about 29, just before the burst at 0.5 s.
        Assert.InRange(particles.Count, 27, 30);
        for (var i = 0; i < 4; i++)
            Test.Tick();
        // After 33 ticks there are about 33 from the rate and 20 from the burst, and none is old
        // enough to expire.
        Assert.InRange(particles.Count, 50, 54);
        for (var i = 0; i < 40; i++)
            Test.Tick();
        // At about 1.2 s emission is over, but the last particles still live: IsPlaying and
        // IsAlive differ in this phase.
        Assert.True(particles.IsAlive);
        Assert.False(particles.IsPlaying);
        for (var i = 0; i < 40; i++)
            Test.Tick();
        Assert.False(particles.IsAlive);

        particles.Emits = false;
        particles.Play();
        Test.Tick(0.1);
        Assert.Equal(0, particles.Count);
        // The system kept playing while emission was off, so particles appear again without
        // another Play.
        particles.Emits = true;
        Test.Tick(0.1);
        Assert.NotEqual(0, particles.Count);
    }

    [Fact]
    public void TransparentObjectsBlendBackToFront()
    {
        // Red is created before blue in both calls, so a change in the result can only come from
        // their depths.
        Color Seen(float redAt, float blueAt)
        {
            MeshRenderer Pane(Color color, float z)
            {
                var obj = World.Scene.Create("pane");
                obj.Transform.Position = new Vector3(0, 0, z);
                obj.Transform.LocalScale = new Vector3(4);
                var glass = new Material("unlit") { Color = color.WithAlpha(0.7f), Blend = Blend.Transparent };
                return obj.AddComponent(new MeshRenderer(Mesh.Square, glass));
            }
            var (red, blue) = (Pane(new Color(1, 0, 0), redAt), Pane(new Color(0, 0, 1), blueAt));
            var picture = Test.TakePicture();
            // The panes must be gone at once, or they would show up in the picture of the next
            // call.
            red.Object.DestroyNow();
            blue.Object.DestroyNow();
            return picture[picture.Width / 2, picture.Height / 2];
        }

        var redFirst = Seen(1, 3);
        var blueFirst = Seen(3, 1);
        // The smaller z is nearer to the camera. With an alpha of 0.7 the near pane weighs 0.7 and
        // the far one 0.7 × 0.3 = 0.21, provided the far one is drawn first.
        Assert.True(redFirst.R > redFirst.B && blueFirst.B > blueFirst.R, $"{redFirst} {blueFirst}");
    }
}
