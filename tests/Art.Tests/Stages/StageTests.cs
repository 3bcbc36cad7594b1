using Emberhold.Art.Stages;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Xunit;

namespace Emberhold.Art.Tests.Stages;

/// <summary>Windows are opened one after the other: all tests that take pictures share this collection.</summary>
[Collection(nameof(StageRun))]
public class StageTests
{
    public static TheoryData<string> Names => [.. AllStages.List.Select(stage => stage.Name)];

    /// <summary>Every stage builds, runs without a fault and shows something.</summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void ShowsAPicture(string name)
    {
        var picture = StageRun.Photograph(AllStages.Find(name)!, 320, 180, after: 0.5);
        Assert.True(CountColors(picture) > 50, $"The picture of {name} is as good as empty");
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
