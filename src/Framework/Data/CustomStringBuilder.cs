using System.Globalization;
using System.Numerics;
using System.Text;
using Emberhold.Framework.Numbers;

namespace Emberhold.Framework.Data;

/// <summary>Reusable text buffer for saves. Appends numbers without allocating.</summary>
public sealed class CustomStringBuilder(int capacity)
{
    char[] data = new char[Math.Max(capacity, 1)];

    public int Length { get; private set; }

    public ReadOnlySpan<char> Text => data.AsSpan(0, Length);

    public void Append(char character)
    {
        Reserve(1)[0] = character;
        Length++;
    }

    public void Append(ReadOnlySpan<char> text)
    {
        text.CopyTo(Reserve(text.Length));
        Length += text.Length;
    }

    public void Append(long value)
    {
        value.TryFormat(Reserve(20), out var written, default, CultureInfo.InvariantCulture);
        Length += written;
    }

    public void Append(double value) => Length += Numeric.Format(value, Reserve(Numeric.MaxLength));

    public void Append(float value) => Length += Numeric.Format(value, Reserve(Numeric.MaxLength));

    /// <summary>Appends a number in a one-letter format; see <see cref="Numeric.Format{T}"/>.</summary>
    public void Append<T>(T value, ReadOnlySpan<char> specifier)
        where T : struct, INumber<T> => Length += Numeric.Format(value, specifier, Reserve(Numeric.MaxSpecifiedLength));

    public string GetString() => Text.ToString();

    /// <summary>
    /// Encodes the text as UTF-8 into <paramref name="bytes"/>, reallocating it if it is too small, and returns the
    /// byte count.
    /// </summary>
    public int GetBytes(ref byte[] bytes)
    {
        var length = Encoding.UTF8.GetByteCount(Text);
        if (bytes.Length < length)
            bytes = new byte[length + length / 4];
        return Encoding.UTF8.GetBytes(Text, bytes);
    }

    /// <summary>Empties the builder. <paramref name="resetData"/> also overwrites the buffer.</summary>
    public void Clear(bool resetData)
    {
        Length = 0;
        if (resetData)
            Array.Fill(data, ' ');
    }

    Span<char> Reserve(int length)
    {
        if (data.Length < Length + length)
            Array.Resize(ref data, (int)BitOperations.RoundUpToPowerOf2((uint)(Length + length)));
        return data.AsSpan(Length);
    }
}
