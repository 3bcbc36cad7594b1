using System.Buffers;
using System.Globalization;
using System.Text;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Codecs;

/// <summary>
/// JSON, read leniently: commas may be missing or too many. Of a repeated key the last value holds, in the first place.
/// </summary>
public sealed class JsonDecoder : Decoder
{
    public override IValue Decode(ReadOnlySpan<byte> data) => new Reader(data).Value();

    private static readonly SearchValues<byte> NumberCharacters = SearchValues.Create("0123456789+-.eE"u8);

    private enum Token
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

    private ref struct Reader(ReadOnlySpan<byte> text)
    {
        private readonly ReadOnlySpan<byte> _text = text;
        private int _index;
        private Nesting _nesting;
        private ArrayBufferWriter<char>? _unescaped;

        public IValue Value() => Value(NextToken());

        private IValue Value(Token token) =>
            token switch
            {
                Token.CurlyOpen => Object(),
                Token.SquaredOpen => Array(),
                Token.String => new StringValue(String()),
                Token.Number => Number(),
                Token.True => new BoolValue(true),
                Token.False => new BoolValue(false),
                Token.Null => new NullValue(),
                _ => throw new FormatException($"Unrecognized token at index{_index}"),
            };

        private Token NextToken()
        {
            byte first;
            do
            {
                if (_index >= _text.Length)
                    throw new FormatException("Reached end of string unexpectedly");
                first = _text[_index++];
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
                (byte)'t' when Follows("rue"u8) => Token.True,
                (byte)'f' when Follows("alse"u8) => Token.False,
                (byte)'n' when Follows("ull"u8) => Token.Null,
                _ => throw new FormatException($"Could not find token at index {_index - 1}"),
            };
        }

        private bool Follows(ReadOnlySpan<byte> word)
        {
            if (!_text[_index..].StartsWith(word))
                return false;
            _index += word.Length;
            return true;
        }

        private DictionaryValue Object()
        {
            _nesting.Enter();
            var items = new OrderedDictionary<string, IValue>(UsualEntries);
            for (Token token; (token = NextToken()) != Token.CurlyClose; )
            {
                if (token == Token.Comma)
                    continue;
                var key = String();
                if (NextToken() != Token.Colon)
                    throw new FormatException($"Expected colon at index {_index}");
                items[key] = Value();
            }

            _nesting.Leave();
            return new DictionaryValue(items);
        }

        private ListValue Array()
        {
            _nesting.Enter();
            var items = new List<IValue>();
            for (Token token; (token = NextToken()) != Token.SquaredClose; )
                if (token != Token.Comma)
                    items.Add(Value(token));
            _nesting.Leave();
            return new ListValue(items);
        }

        private string String()
        {
            var run = Run();
            if (_text[_index++] == '"')
                return Encoding.UTF8.GetString(run);

            _unescaped ??= new();
            _unescaped.ResetWrittenCount();
            do
            {
                Encoding.UTF8.GetChars(run, _unescaped);
                Unescape(_unescaped);
                run = Run();
            } while (_text[_index++] != '"');
            Encoding.UTF8.GetChars(run, _unescaped);
            return _unescaped.WrittenSpan.ToString();
        }

        /// <summary>What stands before the next quote or backslash.</summary>
        private ReadOnlySpan<byte> Run()
        {
            var rest = _text[_index..];
            var length = rest.IndexOfAny((byte)'"', (byte)'\\');
            if (length < 0)
                throw new FormatException("Unexpectedly reached end of string");
            _index += length;
            return rest[..length];
        }

        private void Unescape(ArrayBufferWriter<char> text)
        {
            if (_index == _text.Length)
                throw new FormatException("Unexpectedly reached end of string");
            var escape = _text[_index++];
            var known = "\"\\/bfnrt"u8.IndexOf(escape);
            if (known >= 0)
                text.Write("\"\\/\b\f\n\r\t".AsSpan(known, 1));
            else if (escape == 'u' && _text.Length - _index >= 4)
            {
                var unit = 0;
                for (var end = _index + 4; _index < end; _index++)
                    unit = (unit << 4) | Digit(_text[_index]);
                text.Write([(char)unit]);
            }
        }

        private static int Digit(byte character) =>
            character switch
            {
                >= (byte)'0' and <= (byte)'9' => character - '0',
                >= (byte)'a' and <= (byte)'f' => character - 'a' + 10,
                >= (byte)'A' and <= (byte)'F' => character - 'A' + 10,
                _ => 0,
            };

        /// <summary>A whole number where it is one of 64 bits, else a real one.</summary>
        private IValue Number()
        {
            var start = _index - 1;
            var length = _text[_index..].IndexOfAnyExcept(NumberCharacters);
            _index = length < 0 ? _text.Length : _index + length;
            var number = _text[start.._index];
            if (long.TryParse(number, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var whole))
                return new LongValue(whole);
            var real = double.Parse(number, NumberStyles.Float, CultureInfo.InvariantCulture);
            return double.IsFinite(real) ? new DoubleValue(real) : throw new FormatException();
        }
    }
}
