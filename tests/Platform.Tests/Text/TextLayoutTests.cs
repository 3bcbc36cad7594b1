/*
 * Tests text layout from parsing to caret positions, mostly by comparing the visible lines with an
 * expected string. Read parses a text once, and Arrange then places it for a format and a box, so
 * one layout can be arranged repeatedly. Lines, Glyphs, Size and Fits describe the latest
 * arrangement and are read only after it. VisualLines turns that result into a string with a bar
 * between lines. Many expected breaks depend on the letter widths of Font.Body, so another font
 * would change them.
 */
using System.Numerics;
using Emberhold.Platform.Text;
using SkiaSharp;
using Xunit;

namespace Emberhold.Platform.Tests.Text;

public class TextLayoutTests
{
    /// <summary>
    /// Wide enough that none of the short test texts wraps.
    /// </summary>
    static readonly Vector2 Large = new(10000);

    static TextLayout Read(string text, bool markup = false, bool rightToLeft = false)
    {
        var layout = new TextLayout();
        layout.Read(text, Font.Body, hasMarkup: markup, rightToLeft: rightToLeft);
        return layout;
    }

    /// <summary>Returns the lines, each with its glyphs in visual order.</summary>
    static string VisualLines(TextLayout layout)
    {
        var lines = new List<string>();
        foreach (var line in layout.Lines)
        {
            var seen = "";
            // Glyphs refer to characters of the parsed text, without its tags. An index past the
            // end marks the ellipsis, which the layout adds itself.
            foreach (var glyph in layout.Glyphs[line.Glyphs])
                seen += glyph.Character < layout.Text.Length ? layout.Text[glyph.Character] : '…';
            lines.Add(seen.Trim());
        }
        return string.Join('|', lines);
    }

    /// <summary>
    /// Words too wide for a line are split between letters, but only after a break at a space has
    /// been used. In the last case three characters of size 20 fill the width of 60. The first line
    /// still ends after two, because the comma must not start the next one.
    /// </summary>
    [Theory]
    [InlineData("gather wood and stone", 130, "gather wood|and stone")]
    [InlineData("one\n\ntwo", 130, "one||two")]
    [InlineData("semi-transparent", 120, "semi-|transparent")]
    [InlineData("-5 °C outside", 75, "-5 °C|outside")]
    [InlineData("Donaudampfschiff", 100, "Donauda|mpfschiff")]
    [InlineData("a Donaudampfschiff", 100, "a|Donauda|mpfschiff")]
    [InlineData("冬の森、寒い", 60, "冬の|森、寒|い")]
    public void BreaksLinesAtBreakOpportunities(string text, float width, string expected)
    {
        var layout = Read(text);
        layout.Arrange(new TextFormat { Size = 20 }, new Vector2(width, 1000));
        Assert.Equal(expected, VisualLines(layout));
    }

    /// <summary>
    /// The first two cases share one text: aligned left it may leave a single word on the last
    /// line, centred it is split evenly. The last case shows that a forced line break ends the part
    /// that is balanced.
    /// </summary>
    [Theory]
    [InlineData(TextAlignment.TopLeft, "Your progress is safe. Connect again in a|moment.")]
    [InlineData(TextAlignment.Centered, "Your progress is safe.|Connect again in a moment.")]
    [InlineData(TextAlignment.TopLeft, "Go to the old wood pile|and pick it up with E.")]
    [InlineData(TextAlignment.TopLeft, "Go to the old wood pile|and pick it up with E.|Rest.", "E.\nRest")]
    public void CentredLinesAndThoseWithAShortRestAreBalanced(
        TextAlignment alignment,
        string expected,
        string lineBreak = " "
    )
    {
        // Builds the input from the expected lines. Bars become spaces, and the place where
        // lineBreak belongs is then found by its form with a space. The default replaces spaces
        // with spaces and changes nothing.
        var layout = Read(expected.Replace('|', ' ').Replace(lineBreak.Replace('\n', ' '), lineBreak));
        layout.Arrange(new TextFormat { Size = 20, Alignment = alignment }, new Vector2(400, 1000));
        Assert.Equal(expected, VisualLines(layout));
    }

    /// <summary>
    /// Expected strings list the source characters from left to right as seen, so Hebrew letters
    /// and their brackets appear reversed. Digits keep their order, but a number after Hebrew text
    /// moves to its left.
    /// </summary>
    [Theory]
    [InlineData("שלום עולם", true, "םלוע םולש")]
    [InlineData("wood 12/20 שלום 5.5", false, "wood 12/20 5.5 םולש")]
    [InlineData("(שלום) a-b", true, "a-b )םולש(")]
    [InlineData("plain", true, "plain")]
    public void OrdersMixedDirections(string text, bool rightToLeft, string expected)
    {
        var layout = Read(text, rightToLeft: rightToLeft);
        layout.Arrange(new TextFormat(), Large);
        Assert.Equal(expected, VisualLines(layout));
    }

    /// <summary>
    /// A colour needs the hex form, so the named one stays as text. Known tags vanish even when
    /// they close nothing or have a useless size.
    /// </summary>
    [Theory]
    [InlineData("<color=#FF0000>5</color>/<b>10</b>", "5/10")]
    [InlineData("1 < 2 <unknown> <color=red>", "1 < 2 <unknown> <color=red>")]
    [InlineData("</b><size=70%>x<size=-1%>", "x")]
    [InlineData("<", "<")]
    public void UnknownTagsStayLiteral(string markup, string expected)
    {
        Assert.Equal(expected, Read(markup, markup: true).Text.ToString());
        // Without markup even valid tags are plain text.
        Assert.Equal(markup, Read(markup).Text.ToString());
    }

    [Theory]
    [InlineData("<color=#00FF00>", "</color>")]
    [InlineData("", "")]
    public void EscapedTextIsNotParsedAsMarkup(string before, string after)
    {
        // Holds a complete tag and an unfinished one at the end, which must not merge with the
        // closing tag that follows it.
        const string name = "<size=900%>Eve</size><b";
        var layout = Read($"{before}{Markup.Escape(name)}{after}", markup: true);
        Assert.Equal(name, layout.Text.ToString());
        // A size other than 1 would mean that the 900% took effect.
        Assert.All(layout.Spans.ToArray(), static span => Assert.Equal(1, span.Size));
    }

    /// <summary>
    /// At size 20 a height of 50 holds two lines and 25 holds one. In the last case the ellipsis
    /// replaces the d, since the full word and the ellipsis would exceed the width.
    /// </summary>
    [Theory]
    [InlineData(TextOverflow.Show, 1000, "gather wood|and stone|and fire")]
    [InlineData(TextOverflow.Cut, 50, "gather wood|and stone")]
    [InlineData(TextOverflow.Ellipsis, 50, "gather wood|and stone…")]
    [InlineData(TextOverflow.Ellipsis, 25, "gather woo…")]
    public void TruncatesOverflow(TextOverflow overflow, float height, string expected)
    {
        var layout = Read("gather wood and stone and fire");
        layout.Arrange(new TextFormat { Size = 20, Overflow = overflow }, new Vector2(125, height));
        Assert.Equal(expected, VisualLines(layout));
        Assert.True(layout.Size.X <= 125);
        Assert.Equal(overflow == TextOverflow.Show, layout.Fits);
    }

    [Fact]
    public void AutoSizePicksLargestSizeWithoutSplittingWords()
    {
        var layout = Read("Firepit");
        var size = layout.ArrangeToFit(new TextFormat(), new Vector2(100, 60), 8, 60);
        // The word nearly fills the width, so width and not height limits the size. ArrangeToFit
        // leaves the layout arranged at the size it returns.
        Assert.InRange(layout.Size.X, 95, 100);
        Assert.InRange(size, 20, 40);
        // Half a unit more no longer fits, which shows that the size found was the largest to
        // within 0.5.
        layout.Arrange(new TextFormat { Size = size + 0.5f }, new Vector2(100, 60));
        Assert.False(layout.Fits);
        Assert.True(layout.ArrangeToFit(new TextFormat { CharacterReserve = 8 }, new Vector2(100, 60), 8, 60) > size);
        Assert.True(layout.Fits);
    }

    [Fact]
    public void TextFitsItsMeasuredSize()
    {
        foreach (var size in new[] { 11f, 17.3f, 24f, 61f })
        {
            var format = new TextFormat
            {
                Size = size,
                CharacterSpacing = 3,
                LineSpacing = 10,
            };
            var layout = Read("Stay near the <b>fire</b>, the night is <size=130%>cold</size>.", markup: true);
            var width = layout.MeasureWidth(format);
            // The box is exactly the measured size, so any difference in rounding between
            // measuring and arranging would show up as a wrap or an overflow.
            layout.Arrange(format, new Vector2(width, layout.MeasureHeight(format, width)));
            Assert.True(layout.Fits);
            Assert.Equal(1, layout.Lines.Length);
            // A third of the width forces wrapping, and the height is measured anew for it.
            width /= 3;
            layout.Arrange(format, new Vector2(width, layout.MeasureHeight(format, width)));
            Assert.True(layout.Fits);
        }
    }

    [Theory]
    [InlineData("fire wood", false)]
    [InlineData("שלום ab", true)]
    public void CaretPositionRoundTrips(string text, bool rightToLeft)
    {
        var layout = Read(text, rightToLeft: rightToLeft);
        layout.Arrange(new TextFormat { Alignment = TextAlignment.Centered }, new Vector2(400, 60));
        // Includes text.Length, the caret behind the last character.
        for (var i = 0; i <= text.Length; i++)
        {
            var caret = layout.CaretAt(i);
            // Compares positions and not indices, so two indices may share one caret position.
            Assert.Equal(caret, layout.CaretAt(layout.CharacterAt(caret)));
        }
        // A caret that never moved would pass the loop above.
        Assert.NotEqual(layout.CaretAt(0), layout.CaretAt(text.Length));
    }

    [Fact]
    public void ControlCharactersHaveNoWidth()
    {
        var format = new TextFormat();
        // The tab is as wide as a space, and the other control characters and the joiner add
        // nothing.
        Assert.Equal(Read("ab c").MeasureWidth(format), Read("\0a\rb\tc\u200D").MeasureWidth(format), 0.01);
    }

    [Fact]
    public void ReportsGlyphCoverage()
    {
        Assert.True(Font.Body.Has('Ж', withFallbacks: false));
        // Hebrew letters come only from the fallback fonts, and the last code point, a
        // noncharacter, is in none of them.
        Assert.False(Font.Body.Has('ש', withFallbacks: false));
        Assert.True(Font.Body.Has('ש'));
        Assert.False(Font.Body.Has(0x10FFFF));
    }

    /// <summary>System fonts can be large, so all glyphs must share one loaded face.</summary>
    [Fact]
    public void MissingGlyphsComeFromSystemFonts()
    {
        var fontManager = SKFontManager.Default;
        var hasFont = Array.Exists(
            fontManager.GetFontFamilies(),
            family => new SKFont(fontManager.MatchFamily(family)).ContainsGlyph('漢')
        );
        Assert.SkipUnless(hasFont, "This machine has no font with Chinese letters");
        var layout = Read("漢字");
        layout.Arrange(new TextFormat(), Large);
        var (first, second) = (layout.Glyphs[0], layout.Glyphs[1]);
        // Glyph 0 stands for a missing character, and two different ids rule out a shared
        // placeholder.
        Assert.True(first.Id > 0 && second.Id > 0 && first.Id != second.Id);
        Assert.Same(first.Face, second.Face);
    }
}
