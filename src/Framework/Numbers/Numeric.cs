using System.Globalization;
using System.Numerics;

namespace Emberhold.Framework.Numbers;

/// <summary>
/// Formats floating-point numbers for saves. Saves are compared and sent as text, so this uses its own digit generator:
/// .NET rounds differently and would change the text of existing saves.
/// </summary>
public static class Numeric
{
    /// <summary>
    /// Maximum output length of <see cref="Format(double, Span{char})"/>: sign, 15 digits, point and four zeros.
    /// </summary>
    public const int MaxLength = 24;

    /// <summary>Maximum output length with a specifier: 311 grouped digits, 99 decimals and the symbols.</summary>
    public const int MaxSpecifiedLength = 528;

    const int MaxDigits = 352;

    /// <summary>Writes a finite number with up to 15 significant digits and returns the length.</summary>
    public static int Format(double value, Span<char> text) => Format(value, 15, text);

    /// <summary>Writes a finite number with up to 7 significant digits and returns the length.</summary>
    public static int Format(float value, Span<char> text) => Format(value, 7, text);

    /// <summary>
    /// Writes a number in the invariant culture and returns the length. The specifier is empty, or one of C, D, E, F, G,
    /// N, P and X followed by a digit count up to 99. D and X are for integers only.
    /// </summary>
    public static int Format<T>(T value, ReadOnlySpan<char> specifier, Span<char> text)
        where T : struct, INumber<T>
    {
        if (!T.IsFinite(value))
            return Write(value, "", text);

        var (letter, count) = ParseSpecifier(specifier);
        var style = char.ToUpperInvariant(letter);
        var isFloating = value is float or double;
        if (!(isFloating || value is decimal ? "CEFGNP" : "CDEFGNPX").Contains(style))
            throw new FormatException($"Unknown format specifier '{letter}'.");
        if (!isFloating)
            return Write(value, specifier, text);

        var (usual, full) = value is float ? (7, 9) : (15, 17);
        var precision = (style == 'G' && count > usual) || (style == 'E' && count >= usual) ? full : usual;
        var length = Format(double.CreateTruncating(value), precision, text);
        if (letter == 'G' && count < 1)
            return length;

        // Round the generated digits rather than the binary value, so that 1.005 gives 1.01.
        var rounded = double.Parse(text[..length], CultureInfo.InvariantCulture);
        return Math.Abs(rounded) is > 1e-11 and < 1e26
            ? Write(decimal.Parse(text[..length], NumberStyles.Float, CultureInfo.InvariantCulture), specifier, text)
            : Write(rounded, specifier, text);
    }

    /// <summary>Returns NUL as the letter of a malformed specifier, and -1 for a missing count.</summary>
    static (char Letter, int Count) ParseSpecifier(ReadOnlySpan<char> specifier) =>
        specifier switch
        {
            [] => ('G', -1),
            [var letter] when char.IsAsciiLetter(letter) => (letter, -1),
            [var letter, .. var digits]
                when char.IsAsciiLetter(letter)
                    && int.TryParse(digits, NumberStyles.None, null, out var count)
                    && count < 100 => (letter, count),
            _ => ('\0', -1),
        };

    static int Write<T>(T value, ReadOnlySpan<char> specifier, Span<char> text)
        where T : ISpanFormattable =>
        value.TryFormat(text, out var length, specifier, CultureInfo.InvariantCulture)
            ? length
            : throw new ArgumentException("The buffer is too small.", nameof(text));

    static int Format(double value, int precision, Span<char> text)
    {
        Span<char> buffer = stackalloc char[MaxDigits + 1];
        var exponent = Digits(Math.Abs(value), precision, buffer);
        var digits = buffer[..precision].TrimEnd('0');
        if (digits.IsEmpty)
        {
            text[0] = '0';
            return 1;
        }

        var length = 0;
        if (value < 0)
            text[length++] = '-';
        if (exponent > precision || exponent < -3)
        {
            text[length++] = digits[0];
            if (digits.Length > 1)
                length = Append(digits[1..], Append(".", length, text), text);
            length = Append(exponent > 0 ? "E+" : "E-", length, text);
            Math.Abs(exponent - 1).TryFormat(text[length..], out var written, "00");
            return length + written;
        }

        var whole = Math.Clamp(exponent, 0, digits.Length);
        length = exponent > 0 ? Append(digits[..whole], length, text) : Append("0", length, text);
        for (var i = whole; i < exponent; i++)
            text[length++] = '0';
        if (digits.Length == whole)
            return length;
        text[length++] = '.';
        for (var i = exponent; i < 0; i++)
            text[length++] = '0';
        return Append(digits[whole..], length, text);
    }

    static int Append(ReadOnlySpan<char> part, int length, Span<char> text)
    {
        part.CopyTo(text[length..]);
        return length + part.Length;
    }

    /// <summary>
    /// Writes the significant digits of a positive number, rounded half up, and returns the exponent e for which the
    /// value is 0.digits × 10^e.
    /// </summary>
    static int Digits(double value, int precision, Span<char> digits)
    {
        var whole = Math.Truncate(value);
        var fraction = value - whole;
        var count = 0;
        var exponent = 0;
        if (whole != 0)
        {
            while (whole != 0)
            {
                var quotient = whole / 10;
                whole = Math.Truncate(quotient);
                digits[count++] = (char)('0' + (int)((quotient - whole + 0.03) * 10));
            }
            digits[..count].Reverse();
            exponent = count;
        }
        else if (fraction > 0)
        {
            for (var next = fraction * 10; next < 1; next *= 10)
            {
                fraction = next;
                exponent--;
            }
        }

        while (count <= precision)
        {
            fraction *= 10;
            var digit = Math.Truncate(fraction);
            fraction -= digit;
            digits[count++] = (char)('0' + (int)digit);
        }

        if (digits[precision] < '5')
            return exponent;
        var last = precision - 1;
        while (last >= 0 && digits[last] == '9')
            digits[last--] = '0';
        if (last >= 0)
        {
            digits[last]++;
            return exponent;
        }
        digits[0] = '1';
        return exponent + 1;
    }
}
