using System.Globalization;

namespace Emberhold.Platform.Text;

/// <summary>
/// Simplified Unicode bidirectional algorithm. Even embedding levels run left to right, odd ones right to left; numbers
/// keep their order inside Arabic and Hebrew.
/// </summary>
static class Bidi
{
    /// <summary>
    /// Resolves the embedding level of each character in a paragraph. Returns false for plain left-to-right text.
    /// </summary>
    public static bool Resolve(ReadOnlySpan<char> text, bool rightToLeft, Span<byte> levels)
    {
        levels.Clear();
        if (
            !rightToLeft
            && text.IndexOfAnyInRange('\u0590', '\u08FF') < 0
            && text.IndexOfAnyInRange('\uFB1D', '\uFEFF') < 0
        )
            return false;

        var baseDirection = rightToLeft ? Kind.Right : Kind.Left;
        Span<Kind> kinds = text.Length <= 512 ? stackalloc Kind[text.Length] : new Kind[text.Length];
        Classify(text, kinds, baseDirection);
        ResolveNumbers(kinds, baseDirection);
        ResolveNeutrals(kinds, baseDirection);

        for (var i = 0; i < kinds.Length; i++)
            levels[i] = kinds[i] switch
            {
                Kind.Left => (byte)(rightToLeft ? 2 : 0),
                Kind.Right => 1,
                _ => 2,
            };
        return true;
    }

    /// <summary>Reorders a line's runs from logical to visual order.</summary>
    public static void Reorder<T>(Span<T> parts, Func<T, int> levelOf)
    {
        var highest = 0;
        foreach (var part in parts)
            highest = Math.Max(highest, levelOf(part));
        for (var level = highest; level > 0; level--)
        for (var i = 0; i < parts.Length; i++)
        {
            var start = i;
            while (i < parts.Length && levelOf(parts[i]) >= level)
                i++;
            parts[start..i].Reverse();
        }
    }

    enum Kind : byte
    {
        Left,
        Right,

        /// <summary>European digits and their separators and signs.</summary>
        Number,
        ArabicNumber,

        /// <summary>Number separators: , . : /</summary>
        Separator,

        /// <summary>Number prefixes and suffixes: % $ # + -</summary>
        Sign,
        Neutral,
    }

    static void Classify(ReadOnlySpan<char> text, Span<Kind> kinds, Kind baseDirection)
    {
        var before = baseDirection;
        for (var i = 0; i < text.Length; i++)
        {
            // A combining mark takes the class of its base character.
            if (i > 0 && char.GetUnicodeCategory(text[i]) is UnicodeCategory.NonSpacingMark or UnicodeCategory.Format)
                kinds[i] = kinds[i - 1];
            else
                kinds[i] = KindOf(text[i]);
            // Digits after right-to-left letters count as Arabic numbers, so that signs between them keep their side.
            if (kinds[i] == Kind.Number && before == Kind.Right)
                kinds[i] = Kind.ArabicNumber;
            if (kinds[i] is Kind.Left or Kind.Right)
                before = kinds[i];
        }
    }

    static Kind KindOf(char character) =>
        character switch
        {
            >= '0' and <= '9' => Kind.Number,
            >= '\u0660' and <= '\u0669' or '\u066B' or '\u066C' => Kind.ArabicNumber,
            >= '\u0590' and <= '\u08FF' or >= '\uFB1D' and <= '\uFDFF' or >= '\uFE70' and <= '\uFEFE' => Kind.Right,
            ',' or '.' or ':' or '/' or '\u00A0' => Kind.Separator,
            '%' or '$' or '#' or '+' or '-' or '\u2212' or '\u20AC' or '\u00A3' or '\u00B0' => Kind.Sign,
            _ => char.IsLetterOrDigit(character) || char.IsSurrogate(character) ? Kind.Left : Kind.Neutral,
        };

    static void ResolveNumbers(Span<Kind> kinds, Kind baseDirection)
    {
        for (var i = 0; i < kinds.Length; i++)
        {
            var before = i > 0 ? kinds[i - 1] : Kind.Neutral;
            var after = i + 1 < kinds.Length ? kinds[i + 1] : Kind.Neutral;
            if (kinds[i] == Kind.Separator)
                kinds[i] = IsNumber(before) && before == after ? before : Kind.Neutral;
            else if (kinds[i] == Kind.Sign)
                kinds[i] = before == Kind.Number || after == Kind.Number ? Kind.Number : Kind.Neutral;
        }
        // Numbers in a left-to-right context become left-to-right.
        var strong = baseDirection;
        for (var i = 0; i < kinds.Length; i++)
            if (kinds[i] is Kind.Left or Kind.Right)
                strong = kinds[i];
            else if (kinds[i] == Kind.Number && strong == Kind.Left)
                kinds[i] = Kind.Left;
    }

    /// <summary>Neutrals take their neighbours' direction if both agree, else the paragraph's.</summary>
    static void ResolveNeutrals(Span<Kind> kinds, Kind baseDirection)
    {
        for (var i = 0; i < kinds.Length; i++)
        {
            if (kinds[i] != Kind.Neutral)
                continue;
            var start = i;
            while (i < kinds.Length && kinds[i] == Kind.Neutral)
                i++;
            var before = start > 0 ? SideOf(kinds[start - 1]) : baseDirection;
            var after = i < kinds.Length ? SideOf(kinds[i]) : baseDirection;
            kinds[start..i].Fill(before == after ? before : baseDirection);
        }
    }

    static Kind SideOf(Kind kind) => kind == Kind.Left ? Kind.Left : Kind.Right;

    static bool IsNumber(Kind kind) => kind is Kind.Number or Kind.ArabicNumber;
}
