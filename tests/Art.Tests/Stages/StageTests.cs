using System.Reflection;
using Emberhold.Art.Stages;
using Emberhold.Client.Common.Controls;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Stages;

[Collection("Window")]
public class StageTests
{
    /// <summary>EMBERHOLD_STAGES=1/3 selects the first of three equal shares, so that several processes can draw them.</summary>
    public static TheoryData<string> Names
    {
        get
        {
            var share = (Environment.GetEnvironmentVariable("EMBERHOLD_STAGES") ?? "1/1")
                .Split('/')
                .Select(int.Parse)
                .ToList();
            return
            [
                .. AllStages.List.Select(stage => stage.Name).Where((_, index) => index % share[1] == share[0] - 1),
            ];
        }
    }

    /// <summary>Every stage runs without exceptions and renders something, with all its assets and readable texts.</summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void StageRendersANonEmptyPicture(string name)
    {
        using var texts = new TextFaults();
        var picture = StageRun.Photograph(AllStages.Find(name)!, 320, 180, after: 0.5, "German", CheckTexts);
        // A stage ends without disposing its scene, whose gesture handlers would keep the whole world in memory.
        foreach (var gesture in typeof(TouchController).GetEvents(BindingFlags.Static | BindingFlags.Public))
            typeof(TouchController)
                .GetField(gesture.Name, BindingFlags.Static | BindingFlags.NonPublic)!
                .SetValue(null, null);
        Assert.True(CountColors(picture) > 50, $"The picture of {name} is nearly empty");
        // These galleries are for developers, and show texts that are too long for their boxes.
        if (name is not ("widgets" or "items"))
            texts.AssertNone();

        void CheckTexts(World world)
        {
            texts.Check(world);
            world.Texts.Language = "English";
            world.Tick();
            texts.Check(world);
        }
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
