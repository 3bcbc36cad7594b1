/*
 * Covers the rules for asset paths and the library's lookup: assets are made on first use, kept by
 * type and path, and reported once when missing.
 */
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Assets;

public class AssetTests
{
    /// <summary>
    /// A valid path consists of non-empty names separated by single forward slashes. Spaces,
    /// hyphens and underscores are allowed, while dots, colons, backslashes and control characters
    /// are not.
    /// </summary>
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
    public void RejectsUnsafePaths(string path, bool valid) => Assert.Equal(valid, AssetPath.IsValid(path));

    [Fact]
    public void AssetIsCreatedLazilyAndCached()
    {
        var library = new AssetLibrary();
        var created = 0;
        library.Add("axe", () => $"axe {++created}");
        // The same path may be used again for another type. A second string asset under it is
        // refused below.
        library.AddTemplate("axe", static () => new SceneObject("an axe"));
        Assert.Equal(0, created);
        // The factory builds a new string on each call, so getting the same instance twice proves
        // that it ran once.
        Assert.Same(library.Find<string>("axe"), library.Find<string>("axe"));
        Assert.Equal("axe", library.Find<Template>("axe")!.Path);
        Assert.Throws<ArgumentException>(() => library.Add("axe", static () => "another"));
    }

    [Fact]
    public void MissingAssetLogsOnceAndReturnsPlaceholder()
    {
        var library = new AssetLibrary();
        var warnings = new List<string>();
        void Listen(LogLevel level, string text)
        {
            // Log.Written is shared by the whole process, so messages about other things are
            // filtered out.
            if (text.Contains("no such axe"))
                warnings.Add(text);
        }
        Log.Written += Listen;
        Assert.Null(library.Find<string>("no such axe"));
        library.AddPlaceholder(static () => "box");
        // This second lookup of the same path gets the placeholder and must not add another
        // warning.
        Assert.Equal("box", library.FindOrPlaceholder<string>("no such axe"));
        Log.Written -= Listen;
        Assert.Single(warnings);
    }
}
