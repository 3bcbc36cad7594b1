/*
 * Parses a text in one forward pass by recursive descent. Read creates a reader for a single text,
 * ReadValue chooses a method by the next character, and ReadNode and ReadList call ReadValue again
 * for their contents. They share position, the index of the next unread character, from which
 * error messages also derive line and column. Entries of unfinished objects and arrays lie on two
 * shared stacks, where a container remembers its start and removes its part when it is complete.
 * An exception leaves this state as it is, because the reader is not used again.
 */
using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Emberhold.Framework.Data;

/// <summary>
/// Parses JSON into <see cref="DataNode"/> values. A number with ".", "e" or "E" becomes a double, any other a long. A
/// duplicate key keeps its last value, and short strings are interned. Also accepts NaN, Infinity, -Infinity and
/// unpaired surrogates, which occur in some saves.
/// </summary>
public sealed class JsonReader
{
    /// <summary>
    /// Value limit for text from a server: thirty times the game's own static data. It bounds a tree to about 100 MB
    /// besides its texts.
    /// </summary>
    public const int MaxServerValues = 1_000_000;

    // Well above any real data, and well below a stack overflow.
    const int MaxDepth = 1000;

    const int MaxInternedLength = 32;

    /// <summary>
    /// Shared boxes, so that a boolean in the text does not allocate.
    /// </summary>
    static readonly object True = true;
    static readonly object False = false;

    // Cached boxes: most numbers in the data are small.
    static readonly object[] SmallNumbers = [.. Enumerable.Range(0, 1024).Select(number => (object)(long)number)];

    // Powers of ten up to 1e22 are exact in a double, so a single division rounds correctly.
    static readonly double[] PowersOfTen = [.. Enumerable.Range(0, 23).Select(power => double.Parse($"1e{power}"))];

    readonly string text;
    readonly bool refuseRepeatedKeys;
    readonly int maxValues;
    readonly string?[] internCache;
    /// <summary>
    /// Stack of entries of all objects still being read. Nested objects lie above their parents,
    /// which lets each node be created at its exact size.
    /// </summary>
    readonly List<KeyValuePair<string, object?>> openEntries = [];
    readonly List<object?> openElements = [];
    int position;
    int depth;
    /// <summary>
    /// Counts containers, their contents and plain values, but not keys: [1,2] counts as 3.
    /// </summary>
    int values;

    JsonReader(string text, bool refuseRepeatedKeys, int maxValues)
    {
        this.text = text;
        this.refuseRepeatedKeys = refuseRepeatedKeys;
        this.maxValues = maxValues;
        // The size is a power of two so that Intern can mask instead of divide. A text of 100,000
        // characters gives 1562, rounded up to 2048 slots.
        internCache = new string?[(int)BitOperations.RoundUpToPowerOf2((uint)Math.Clamp(text.Length / 64, 16, 16384))];
    }

    /// <summary>Parses any JSON value. Throws <see cref="FormatException"/> on a syntax error.</summary>
    public static object? Read(string text, bool refuseRepeatedKeys = false, int maxValues = int.MaxValue)
    {
        var reader = new JsonReader(text, refuseRepeatedKeys, maxValues);
        var value = reader.ReadValue();
        // Peek also returns NUL for a NUL character inside the text, so the position has to
        // confirm that the end was reached.
        return reader.Peek() == '\0' && reader.position >= text.Length ? value : throw reader.Expected("nothing more");
    }

    /// <summary>Parses a JSON object. Throws <see cref="FormatException"/> for any other input.</summary>
    public static DataNode ReadNode(string text, bool refuseRepeatedKeys = false, int maxValues = int.MaxValue) =>
        Read(text, refuseRepeatedKeys, maxValues) as DataNode
        ?? throw new FormatException("The JSON text is not an object.");

    object? ReadValue()
    {
        // Checked before the value is parsed, so an oversized text stops at the first value beyond
        // the limit.
        if (++values > maxValues)
            throw Expected($"at most {maxValues} values");
        switch (Peek())
        {
            case '{':
                return ReadNode();
            case '[':
                return ReadList();
            case '"':
                return ReadString();
            case 't':
                return ReadWord("true", True);
            case 'f':
                return ReadWord("false", False);
            case 'n':
                return ReadWord("null", null);
            case 'N':
                return ReadWord("NaN", double.NaN);
            case 'I':
                return ReadWord("Infinity", double.PositiveInfinity);
            // Only a minus directly followed by "I" is the word; any other minus begins a number.
            case '-' when position + 1 < text.Length && text[position + 1] == 'I':
                return ReadWord("-Infinity", double.NegativeInfinity);
            default:
                return ReadNumber();
        }
    }

    DataNode ReadNode()
    {
        // Entries below this index belong to enclosing objects and must stay untouched.
        var first = openEntries.Count;
        Open();
        while (!TryClose('}', openEntries.Count > first))
        {
            if (Peek() != '"')
                throw Expected("a key");
            var key = ReadString();
            Expect(':');
            // ReadValue finishes before Add runs, and nested objects have removed their entries by
            // then, so this object's entries stay adjacent.
            openEntries.Add(new(key, ReadValue()));
        }
        var node = new DataNode(openEntries.Count - first);
        // The span is valid only while the list is not resized, so nothing may be parsed inside
        // this loop. Assigning through the indexer lets a later duplicate replace the value but
        // keep the first one's place.
        foreach (var (key, value) in CollectionsMarshal.AsSpan(openEntries)[first..])
            if (!refuseRepeatedKeys || !node.ContainsKey(key))
                node[key] = value;
            else
                throw SyntaxError($"the object that ends here has \"{key}\" twice");
        openEntries.RemoveRange(first, openEntries.Count - first);
        return node;
    }

    List<object?> ReadList()
    {
        var first = openElements.Count;
        Open();
        while (!TryClose(']', openElements.Count > first))
            openElements.Add(ReadValue());
        // Copies this list's part off the shared stack, then removes it so that the parent's
        // elements are on top again.
        var list = openElements.GetRange(first, openElements.Count - first);
        openElements.RemoveRange(first, list.Count);
        return list;
    }

    void Open()
    {
        position++;
        // The depth limit turns extreme nesting into a FormatException, since a stack overflow
        // from the recursion could not be caught. Level 1000 passes and level 1001 fails.
        if (++depth > MaxDepth)
            throw Expected($"at most {MaxDepth} levels");
    }

    /// <summary>Consumes the closing bracket and returns true, or consumes the comma before the next entry.</summary>
    bool TryClose(char bracket, bool hasEntries)
    {
        var next = Peek();
        if (next == bracket)
        {
            position++;
            depth--;
            return true;
        }
        // The first entry has no comma before it. After a consumed comma the caller demands
        // another entry, so "[1,]" fails with "a value expected".
        if (hasEntries)
        {
            if (next != ',')
                throw Expected($"\",\" or \"{bracket}\"");
            position++;
        }
        return false;
    }

    string ReadString()
    {
        // The increment skips the opening quote. Without a backslash before the closing quote, the
        // string is a plain slice of the text.
        var rest = text.AsSpan(++position);
        var length = rest.IndexOfAny('"', '\\');
        if (length < 0)
            throw Expected("the end of the text that begins here");
        // The position still points at the first character of the string, so the slower method
        // reads it again from there.
        if (rest[length] == '\\')
            return ReadEscapedString();
        position += length + 1;
        return Intern(rest[..length]);
    }

    string ReadEscapedString()
    {
        var result = new StringBuilder();
        while (true)
        {
            var rest = text.AsSpan(position);
            var length = rest.IndexOfAny('"', '\\');
            // A backslash as the last character has no letter after it, so it counts as an
            // unterminated string and the read below stays in range.
            if (length < 0 || length + 1 >= rest.Length && rest[length] == '\\')
                throw Expected("the end of the text");
            result.Append(rest[..length]);
            position += length + 1;
            if (rest[length] == '"')
                return result.ToString();
            // The position moves past the letter before ReadEscape runs, which therefore finds the
            // four digits of a "u" escape at the position.
            result.Append(ReadEscape(text[position++]));
        }
    }

    char ReadEscape(char letter)
    {
        switch (letter)
        {
            case '"' or '\\' or '/':
                return letter;
            case 'b':
                return '\b';
            case 'f':
                return '\f';
            case 'n':
                return '\n';
            case 'r':
                return '\r';
            case 't':
                return '\t';
            case 'u'
                when position + 4 <= text.Length
                    && ushort.TryParse(
                        text.AsSpan(position, 4),
                        NumberStyles.AllowHexSpecifier,
                        CultureInfo.InvariantCulture,
                        out var unit
                    ):
                position += 4;
                return (char)unit;
            default:
                throw Expected("an escape that JSON knows");
        }
    }

    /// <summary>
    /// Interns a short string in a direct-mapped cache: thousands of records repeat the same keys and ids.
    /// </summary>
    string Intern(ReadOnlySpan<char> characters)
    {
        if (characters.Length > MaxInternedLength)
            return characters.ToString();
        var hash = (uint)characters.Length;
        foreach (var character in characters)
            hash = (hash ^ character) * 16777619;
        // The shift mixes high bits of the hash into the low bits that the mask keeps. The ref
        // lets the assignment below replace the slot's content.
        ref var known = ref internCache[(hash ^ hash >> 15) & (internCache.Length - 1)];
        // Different strings can share a slot, so the characters are compared. On a mismatch the
        // newer string takes the slot, which costs only an allocation if the older one returns.
        if (known is null || !characters.SequenceEqual(known))
            known = characters.ToString();
        return known;
    }

    object ReadNumber()
    {
        var start = position;
        var negative = Peek() == '-';
        if (negative)
            position++;
        long digits = 0;
        var count = 0;
        // Number of digits after the point, or -1 while no point was seen.
        var decimals = -1;
        for (; position < text.Length; position++)
        {
            var character = text[position];
            if (char.IsAsciiDigit(character))
            {
                // May wrap on long numbers. The result is then ignored, because the digit count
                // sends them to the parsers below.
                digits = unchecked(digits * 10 + (character - '0'));
                count++;
                if (decimals >= 0)
                    decimals++;
            }
            else if (character == '.' && decimals < 0)
                decimals = 0;
            else
                break;
        }
        if (count == 0)
        {
            position = start;
            throw Expected("a value");
        }
        var hasExponent = position < text.Length && text[position] is 'e' or 'E';
        // Eighteen digits always fit in a long. Leading zeros count as digits too, which at worst
        // selects the slower path.
        if (!hasExponent && decimals < 0 && count <= 18)
            return digits < SmallNumbers.Length && !negative ? SmallNumbers[digits]
                : negative ? -digits
                : digits;
        // Up to 15 digits are exact in a double, so "12.50" becomes 1250 / 100 = 12.5. Negating
        // after the division keeps the sign of "-0.0".
        if (!hasExponent && decimals >= 0 && count <= 15)
            return negative ? -(digits / PowersOfTen[decimals]) : digits / PowersOfTen[decimals];

        // Collects exponent characters in any order; TryParse below decides whether they form a
        // number.
        while (
            position < text.Length && (char.IsAsciiDigit(text[position]) || text[position] is 'e' or 'E' or '+' or '-')
        )
            position++;
        var number = text.AsSpan(start, position - start);
        // An integer beyond the range of long falls through and becomes a double, as
        // 9223372036854775808 does.
        if (!hasExponent && decimals < 0 && long.TryParse(number, CultureInfo.InvariantCulture, out var integer))
            return integer;
        if (double.TryParse(number, NumberStyles.Float, CultureInfo.InvariantCulture, out var value))
            return value;
        position = start;
        throw Expected("a number");
    }

    object? ReadWord(string word, object? value)
    {
        // The character after the word is not checked here. In "truex" the caller finds "x" where
        // a comma, a bracket or the end must be.
        if (!text.AsSpan(position).StartsWith(word))
            throw Expected("a value");
        position += word.Length;
        return value;
    }

    void Expect(char expected)
    {
        if (Peek() != expected)
            throw Expected($"\"{expected}\"");
        position++;
    }

    /// <summary>Skips white space and returns the next character, or NUL at the end.</summary>
    char Peek()
    {
        while (position < text.Length && text[position] is ' ' or '\n' or '\r' or '\t')
            position++;
        return position < text.Length ? text[position] : '\0';
    }

    FormatException Expected(string expected) => SyntaxError($"{expected} expected");

    FormatException SyntaxError(string message)
    {
        var before = text.AsSpan(0, Math.Min(position, text.Length));
        var line = before.Count('\n') + 1;
        // Without a line break LastIndexOf returns -1, so the column starts at 1 on the first line
        // as on the others.
        var column = before.Length - before.LastIndexOf('\n');
        return new FormatException($"JSON, line {line}, column {column}: {message}");
    }
}
