using System.Numerics;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Drawing;

[Collection("Window")]
public sealed class PictureTests : DrawnScene
{
    static readonly Color Red = new(1, 0, 0);
    static readonly Color Blue = new(0, 0, 1);

    /// <summary>Adds a fully emissive mesh.</summary>
    MeshRenderer Put(Mesh mesh, Vector3 position, Color color)
    {
        var obj = World.Scene.Create("thing");
        obj.Transform.Position = position;
        return obj.AddComponent(new MeshRenderer(mesh, new Material("lit") { Color = color, Glow = 1 }));
    }

    static Mesh Box(float size = 2)
    {
        var builder = new MeshBuilder();
        builder.Box(default, new Vector3(size));
        return builder.Build("box");
    }

    /// <summary>Names the colour of the pixel at a world position.</summary>
    string At(Picture picture, Vector3 point)
    {
        var pixel = Camera.WorldToScreen(point);
        var color = picture[(int)pixel.X, (int)pixel.Y];
        return color switch
        {
            { R: > 0.5f, B: < 0.5f } => "red",
            { B: > 0.5f, R: < 0.5f } => "blue",
            { R: > 0.3f, B: > 0.3f } => "both",
            _ => "black",
        };
    }

    [Fact]
    public void AxesAreNotMirroredAndBackFacesAreCulled()
    {
        Put(Box(), new Vector3(3, 0, 0), Red);
        Put(Box(), new Vector3(0, 2, 0), Blue);
        var clockwise = new MeshBuilder();
        clockwise.Triangle(new Vector3(-1, -1, 0), new Vector3(0, 1, 0), new Vector3(1, -1, 0));
        Put(clockwise.Build("front"), new Vector3(-3, 0, 0), Red);
        var other = new MeshBuilder();
        other.Triangle(new Vector3(-1, -1, 0), new Vector3(1, -1, 0), new Vector3(0, 1, 0));
        Put(other.Build("back"), new Vector3(-6, 0, 0), Red);

        var picture = Test.TakePicture();
        Assert.Equal("red", At(picture, new Vector3(3, 0, 0)));
        Assert.Equal("blue", At(picture, new Vector3(0, 2, 0)));
        Assert.Equal("red", At(picture, new Vector3(-3, 0, 0)));
        Assert.Equal("black", At(picture, new Vector3(-6, 0, 0)));
        Assert.True(picture[picture.Width / 2, picture.Height - 30].B > 0.5f, "up is not up");
    }

    [Fact]
    public void RenderersFollowTheirObjectMeshAndMaterial()
    {
        var mesh = Box();
        var first = Put(mesh, new Vector3(-4, 0, 0), Red);
        var second = first.Object.Scene!.Create("second").AddComponent(new MeshRenderer(mesh, first.Material!));
        second.Transform.Position = new Vector3(4, 0, 0);
        Test.Tick();
        Assert.Equal(1, World.Graphics.Statistics.DrawCalls);
        Assert.Equal(2, World.Graphics.Statistics.Instances);

        second.Transform.Position = new Vector3(0, 0, 0);
        first.OwnMaterial().Color = Blue;
        var picture = Test.TakePicture();
        Assert.Equal("blue", At(picture, new Vector3(-4, 0, 0)));
        Assert.Equal("red", At(picture, default));
        Assert.Equal("black", At(picture, new Vector3(4, 0, 0)));

        first.Object.Layer = Layers.Interface;
        second.Overrides = new ShaderValues();
        second.Overrides.Set("_Color", Blue);
        picture = Test.TakePicture();
        Assert.Equal("black", At(picture, new Vector3(-4, 0, 0)));
        Assert.Equal("blue", At(picture, default));

        second.Object.Active = false;
        Assert.Equal("black", At(Test.TakePicture(), default));
    }

    [Fact]
    public void RenderTextureCanBeUsedByAMaterial()
    {
        var inner = World.Scene.Create("inner").AddComponent<Camera>();
        inner.Enabled = false;
        inner.Backdrop = Backdrop.Color;
        inner.Mask = Layers.Mask(Layers.Effects);
        inner.Transform.Position = new Vector3(0, 0, -10);
        inner.Target = new RenderTexture("inner", 64, 64, samples: 4);
        Put(Box(8), default, Blue).Object.Layer = Layers.Effects;

        Camera.Mask = Layers.Mask(Layers.Default);
        Put(Box(), default, Color.White).Material!.Texture = inner.Target;
        World.Graphics.CameraRendering += camera =>
        {
            if (camera == Camera)
                inner.Draw();
        };
        Assert.Equal("blue", At(Test.TakePicture(), default));
        Assert.True(inner.Capture(10, 10)[5, 5].B > 0.5f);
    }

    [Fact]
    public void ThrowingPreRenderHandlerSkipsOnlyItsCamera()
    {
        var second = World.Scene.Create("second").AddComponent<Camera>();
        (second.Order, second.Backdrop, second.Background) = (1, Backdrop.Color, Blue);
        World.Graphics.CameraRendering += camera =>
        {
            if (camera == Camera)
                throw new InvalidOperationException("on purpose");
        };
        Assert.Equal("blue", At(Test.TakePicture(), default));
        Assert.Equal("on purpose", Assert.Single(Test.TakeExceptions()).Message);
    }

    [Fact]
    public void ShadowsFollowStaticAndMovingCasters()
    {
        Camera.Transform.Position = new Vector3(0, 12, 0);
        Camera.Transform.Rotation = Angles.ToRotation(90, 0, 0);
        var ground = new MeshBuilder();
        ground.Box(new Vector3(0, -1, 0), new Vector3(20, 2, 20));
        Put(ground.Build("ground"), default, Color.White).Material!.Glow = 0;
        var box = Put(Box(1), new Vector3(0, 2, 0), Color.White);
        // Casters count as static only once more than eight of them stand still.
        for (var i = 0; i < 9; i++)
            Put(Box(1), new Vector3(i - 4, 2, 3), Color.White);
        var sun = World.Scene.Create("sun").AddComponent<SunLight>();
        sun.Transform.Rotation = Angles.ToRotation(45, 90, 0);

        // It shines towards +x, so the shadow lies two metres to the right of the box.
        float Light(Picture picture, float x) =>
            Camera.WorldToScreen(new Vector3(x, 0, 0)) is var at ? picture[(int)at.X, (int)at.Y].G : 0;
        bool IsDark(Picture picture, float x) => Light(picture, x) < Light(picture, -4) * 0.8f;
        var picture = Test.TakePicture();
        Assert.True(IsDark(picture, 2) && !IsDark(picture, -2));

        // Match the screenshot's shadow map size, so that the cached map is reused.
        World.Graphics.Shadows.Size = 2048;
        // A static caster must leave no stale shadow when it moves or is disabled.
        for (var i = 0; i < 80; i++)
            Test.Tick();
        Assert.True(IsDark(Test.TakePicture(), 2));
        foreach (var x in (float[])[1.5f, 2.5f])
        {
            box.Transform.Position = new Vector3(x, 2, 0);
            Test.Tick();
            picture = Test.TakePicture();
            Assert.True(IsDark(picture, x + 2) && !IsDark(picture, x + 0.4f), $"moved to {x}");
        }
        for (var i = 0; i < 80; i++)
            Test.Tick();
        box.Object.Active = false;
        Test.Tick();
        picture = Test.TakePicture();
        Assert.False(IsDark(picture, 4.5f));

        box.Object.Active = true;
        World.Graphics.Shadows.Enabled = false;
        picture = Test.TakePicture();
        Assert.Equal(Light(picture, -2), Light(picture, 2), 0.05f);
    }

    [Fact]
    public void MirroredViewFlipsWinding()
    {
        var front = new MeshBuilder();
        front.Triangle(new Vector3(-1, -1, 0), new Vector3(0, 1, 0), new Vector3(1, -1, 0));
        Put(front.Build("front"), new Vector3(3, 0, 0), Red);
        var plain = Camera.View;
        Camera.ViewOverride = Matrix4x4.CreateScale(-1, 1, 1) * plain;
        var picture = Test.TakePicture();
        Assert.Equal("red", At(picture, new Vector3(3, 0, 0)));
        Camera.ViewOverride = plain;
        Assert.Equal("black", At(picture, new Vector3(3, 0, 0)));
    }

    [Fact]
    public void ReplacementShaderDrawsOnlyTaggedMaterials()
    {
        var marked = Put(Box(), new Vector3(-3, 0, 0), Red);
        marked.Material!.SetTag("XRay", "Empty");
        Put(Box(), new Vector3(3, 0, 0), Red);
        Camera.OnlyTag = "XRay";
        Camera.Replacement = new Material("unlit");
        var picture = Test.TakePicture();
        Assert.Equal("red", At(picture, new Vector3(-3, 0, 0)));
        Assert.Equal("black", At(picture, new Vector3(3, 0, 0)));
    }

    [Fact]
    public void OrderOverridesTransparentDepthSorting()
    {
        var near = Put(Box(), new Vector3(0, 0, -3), Red);
        var far = Put(Box(4), default, Blue);
        near.Material!.Blend = far.Material!.Blend = Blend.Transparent;
        Assert.Equal("red", At(Test.TakePicture(), default));
        far.Order = 1;
        Assert.Equal("blue", At(Test.TakePicture(), default));
    }

    [Fact]
    public void CopyScreenCapturesEarlierCameras()
    {
        World.Screen.Resize(new Vector2(320, 180));
        Camera.Mask = Layers.Mask(Layers.Default);
        // Left half red, right half black.
        Put(Box(20), new Vector3(-10, 0, 12), Red);
        var copy = new RenderTexture("copy", 2, 1) { Smooth = false };
        var second = World.Scene.Create("second").AddComponent<Camera>();
        (second.Order, second.Backdrop, second.Mask) = (1, Backdrop.Picture, Layers.Mask(Layers.Effects));
        // Screen-space projection: a 40-pixel block in the lower left corner.
        second.ViewOverride = Matrix4x4.Identity;
        second.ProjectionOverride = Camera.Orthographic(320, 180, -1, 1) * Matrix4x4.CreateTranslation(-1, -1, 0);
        var block = World.Scene.Create("block");
        block.Layer = Layers.Effects;
        (block.Transform.Position, block.Transform.LocalScale) = (new Vector3(20, 20, 0), new Vector3(40, 40, 1));
        block.AddComponent(new MeshRenderer(Mesh.Square, new Material("unlit") { Texture = copy }));
        World.Graphics.CameraRendering += camera =>
        {
            if (camera == second)
                World.Graphics.CopyScreen(copy);
        };
        var picture = Test.TakePicture();
        Assert.Equal(
            ("red", "red", "black", "red"),
            (Color(picture, 1, 20), Color(picture, 19, 20), Color(picture, 21, 20), Color(picture, 60, 20))
        );

        static string Color(Picture picture, int x, int y) => picture[x, y].R > 0.5f ? "red" : "black";
    }

    [Fact]
    public void OutlineDrawsOnlyOccludedPixels()
    {
        Put(Box(), new Vector3(0, 0, -3), Blue);
        var hero = Put(Box(4), default, Blue);
        hero.Material!.Order = 2;
        var outline = new Material("unlit")
        {
            Color = Red,
            IsOutline = true,
            Order = 1,
        };
        hero.Object.AddComponent(new MeshRenderer(hero.Mesh!, outline));
        var picture = Test.TakePicture();
        Assert.Equal("red", At(picture, default));
        Assert.Equal("blue", At(picture, new Vector3(1.8f, 0, -2)));
    }

    [Fact]
    public void CopyBlitsThroughAMaterial()
    {
        var from = new Texture("from", 1, 2, [255, 255, 255, 255, 0, 0, 0, 255]) { Smooth = false, Repeats = false };
        var (first, second) = (new RenderTexture("first", 4, 4), new RenderTexture("second", 4, 4));
        World.Graphics.Copy(from, first, new Material("copy") { Color = Blue });
        World.Graphics.Copy(first, second, new Material("copy"));
        var picture = World.Graphics.Read(second);
        Assert.Equal(Blue, picture[0, 0]);
        Assert.Equal(Color.Black, picture[3, 3]);
    }

    [Theory]
    [InlineData("lit")]
    [InlineData("unlit")]
    [InlineData("grass")]
    [InlineData("water")]
    [InlineData("sky")]
    public void ShadersCompileWithKeywordsOnAndOff(string shader)
    {
        var messages = new List<string>();
        void OnLog(LogLevel level, string text) => messages.Add(text);
        Log.Written += OnLog;
        World.Scene.Create("sun").AddComponent<SunLight>();
        var material = new Material(shader) { Texture = new Texture("white", 4, 4) };
        var obj = Put(Box(), default, Blue);
        obj.Material = material;
        Test.Tick();
        foreach (
            var keyword in (string[])
                ["SKINNED", "RIBBON", "SWAY", "ROUND", "DISSOLVE", "RIM", "LIGHTS_2", "LIGHTS_4", "LIGHTS_8"]
        )
            material.SetKeyword(keyword, true);
        World.Graphics.Fog.Enabled = true;
        Test.Tick();
        World.Graphics.Shadows.Soft = false;
        Test.Tick();
        Log.Written -= OnLog;
        Assert.DoesNotContain(messages, text => text.Contains(shader));
    }

    [Fact]
    public void RenderingSurvivesAnyWindowSizeAndRenderScale()
    {
        Put(Box(), default, Red);
        foreach (
            var (width, height, resolution) in ((int, int, float)[])
                [(1, 1, 1), (0, 0, 1), (900, 2, 0.3f), (320, 180, 0.5f)]
        )
        {
            World.Screen.Resize(new Vector2(width, height));
            World.Graphics.Resolution = resolution;
            Test.Tick();
        }
        Assert.Equal("red", At(Test.TakePicture(), default));
    }

    [Fact]
    public void UnknownShaderRendersMagenta()
    {
        Put(Box(), default, Blue).Material = new Material("no such shader");
        Assert.Equal("both", At(Test.TakePicture(), default));
    }
}
