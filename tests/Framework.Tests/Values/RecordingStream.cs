/*
 * Collects the calls a value makes while writing itself and joins them into one line of text.
 * Tests start at Of, which passes a fresh recorder to the value's Write. Each call adds one entry
 * with its kind and value, so int 5 and long 5 stay distinguishable.
 */
using System.Globalization;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Tests.Values;

/// <summary>Records a tree's writer calls as text, to distinguish types that print alike.</summary>
sealed class RecordingStream : IStream
{
    readonly List<string> calls = [];

    public static string Of(IValue value)
    {
        var calls = new RecordingStream();
        value.Write(calls);
        return string.Join(' ', calls.calls);
    }

    public void Write(bool value) => calls.Add(value ? "true" : "false");

    public void Write(byte value) => Add("byte", value);

    public void Write(short value) => Add("short", value);

    public void Write(int value) => Add("int", value);

    public void Write(long value) => Add("long", value);

    public void Write(float value) => Add("float", value);

    public void Write(double value) => Add("double", value);

    /// <summary>
    /// The quotes keep a null apart from a string that reads "absent".
    /// </summary>
    public void Write(string? value) => Add("text", value is null ? "absent" : $"'{value}'");

    /// <summary>
    /// An empty array gives "bytes " with a trailing space, which expected texts have to include.
    /// </summary>
    public void Write(byte[]? value) => Add("bytes", value is null ? "absent" : Convert.ToHexString(value));

    public void WriteKey(string key) => calls.Add($"'{key}':");

    /// <summary>
    /// The announced capacity is recorded too, so a wrong count fails a comparison.
    /// </summary>
    public void BeginDictionary(uint capacity) => Add("dictionary", capacity);

    public void EndDictionary() => calls.Add("end");

    public void BeginMap(uint capacity) => Add("map", capacity);

    public void EndMap() => calls.Add("end");

    public void BeginList(uint capacity) => Add("list", capacity);

    public void EndList() => calls.Add("end");

    public void BeginTuple(uint capacity) => Add("tuple", capacity);

    public void EndTuple() => calls.Add("end");

    public void WriteAtom(string atom) => Add("atom", atom);

    public void WriteNull() => calls.Add("null");

    /// <summary>
    /// The result is text from Of; there are no bytes to return.
    /// </summary>
    public byte[] ToArray() => throw new NotSupportedException();

    /// <summary>
    /// Formatting with the invariant culture keeps results the same under any current culture.
    /// </summary>
    void Add(string kind, object value) => calls.Add(string.Create(CultureInfo.InvariantCulture, $"{kind} {value}"));
}
