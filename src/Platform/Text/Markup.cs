using System.Globalization;
using Emberhold.Framework.Numbers;

namespace Emberhold.Platform.Text;

/// <summary>Style overrides for a run of text. A null colour means the label's own.</summary>
public readonly record struct TextSpan(int Start, FontStyle Style, float Size, Color? Color, float Alpha);

/// <summary>
/// Rich-text tags: <c>&lt;color=#RRGGBB&gt;</c>, <c>&lt;alpha=#80&gt;</c>, <c>&lt;size=70%&gt;</c>, <c>&lt;b&gt;</c>,
/// <c>&lt;i&gt;</c>. Each applies until its closing tag or the end. Anything else in angle brackets is literal text.
/// </summary>
public static class Markup
{
    /// <summary>Unicode noncharacter that stands for an escaped "&lt;".</summary>
    const char Literal = '\uFDD0';

    /// <summary>Escapes untrusted text, such as a player name, so that it is shown literally inside markup.</summary>
    public static string Escape(string text) => text.Replace('<', Literal);

    /// <summary>Parses markup into plain text and style spans.</summary>
    internal static void Parse(ReadOnlySpan<char> markup, List<char> text, List<TextSpan> spans)
    {
        var tags = new TagState(spans);
        while (markup.Length > 0)
        {
            var length = markup[0] == '<' ? markup.IndexOf('>') + 1 : 0;
            if (length > 0 && tags.TryApply(markup[1..(length - 1)], text.Count))
            {
                markup = markup[length..];
                continue;
            }
            text.Add(markup[0] == Literal ? '<' : markup[0]);
            markup = markup[1..];
        }
    }

    /// <summary>The tags open at the current position.</summary>
    readonly struct TagState(List<TextSpan> spans)
    {
        readonly Stack<Color> colors = new();
        readonly Stack<float> alphas = new();
        readonly Stack<float> sizes = new();
        readonly Stack<FontStyle> styles = new();

        public bool TryApply(ReadOnlySpan<char> tag, int at)
        {
            var understood = tag switch
            {
                "b" => Open(styles, FontStyle.Bold),
                "i" => Open(styles, FontStyle.Italic),
                "/b" or "/i" => Close(styles),
                "/color" => Close(colors),
                "/alpha" => Close(alphas),
                "/size" => Close(sizes),
                _ => tag.IndexOf('=') is var equals and > 0 && TryApplyValue(tag[..equals], tag[(equals + 1)..]),
            };
            if (understood)
                Add(at);
            return understood;
        }

        bool TryApplyValue(ReadOnlySpan<char> name, ReadOnlySpan<char> value)
        {
            switch (name)
            {
                case "color" when value is ['#', .. var digits] && Color32.TryParseHex(digits, out var color):
                    return Open(colors, color);
                case "alpha"
                    when value is ['#', .. var digits]
                        && byte.TryParse(digits, NumberStyles.AllowHexSpecifier, null, out var alpha):
                    return Open(alphas, alpha / 255f);
                case "size" when value is [.. var digits, '%'] && float.TryParse(digits, out var percent):
                    return Open(sizes, Math.Clamp(percent / 100, 0.05f, 10));
                default:
                    return false;
            }
        }

        void Add(int at)
        {
            var style = FontStyle.Normal;
            foreach (var open in styles)
                style |= open;
            var span = new TextSpan(
                at,
                style,
                sizes.TryPeek(out var size) ? size : 1,
                colors.TryPeek(out var color) ? color : null,
                alphas.TryPeek(out var alpha) ? alpha : 1
            );
            if (spans.Count > 0 && spans[^1].Start == at)
                spans[^1] = span;
            else
                spans.Add(span);
        }

        static bool Open<T>(Stack<T> open, T value)
        {
            open.Push(value);
            return true;
        }

        /// <summary>An unmatched closing tag is ignored.</summary>
        static bool Close<T>(Stack<T> open)
        {
            open.TryPop(out _);
            return true;
        }
    }
}
