/*
 * Streams JSON into a CustomStringBuilder without building a tree first. Each value passes through
 * BeginValue, which looks at the last character of the output to decide whether a comma is due, so
 * no nesting state is kept. Callers must pair start and end calls and follow each key with one
 * value, as neither is checked. The output should be empty when a new document begins, or its
 * first value gets a comma.
 */
using System.Buffers;
using System.Numerics;

namespace Emberhold.Framework.Data;

/// <summary>Writes compact ASCII-only JSON that round-trips through <see cref="JsonReader"/>.</summary>
/// <param name="report">Called for NaN and infinity, which are written as 0.</param>
public sealed class JsonWriter(CustomStringBuilder output, Action<string>? report = null) : ISerializeWriter
{
    /// <summary>
    /// ASCII from the space up to 0x7F, except the quote and the backslash. All other characters
    /// are escaped, which keeps the output ASCII.
    /// </summary>
    static readonly SearchValues<char> Plain = SearchValues.Create([
        .. Enumerable.Range(' ', 0x80 - ' ').Select(unit => (char)unit).Except("\"\\"),
    ]);

    /// <summary>
    /// Used only in the message of ReportNonFinite. It is the key written last, not a path.
    /// </summary>
    string lastKey = "";

    public SaveSerializationContext Context { get; private set; }

    public void SetContext(SaveSerializationContext context) => Context = context;

    public void WriteDictionaryStart() => BeginValue().Append('{');

    public void WriteDictionaryEnd() => output.Append('}');

    public void WriteArrayStart() => BeginValue().Append('[');

    public void WriteArrayEnd() => output.Append(']');

    public ISerializeWriter WriteKey(string key)
    {
        // A key is written like a string value and so gets its own comma. The colon after it then
        // tells BeginValue to add none before the value.
        WriteValue(key);
        output.Append(':');
        lastKey = key;
        return this;
    }

    public void WriteValue(int value) => BeginValue().Append(value);

    public void WriteValue(long value) => BeginValue().Append(value);

    /// <summary>
    /// The conditional has type float, so finite values use the float overload and are not widened
    /// to double.
    /// </summary>
    public void WriteValue(float value) => BeginValue().Append(float.IsFinite(value) ? value : ReportNonFinite(value));

    public void WriteValue(double value) =>
        BeginValue().Append(double.IsFinite(value) ? value : ReportNonFinite(value));

    public void WriteValue(bool value) => BeginValue().Append(value ? "true" : "false");

    public void WriteValue(string value)
    {
        ArgumentNullException.ThrowIfNull(value);
        BeginValue().Append('"');
        var rest = value.AsSpan();
        // Copies plain runs whole and stops only at characters to escape. For a"b it appends a,
        // then the escaped quote, and the b after the loop.
        for (var plain = rest.IndexOfAnyExcept(Plain); plain >= 0; plain = rest.IndexOfAnyExcept(Plain))
        {
            output.Append(rest[..plain]);
            WriteEscape(rest[plain]);
            rest = rest[(plain + 1)..];
        }
        output.Append(rest);
        output.Append('"');
    }

    public void WriteValue(Vector3 value)
    {
        // Each component goes through the float overload, so a NaN component is reported and
        // becomes 0 while the array keeps three elements.
        WriteArrayStart();
        WriteValue(value.X);
        WriteValue(value.Y);
        WriteValue(value.Z);
        WriteArrayEnd();
    }

    /// <summary>
    /// The text must be one complete value, because its last character decides whether the next
    /// value gets a comma.
    /// </summary>
    public void WriteValue(char[] json) => BeginValue().Append(json);

    public void WriteValue(ISerializableObject value) => value.Serialize(this);

    public string GetString() => output.GetString();

    void WriteEscape(char unit)
    {
        output.Append('\\');
        switch (unit)
        {
            case '\t':
                output.Append('t');
                break;
            case '\n':
                output.Append('n');
                break;
            case '\r':
                output.Append('r');
                break;
            case '"' or '\\':
                output.Append(unit);
                break;
            default:
                Span<char> digits = stackalloc char[5];
                digits[0] = 'u';
                ((int)unit).TryFormat(digits[1..], out _, "X4");
                output.Append(digits);
                break;
        }
    }

    /// <summary>Writes the separator before a value, so that a skipped value never leaves a stray comma.</summary>
    CustomStringBuilder BeginValue()
    {
        // The pattern needs at least one character, so empty output gets no comma. A string
        // containing a bracket cannot mislead it, since strings end with a quote.
        if (output.Text is [.., not ('{' or '[' or ':')])
            output.Append(',');
        return output;
    }

    int ReportNonFinite(double value)
    {
        report?.Invoke($"Cannot save {value} under \"{lastKey}\"; writing 0 instead.");
        return 0;
    }
}
