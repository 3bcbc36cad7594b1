/*
 * Presents raw bytes as a node of the value tree and decodes them as UTF-8 when text is requested.
 */
using System.Diagnostics.CodeAnalysis;
using System.Text;

namespace Emberhold.Framework.Values;

/// <summary>Wraps a byte array, which may be null, without copying it.</summary>
public sealed class ByteArrayValue(byte[]? value) : PrimitiveValue<byte[]?>(value)
{
    public override string AsString() => Encoding.UTF8.GetString(Value!);

    /// <summary>
    /// The default goes unused, as invalid UTF-8 becomes replacement characters instead of failing.
    /// </summary>
    [return: NotNullIfNotNull(nameof(defaultValue))]
    public override string? AsString(string? defaultValue) => AsString();

    public override byte[] AsByteArray() => Value!;

    public override bool TryAsByteArray([NotNullWhen(true)] out byte[]? bytes)
    {
        bytes = AsByteArray();
        return true;
    }

    public override void Write(IStream stream) => stream.Write(Value);

    public override string ToString() => $"<<{string.Join(',', Value ?? [])}>>";

    /// <summary>
    /// Null is handled apart because it would convert to an empty span and so equal an empty array.
    /// </summary>
    protected override bool IsEqual(byte[]? other) =>
        Value is null || other is null ? Value == other : Value.AsSpan().SequenceEqual(other);
}
