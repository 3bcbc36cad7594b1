using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Assets;

public class AssetTests
{
    [Theory]
    [InlineData("Prefabs/Ui/LiftDialog", true)]
    [InlineData("Materials/cellar_roof", true)]
    [InlineData("old axe-2", true)]
    [InlineData("", false)]
    [InlineData("/etc/passwd", false)]
    [InlineData("../saves", false)]
    [InlineData("a//b", false)]
    [InlineData("a/", false)]
    [InlineData("a\\b", false)]
    [InlineData("C:a", false)]
    [InlineData("a.b", false)]
    [InlineData("a\0", false)]
    public void PathsOnlyLeadDownwards(string path, bool valid) => Assert.Equal(valid, AssetPath.IsValid(path));

    [Fact]
    public void AnAssetIsMadeOnceWhenItIsFirstAskedFor()
    {
        var library = new AssetLibrary();
        var made = 0;
        library.Add("axe", () => $"axe {++made}");
        library.AddTemplate("axe", static () => new SceneObject("an axe"));
        Assert.Equal(0, made);
        Assert.Same(library.Find<string>("axe"), library.Find<string>("axe"));
        Assert.Equal("axe", library.Find<Template>("axe")!.Path);
        Assert.Throws<ArgumentException>(() => library.Add("axe", static () => "another"));
    }

    [Fact]
    public void AMissingAssetIsToldOnceAndGivesTheStandInOfItsKind()
    {
        var library = new AssetLibrary();
        var told = new List<string>();
        void Listen(LogLevel level, string text)
        {
            if (text.Contains("no such axe"))
                told.Add(text);
        }
        Log.Written += Listen;
        Assert.Null(library.Find<string>("no such axe"));
        library.AddStandIn(static () => "box");
        Assert.Equal("box", library.FindOrStandIn<string>("no such axe"));
        Log.Written -= Listen;
        Assert.Single(told);
    }
}
