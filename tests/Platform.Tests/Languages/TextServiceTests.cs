using System.Text.Json;
using System.Text.RegularExpressions;
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Languages;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Languages;

public partial class TextServiceTests
{
    [Fact]
    public void TranslatesIntoCurrentLanguage()
    {
        var texts = new TextService();
        var changes = 0;
        texts.LanguageChanged += () => changes++;
        Assert.Equal("You need: axe", texts.Translate("ui_notify_required_tool", "axe"));
        texts.Language = "German";
        Assert.Equal("Du brauchst: {0}", texts.Translate("ui_notify_required_tool"));
        texts.Language = "German";
        texts.Language = "../English";
        Assert.Equal(("German", 1), (texts.Language, changes));
    }

    [Fact]
    public void MissingTermFallsBackToKeyAndIsReportedOnce()
    {
        var reports = 0;
        void Listen(LogLevel level, string text) => reports += text.Contains("no_such_term") ? 1 : 0;
        Log.Written += Listen;
        var texts = new TextService();
        Assert.Equal("no_such_term", texts.Translate("no_such_term"));
        Assert.Equal("no_such_term", texts.Translate("no_such_term", 5));
        Log.Written -= Listen;
        Assert.Equal(1, reports);
        // Too few format arguments.
        Assert.Equal("You need: {0}", texts.Translate("ui_notify_required_tool", []));
    }

    [Fact]
    public void TermTextKeepsArgumentsAcrossLanguageChange()
    {
        using var test = new TestWorld();
        var widget = SceneObject.Rectangle("label");
        var label = widget.AddComponent(new Label());
        var text = widget.AddComponent(new TermText { Term = "ui_notify_required_tool" });
        widget.MoveTo(test.World.Scene);
        text.SetValues("axe");
        Assert.Equal("You need: axe", label.Text);
        widget.Active = false;
        test.World.Texts.Language = "German";
        widget.Active = true;
        Assert.Equal("Du brauchst: axe", label.Text);
        test.World.Texts.Language = "English";
        Assert.Equal("You need: axe", label.Text);
    }

    /// <summary>Checked in both directions: an extra term is usually a typo.</summary>
    [Fact]
    public void AllLanguagesHaveSameTermsAndPlaceholders()
    {
        var first = Terms(TextService.DefaultLanguage);
        Assert.NotEmpty(first);
        foreach (var language in TextService.Languages)
            Assert.Equal(first, Terms(language));
    }

    static SortedDictionary<string, string> Terms(string language)
    {
        var terms = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var subject in Content.List($"texts/{language}", ".json"))
        foreach (
            var (term, text) in JsonSerializer.Deserialize<Dictionary<string, string>>(
                Content.ReadText(subject, ".json")!
            )!
        )
            terms.Add(term, string.Concat(Placeholders().Matches(text).Select(static match => match.Value).Order()));
        return terms;
    }

    [GeneratedRegex(@"\{\d")]
    private static partial Regex Placeholders();
}
