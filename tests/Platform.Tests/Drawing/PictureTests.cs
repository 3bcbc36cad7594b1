using System.Numerics;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Drawing;

[Collection("Window")]
public sealed class PictureTests : IDisposable
{
    static readonly Color Red = new(1, 0, 0);
    static readonly Color Blue = new(0, 0, 1);

    readonly TestWindow test = new();
    readonly Camera camera;

    public PictureTests()
    {
        camera = test.World.Scene.Create("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        camera.Backdrop = Backdrop.Color;
        test.World.Graphics.Fog.Enabled = false;
    }

    public void Dispose() => test.Dispose();

    /// <summary>Shows its colour, whatever the light.</summary>
    MeshRenderer Put(Mesh mesh, Vector3 position, Color color)
    {
        var thing = test.World.Scene.Create("thing");
        thing.Transform.Position = position;
        return thing.AddComponent(new MeshRenderer(mesh, new Material("lit") { Color = color, Glow = 1 }));
    }

    static Mesh Box(float size = 2)
    {
        var builder = new MeshBuilder();
        builder.Box(default, new Vector3(size));
        return builder.Build("box");
    }

    /// <summary>What is seen where a point of the world lies.</summary>
    string At(Picture picture, Vector3 point)
    {
        var place = camera.WorldToScreen(point);
        var color = picture[(int)place.X, (int)place.Y];
        return color switch
        {
            { R: > 0.5f, B: < 0.5f } => "red",
            { B: > 0.5f, R: < 0.5f } => "blue",
            { R: > 0.3f, B: > 0.3f } => "both",
            _ => "black",
        };
    }

    [Fact]
    public void NothingIsMirroredAndOnlyFrontsAreSeen()
    {
        Put(Box(), new Vector3(3, 0, 0), Red);
        Put(Box(), new Vector3(0, 2, 0), Blue);
        var clockwise = new MeshBuilder();
        clockwise.Triangle(new Vector3(-1, -1, 0), new Vector3(0, 1, 0), new Vector3(1, -1, 0));
        Put(clockwise.Build("front"), new Vector3(-3, 0, 0), Red);
        var other = new MeshBuilder();
        other.Triangle(new Vector3(-1, -1, 0), new Vector3(1, -1, 0), new Vector3(0, 1, 0));
        Put(other.Build("back"), new Vector3(-6, 0, 0), Red);

        var picture = test.TakePicture();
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
        test.Tick();
        Assert.Equal(1, test.World.Graphics.Statistics.DrawCalls);
        Assert.Equal(2, test.World.Graphics.Statistics.Instances);

        second.Transform.Position = new Vector3(0, 0, 0);
        first.OwnMaterial().Color = Blue;
        var picture = test.TakePicture();
        Assert.Equal("blue", At(picture, new Vector3(-4, 0, 0)));
        Assert.Equal("red", At(picture, default));
        Assert.Equal("black", At(picture, new Vector3(4, 0, 0)));

        first.Object.Layer = Layers.Interface;
        second.Overrides = new ShaderValues();
        second.Overrides.Set("_Color", Blue);
        picture = test.TakePicture();
        Assert.Equal("black", At(picture, new Vector3(-4, 0, 0)));
        Assert.Equal("blue", At(picture, default));

        second.Object.Active = false;
        Assert.Equal("black", At(test.TakePicture(), default));
    }

    [Fact]
    public void ACameraDrawsToATextureThatOthersShow()
    {
        var inner = test.World.Scene.Create("inner").AddComponent<Camera>();
        inner.Enabled = false;
        inner.Backdrop = Backdrop.Color;
        inner.Mask = Layers.Mask(Layers.Effects);
        inner.Transform.Position = new Vector3(0, 0, -10);
        inner.Target = new RenderTexture("inner", 64, 64, samples: 4);
        Put(Box(8), default, Blue).Object.Layer = Layers.Effects;

        camera.Mask = Layers.Mask(Layers.Default);
        Put(Box(), default, Color.White).Material!.Texture = inner.Target;
        test.World.Graphics.Looking += looking =>
        {
            if (looking == camera)
                inner.Draw();
        };
        Assert.Equal("blue", At(test.TakePicture(), default));
        Assert.True(inner.Photograph(10, 10)[5, 5].B > 0.5f);
    }

    [Fact]
    public void TheSunThrowsShadows()
    {
        camera.Transform.Position = new Vector3(0, 12, 0);
        camera.Transform.Rotation = Angles.ToRotation(90, 0, 0);
        var ground = new MeshBuilder();
        ground.Box(new Vector3(0, -1, 0), new Vector3(20, 2, 20));
        Put(ground.Build("ground"), default, Color.White).Material!.Glow = 0;
        var box = Put(Box(1), new Vector3(0, 2, 0), Color.White);
        var sun = test.World.Scene.Create("sun").AddComponent<SunLight>();
        sun.Transform.Rotation = Angles.ToRotation(45, 90, 0);

        // It shines towards +x, so the shadow lies two metres to the right of the box.
        float Light(Picture picture, float x) =>
            camera.WorldToScreen(new Vector3(x, 0, 0)) is var at ? picture[(int)at.X, (int)at.Y].G : 0;
        bool IsDark(Picture picture, float x) => Light(picture, x) < Light(picture, -4) * 0.8f;
        var picture = test.TakePicture();
        Assert.True(IsDark(picture, 2) && !IsDark(picture, -2));

        // As large as for pictures: the same map lasts from frame to picture.
        test.World.Graphics.Shadows.Size = 2048;
        // What has long been at rest leaves no shadow behind when it moves, moves on, or goes.
        for (var i = 0; i < 80; i++)
            test.Tick();
        Assert.True(IsDark(test.TakePicture(), 2));
        foreach (var x in (float[])[1.5f, 2.5f])
        {
            box.Transform.Position = new Vector3(x, 2, 0);
            test.Tick();
            picture = test.TakePicture();
            Assert.True(IsDark(picture, x + 2) && !IsDark(picture, x + 0.4f), $"moved to {x}");
        }
        for (var i = 0; i < 80; i++)
            test.Tick();
        box.Object.Active = false;
        test.Tick();
        picture = test.TakePicture();
        Assert.False(IsDark(picture, 4.5f));

        box.Object.Active = true;
        test.World.Graphics.Shadows.Enabled = false;
        picture = test.TakePicture();
        Assert.Equal(Light(picture, -2), Light(picture, 2), 0.05f);
    }

    [Fact]
    public void AMirrorShowsFronts()
    {
        var front = new MeshBuilder();
        front.Triangle(new Vector3(-1, -1, 0), new Vector3(0, 1, 0), new Vector3(1, -1, 0));
        Put(front.Build("front"), new Vector3(3, 0, 0), Red);
        var plain = camera.View;
        camera.OwnView = Matrix4x4.CreateScale(-1, 1, 1) * plain;
        var picture = test.TakePicture();
        Assert.Equal("red", At(picture, new Vector3(3, 0, 0)));
        camera.OwnView = plain;
        Assert.Equal("black", At(picture, new Vector3(3, 0, 0)));
    }

    [Fact]
    public void ACameraMayShowOnlyMarkedThingsInAnotherLook()
    {
        var marked = Put(Box(), new Vector3(-3, 0, 0), Red);
        marked.Material!.SetTag("XRay", "Empty");
        Put(Box(), new Vector3(3, 0, 0), Red);
        camera.OnlyTag = "XRay";
        camera.Replacement = new Material("unlit");
        var picture = test.TakePicture();
        Assert.Equal("red", At(picture, new Vector3(-3, 0, 0)));
        Assert.Equal("black", At(picture, new Vector3(3, 0, 0)));
    }

    [Fact]
    public void PicturesAreCopiedThroughMaterials()
    {
        var from = new Texture("from", 1, 2, [255, 255, 255, 255, 0, 0, 0, 255]) { Smooth = false, Repeats = false };
        var (first, second) = (new RenderTexture("first", 4, 4), new RenderTexture("second", 4, 4));
        test.World.Graphics.Copy(from, first, new Material("copy") { Color = Blue });
        test.World.Graphics.Copy(first, second, new Material("copy"));
        var picture = test.World.Graphics.Read(second);
        Assert.Equal(Blue, picture[0, 0]);
        Assert.Equal(Color.Black, picture[3, 3]);
    }

    [Theory]
    [InlineData("lit")]
    [InlineData("unlit")]
    [InlineData("grass")]
    [InlineData("water")]
    [InlineData("sky")]
    public void ShadersWorkWithTheirSwitchesOnAndOff(string shader)
    {
        var trouble = new List<string>();
        void Hear(LogLevel level, string text) => trouble.Add(text);
        Log.Written += Hear;
        test.World.Scene.Create("sun").AddComponent<SunLight>();
        var material = new Material(shader) { Texture = new Texture("white", 4, 4) };
        var thing = Put(Box(), default, Blue);
        thing.Material = material;
        test.Tick();
        foreach (
            var keyword in (string[])
                ["SKINNED", "RIBBON", "SWAY", "ROUND", "DISSOLVE", "RIM", "LIGHTS_2", "LIGHTS_4", "LIGHTS_8"]
        )
            material.SetKeyword(keyword, true);
        test.World.Graphics.Fog.Enabled = true;
        test.Tick();
        test.World.Graphics.Shadows.Soft = false;
        test.Tick();
        Log.Written -= Hear;
        Assert.DoesNotContain(trouble, text => text.Contains(shader));
    }

    [Fact]
    public void AnUnknownShaderIsSeen()
    {
        Put(Box(), default, Blue).Material = new Material("no such shader");
        Assert.Equal("both", At(test.TakePicture(), default));
    }
}
