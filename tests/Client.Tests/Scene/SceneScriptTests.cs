using System.Numerics;
using Emberhold.Client.Scene.Props;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Scene;

public sealed class SceneScriptTests : IDisposable
{
    readonly TestWorld test = new();

    public void Dispose() => test.Dispose();

    [Theory]
    [InlineData(8, 5, -0.811f)]
    [InlineData(1, 1, 0)]
    public void WireSagsInTheMiddleAndEndsAtItsEndPoint(float length, int count, float middleHeight)
    {
        var (start, end) = (test.World.Scene.Create("start"), test.World.Scene.Create("end"));
        end.Transform.Position = new Vector3(length, 0, 0);
        var line = start.AddComponent(new LineRenderer());
        start.AddComponent(new WireCatenary(line, start.Transform, end.Transform));

        test.Run(0.1);

        Assert.Equal((count, end.Transform.Position), (line.Points.Length, line.Points[^1]));
        Assert.Equal(middleHeight, line.Points[count / 2].Y, 0.001f);
    }

    [Fact]
    public void FaderStopsShortOfOpaqueAndHidesItsChildrenAfterFadingOut()
    {
        var root = test.World.Scene.Create("fader");
        var child = new SceneObject("child", root).AddComponent(new MeshRenderer());
        var fader = root.AddComponent<MaterialColorFader>();
        Assert.False(child.Enabled);

        fader.ShowTrue();
        test.Run(0.5);
        Assert.True(child.Enabled);
        Assert.Equal(0.9f, child.Tint.A, 0.001f);

        fader.ShowFalse();
        test.Run(0.5);
        Assert.False(child.Enabled);
    }
}
