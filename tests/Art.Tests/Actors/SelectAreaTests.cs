/*
 * Plays circle and line area markers and reads the values they write to their renderer's
 * overrides. Create builds a view, parents it to a ground object and initialises it; the tests
 * then set sizes, call Play and let time run.
 */
using Emberhold.Art.Actors;
using Emberhold.Client.Scene.Markers;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Art.Tests.Actors;

public sealed class SelectAreaTests : IDisposable
{
    readonly TestWorld test = new();

    public void Dispose() => test.Dispose();

    [Fact]
    public void CircleAppliesItsValuesAsItGrowsAndStopsWhenReturned()
    {
        var circle = Create<CircleSelectAreaView>(SelectAreas.BuildCircle);
        circle.SetOuterRadius(2);
        circle.SetInnerRadius(0.1f, 2, borderWidth: 0.5f);
        // The setters alone write nothing to the renderer.
        Assert.Null(circle.MeshRenderer.Overrides);

        circle.Play(1, 6);
        test.Run(0.5);
        // Called halfway through a play of 1 s. The further second would carry the radius on if
        // the growth were still running.
        circle.Prepare();
        test.Run(1);
        Assert.Equal(0.2, circle.MeshRenderer.Overrides!.GetFloat("_OuterRadius"), 0.02);
        Assert.Equal(0, circle.MeshRenderer.Overrides.GetFloat("_InnerRadius"));
    }

    [Fact]
    public void LineGrowsToItsLength()
    {
        var line = Create<LineSelectAreaView>(SelectAreas.BuildLine);
        line.SetWidth(1.5f);
        line.Play(0.5f, 7);
        test.Run(1);
        var values = line.MeshRenderer.Overrides!;
        // The width arrives halved: 1.5 is written as 0.75, while the length is written in full.
        Assert.Equal((7, 0.75f), (values.GetFloat("_Length"), values.GetFloat("_Width")));
    }

    T Create<T>(Func<SceneObject> build)
        where T : SelectAreaView
    {
        var view = build().GetComponent<T>()!;
        view.SetParent(test.World.Scene.Create("ground").Transform);
        view.Init();
        return view;
    }
}
