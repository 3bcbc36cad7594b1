/*
 * Writes a value whose type is known only at run time by picking the matching writer call.
 * WriteAny handles single values itself and passes maps to WriteDict and other sequences to
 * WriteArray, which call WriteAny again for each entry, so nesting is followed to any depth. An
 * unsupported value throws after everything before it has already gone to the writer.
 */
using System.Collections;
using System.Numerics;

namespace Emberhold.Framework.Data;

/// <summary>Writes untyped values into a save, mostly nodes that are preserved as loaded.</summary>
public static class RawNodeWriter
{
    public static void WriteAny(this ISerializeWriter writer, object? value)
    {
        // The order matters: strings, char arrays and maps are also IEnumerable, so their cases
        // must come before the general one. Otherwise a string would be taken apart into chars,
        // which are unsupported.
        switch (value)
        {
            case null:
                // Goes out as ready JSON through the char[] overload; as a string it would become
                // text.
                writer.WriteValue("null".ToCharArray());
                break;
            case ISerializableObject saved:
                writer.WriteValue(saved);
                break;
            case string text:
                writer.WriteValue(text);
                break;
            case char[] json:
                writer.WriteValue(json);
                break;
            case bool flag:
                writer.WriteValue(flag);
                break;
            case int number:
                writer.WriteValue(number);
                break;
            case long number:
                writer.WriteValue(number);
                break;
            case float number:
                writer.WriteValue(number);
                break;
            case double number:
                writer.WriteValue(number);
                break;
            case Vector3 vector:
                writer.WriteValue(vector);
                break;
            // Matches only maps with object values. A Dictionary<string, int> falls through to the
            // sequence case, where its first pair throws.
            case IEnumerable<KeyValuePair<string, object?>> map:
                writer.WriteDict(map);
                break;
            case IEnumerable values:
                writer.WriteArray(values);
                break;
            default:
                throw new NotSupportedException($"Unsupported value type: '{value.GetType().Name}'");
        }
    }

    public static void WriteDict(this ISerializeWriter writer, IEnumerable<KeyValuePair<string, object?>> map)
    {
        writer.WriteDictionaryStart();
        foreach (var (key, value) in map)
            writer.WriteKey(key).WriteAny(value);
        writer.WriteDictionaryEnd();
    }

    public static void WriteArray(this ISerializeWriter writer, IEnumerable values)
    {
        writer.WriteArrayStart();
        foreach (var value in values)
            writer.WriteAny(value);
        writer.WriteArrayEnd();
    }
}
