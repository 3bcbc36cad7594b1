/*
 * Defines the calls by which a value is written in any wire format, and holds the buffer that the
 * formats write to. A container is a Begin call, its contents and the matching End call; in a
 * dictionary, WriteKey comes before each value.
 */
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Codecs;

/// <summary>Base class of the wire format writers.</summary>
abstract class Stream : IStream
{
    protected ByteWriter Bytes { get; } = new();

    public abstract void Write(bool value);
    public abstract void Write(byte value);
    public abstract void Write(short value);
    public abstract void Write(int value);
    public abstract void Write(long value);
    public abstract void Write(float value);
    public abstract void Write(double value);
    public abstract void Write(string? value);
    public abstract void Write(byte[]? value);
    public abstract void WriteKey(string key);
    public abstract void BeginDictionary(uint capacity);
    public abstract void EndDictionary();
    public abstract void BeginMap(uint capacity);
    public abstract void EndMap();
    public abstract void BeginList(uint capacity);
    public abstract void EndList();
    public abstract void BeginTuple(uint capacity);
    public abstract void EndTuple();
    public abstract void WriteAtom(string atom);
    public abstract void WriteNull();

    /// <summary>
    /// Virtual because a format may have to finish its output first, as JSON does with its last
    /// comma.
    /// </summary>
    public virtual byte[] ToArray() => Bytes.ToArray();

    /// <summary>Resets the writer for reuse.</summary>
    public virtual void Clear() => Bytes.Clear();
}
