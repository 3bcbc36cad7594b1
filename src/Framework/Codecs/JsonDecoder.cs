/*
 * Parses UTF-8 JSON into a tree of values by recursive descent. Decode makes a new Reader for each
 * call, whose index marks the first byte not yet consumed. NextToken consumes the start of a
 * token, Value picks the method that reads the rest, and Object and Array call back into Value for
 * their contents. A TreeGuard follows the recursion and throws once there are too many values or
 * levels.
 */
using System.Buffers;
using System.Globalization;
using System.Text;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Codecs;

/// <summary>
/// Lenient JSON decoder: missing and extra commas are accepted. A duplicate key keeps its first position and its last
/// value.
/// </summary>
public sealed class JsonDecoder(int maxNodes = Decoder.DefaultMaxNodes) : Decoder(maxNodes)
{
    public override IValue Decode(ReadOnlySpan<byte> data) => new Reader(data, MaxNodes).Value();

    /// <summary>
    /// Only finds where a number ends. Whether the characters form a number is left to the parsers,
    /// so 1-2 is taken as one run and then refused.
    /// </summary>
    static readonly SearchValues<byte> NumberCharacters = SearchValues.Create("0123456789+-.eE"u8);

    enum Token
    {
        CurlyOpen,
        CurlyClose,
        SquaredOpen,
        SquaredClose,
        Colon,
        Comma,
        String,
        Number,
        True,
        False,
        Null,
    }

    ref struct Reader(ReadOnlySpan<byte> text, int maxNodes)
    {
        readonly ReadOnlySpan<byte> text = text;
        int index;
        /// <summary>
        /// A mutable struct. If the field were readonly, each call would change a copy and the
        /// counts would be lost.
        /// </summary>
        TreeGuard tree = new(maxNodes);
        /// <summary>
        /// Created at the first string with an escape and reused by later ones. String copies its
        /// result out before it returns, so the next string can overwrite the buffer.
        /// </summary>
        ArrayBufferWriter<char>? unescaped;

        public IValue Value() => Value(NextToken());

        /// <summary>
        /// Takes a token that is already consumed, because Array must look at it first to find the
        /// closing bracket.
        /// </summary>
        IValue Value(Token token)
        {
            tree.Add();
            return token switch
            {
                Token.CurlyOpen => Object(),
                Token.SquaredOpen => Array(),
                Token.String => new StringValue(String()),
                Token.Number => Number(),
                Token.True => new BoolValue(true),
                Token.False => new BoolValue(false),
                Token.Null => new NullValue(),
                _ => throw new FormatException($"Unrecognized token at index{index}"),
            };
        }

        /// <summary>
        /// Consumes the first byte of a token after any whitespace, or the whole word for true,
        /// false and null. After String or Number, the caller must read the rest.
        /// </summary>
        Token NextToken()
        {
            byte first;
            do
            {
                if (index >= text.Length)
                    throw new FormatException("Reached end of string unexpectedly");
                first = text[index++];
            } while (first is (byte)' ' or (byte)'\t' or (byte)'\n' or (byte)'\r');
            return first switch
            {
                (byte)'{' => Token.CurlyOpen,
                (byte)'}' => Token.CurlyClose,
                (byte)'[' => Token.SquaredOpen,
                (byte)']' => Token.SquaredClose,
                (byte)':' => Token.Colon,
                (byte)',' => Token.Comma,
                (byte)'"' => Token.String,
                (byte)'-' or (byte)'+' or (byte)'.' or >= (byte)'0' and <= (byte)'9' => Token.Number,
                (byte)'t' when TryConsume("rue"u8) => Token.True,
                (byte)'f' when TryConsume("alse"u8) => Token.False,
                (byte)'n' when TryConsume("ull"u8) => Token.Null,
                _ => throw new FormatException($"Could not find token at index {index - 1}"),
            };
        }

        /// <summary>
        /// Moves the index only on a full match. The first letter is already consumed, which is why
        /// the words lack it.
        /// </summary>
        bool TryConsume(ReadOnlySpan<byte> word)
        {
            if (!text[index..].StartsWith(word))
                return false;
            index += word.Length;
            return true;
        }

        DictionaryValue Object()
        {
            tree.Enter();
            var token = NextToken();
            var items = new OrderedDictionary<string, IValue>(token == Token.CurlyClose ? 0 : InitialCapacity);
            for (; token != Token.CurlyClose; token = NextToken())
            {
                if (token == Token.Comma)
                    continue;
                var key = String();
                if (NextToken() != Token.Colon)
                    throw new FormatException($"Expected colon at index {index}");
                items[key] = Value();
            }

            tree.Leave();
            return new DictionaryValue(items);
        }

        ListValue Array()
        {
            tree.Enter();
            var items = new List<IValue>();
            // Commas are skipped rather than required: [1,,2 3] gives three items. Input that ends
            // before the bracket makes NextToken throw.
            for (Token token; (token = NextToken()) != Token.SquaredClose; )
                if (token != Token.Comma)
                    items.Add(Value(token));
            tree.Leave();
            return new ListValue(items);
        }

        string String()
        {
            var run = ReadUnescapedRun();
            // Without an escape, the text is decoded straight from the input and the buffer is not
            // touched.
            if (text[index++] == '"')
                return Encoding.UTF8.GetString(run);

            unescaped ??= new();
            unescaped.ResetWrittenCount();
            // Each round starts just behind a backslash. For a\nb it writes a, then the line feed,
            // and reads the run b, which is added after the loop.
            do
            {
                Encoding.UTF8.GetChars(run, unescaped);
                Unescape(unescaped);
                run = ReadUnescapedRun();
            } while (text[index++] != '"');
            Encoding.UTF8.GetChars(run, unescaped);
            return unescaped.WrittenSpan.ToString();
        }

        /// <summary>Consumes the bytes up to the next quote or backslash.</summary>
        ReadOnlySpan<byte> ReadUnescapedRun()
        {
            var rest = text[index..];
            var length = rest.IndexOfAny((byte)'"', (byte)'\\');
            if (length < 0)
                throw new FormatException("Unexpectedly reached end of string");
            // The index now stands on the quote or backslash, so String can read that byte without
            // a range check.
            index += length;
            return rest[..length];
        }

        /// <summary>
        /// The parameter is the output and hides the field; the input is this.text here.
        /// </summary>
        void Unescape(ArrayBufferWriter<char> text)
        {
            if (index == this.text.Length)
                throw new FormatException("Unexpectedly reached end of string");
            var escape = this.text[index++];
            var known = "\"\\/bfnrt"u8.IndexOf(escape);
            // Both tables have the same order: n is at position 5 in the first, and the line feed
            // is at 5 in the second.
            if (known >= 0)
                text.Write("\"\\/\b\f\n\r\t".AsSpan(known, 1));
            else if (escape == 'u' && this.text.Length - index >= 4)
            {
                var unit = 0;
                // Each hexadecimal digit shifts in four bits, so 0041 becomes 0x41, the letter A.
                // A surrogate pair arrives as two escapes, each of which adds one UTF-16 unit.
                for (var end = index + 4; index < end; index++)
                    unit = (unit << 4) | Digit(this.text[index]);
                text.Write([(char)unit]);
            }
        }

        static int Digit(byte character) =>
            character switch
            {
                >= (byte)'0' and <= (byte)'9' => character - '0',
                >= (byte)'a' and <= (byte)'f' => character - 'a' + 10,
                >= (byte)'A' and <= (byte)'F' => character - 'A' + 10,
                _ => 0,
            };

        /// <summary>Reads a long if the number is an integer that fits, otherwise a double.</summary>
        IValue Number()
        {
            // NextToken has consumed the first character, so the number starts one byte back.
            var start = index - 1;
            var length = text[index..].IndexOfAnyExcept(NumberCharacters);
            index = length < 0 ? text.Length : index + length;
            var number = text[start..index];
            // Fractions, exponents and integers beyond 64 bits fail here and are read as a double:
            // 1e3 gives 1000.0.
            if (long.TryParse(number, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var integer))
                return new LongValue(integer);
            var real = double.Parse(number, NumberStyles.Float, CultureInfo.InvariantCulture);
            // A number such as 1e999 parses to infinity and is refused.
            return double.IsFinite(real) ? new DoubleValue(real) : throw new FormatException();
        }
    }
}
