using Emberhold.Art.Stages;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Xunit;

namespace Emberhold.Art.Tests.Stages;

/// <summary>All tests that open a window share this collection, so they run serially.</summary>
public class StageTests
{
    public static TheoryData<string> Names => [.. AllStages.List.Select(stage => stage.Name)];

    /// <summary>Every stage builds, runs without exceptions and renders something.</summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void StageRendersANonEmptyPicture(string name)
    {
        var picture = StageRun.Photograph(AllStages.Find(name)!, 320, 180, after: 0.5);
        Assert.True(CountColors(picture) > 50, $"The picture of {name} is nearly empty");
    }

    static int CountColors(Picture picture)
    {
        var colors = new HashSet<Color32>();
        for (var y = 0; y < picture.Height; y += 3)
        for (var x = 0; x < picture.Width; x += 3)
            colors.Add((Color32)picture[x, y]);
        return colors.Count;
    }
}
