/*
 * Compares the game's MessagePack and JSON codecs with MessagePack for C# and System.Text.Json on
 * one inventory of 200 stacks. The inventory is encoded once per instance, and those bytes feed
 * the read benchmarks. Each read benchmark passes its result to a Use overload, which visits the
 * whole tree and folds it into a number, so that lazily parsed values are read too. The write
 * benchmarks start from trees that already exist, so parsing is not in their time.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Values;
using MessagePack;

namespace Emberhold.Benchmarks;

/// <summary>Decodes, traverses and encodes an inventory with the game's codecs and with reference libraries.</summary>
[MemoryDiagnoser]
[CategoriesColumn]
[GroupBenchmarksBy(BenchmarkLogicalGroupRule.ByCategory)]
public class CodecsBenchmarks
{
    /// <summary>
    /// A static field, so it is ready before the instance fields below encode it.
    /// </summary>
    static readonly IValue Inventory = new ListValue([.. Enumerable.Range(0, 200).Select(Stack)]);

    readonly MessagePackEncoder messagePackEncoder = new();
    readonly MessagePackDecoder messagePackDecoder = new();
    readonly JsonEncoder jsonEncoder = new();
    readonly JsonDecoder jsonDecoder = new();

    /// <summary>
    /// Field initializers cannot use other instance fields, so these two lines create their own
    /// encoders.
    /// </summary>
    readonly byte[] messagePack = new MessagePackEncoder().Encode(Inventory);
    readonly byte[] json = new JsonEncoder().Encode(Inventory);
    readonly object objects;
    readonly JsonNode nodes;

    /// <summary>
    /// The byte arrays are filled by field initializers, which run before this body. Both libraries
    /// therefore get their write input from the game codecs' own output.
    /// </summary>
    public CodecsBenchmarks()
    {
        objects = MessagePackSerializer.Deserialize<object>(messagePack);
        nodes = JsonNode.Parse(json)!;
    }

    /// <summary>
    /// Each category has its own baseline, and grouping by category makes the ratios compare
    /// benchmarks of the same format and direction.
    /// </summary>
    [Benchmark(Baseline = true), BenchmarkCategory("read MessagePack")]
    public double MessagePackPackageReads() => Use(MessagePackSerializer.Deserialize<object>(messagePack));

    [Benchmark, BenchmarkCategory("read MessagePack")]
    public double MessagePackReads() => Use(messagePackDecoder.Decode(messagePack));

    [Benchmark(Baseline = true), BenchmarkCategory("write MessagePack")]
    public byte[] MessagePackPackageWrites() => MessagePackSerializer.Serialize(objects);

    [Benchmark, BenchmarkCategory("write MessagePack")]
    public byte[] MessagePackWrites() => messagePackEncoder.Encode(Inventory);

    [Benchmark(Baseline = true), BenchmarkCategory("read JSON")]
    public double JsonNodesRead() => Use(JsonNode.Parse(json));

    /// <summary>
    /// The document must outlive the traversal, because its elements cannot be read after it is
    /// disposed. Use therefore finishes before the using scope ends.
    /// </summary>
    [Benchmark, BenchmarkCategory("read JSON")]
    public double JsonDocumentReads()
    {
        using var document = JsonDocument.Parse(json);
        return Use(document.RootElement);
    }

    [Benchmark, BenchmarkCategory("read JSON")]
    public double JsonReads() => Use(jsonDecoder.Decode(json));

    [Benchmark(Baseline = true), BenchmarkCategory("write JSON")]
    public byte[] JsonNodesWrite() => JsonSerializer.SerializeToUtf8Bytes(nodes);

    [Benchmark, BenchmarkCategory("write JSON")]
    public byte[] JsonWrites() => jsonEncoder.Encode(Inventory);

    /// <summary>
    /// Mixes the value kinds that a codec must handle, including null and a nested list. Index 15
    /// gives id "resource_15", amount 105, durability 1.875, broken false and cell [5, 1].
    /// </summary>
    static IValue Stack(int index) =>
        new DictionaryValue(
            new()
            {
                ["id"] = new StringValue($"resource_{index}"),
                ["amount"] = new IntValue(index * 7),
                ["created"] = new LongValue(1_700_000_000_000 + index),
                ["durability"] = new DoubleValue(index / 8.0),
                ["broken"] = new BoolValue(index % 2 == 0),
                ["owner"] = new NullValue(),
                ["cell"] = new ListValue([new IntValue(index % 10), new IntValue(index / 10)]),
                ["note"] = new StringValue("found beside the old bridge"),
            }
        );

    /// <summary>
    /// Adds key lengths, text lengths and numbers recursively. Values other than dictionaries,
    /// lists and strings go through AsDouble with 0 as its argument.
    /// </summary>
    static double Use(IValue value)
    {
        double sum = 0;
        switch (value)
        {
            case DictionaryValue dictionary:
                foreach (var (key, item) in dictionary)
                    sum += key.Length + Use(item);
                return sum;
            case ListValue list:
                foreach (var item in list)
                    sum += Use(item);
                return sum;
            case StringValue text:
                return text.AsString().Length;
            default:
                return value.AsDouble(0);
        }
    }

    static double Use(object? value)
    {
        double sum = 0;
        switch (value)
        {
            case Dictionary<object, object> dictionary:
                foreach (var (key, item) in dictionary)
                    sum += ((string)key).Length + Use(item);
                return sum;
            case object[] list:
                foreach (var item in list)
                    sum += Use(item);
                return sum;
            case string text:
                return text.Length;
            case null:
                return 0;
            default:
                return Convert.ToDouble(value);
        }
    }

    /// <summary>
    /// JsonNode represents a JSON null as a C# null, which the null-conditional call sends to the
    /// default case. For example, {"amount": 105, "broken": false} gives 6 + 105 + 6 + 0 = 117.
    /// </summary>
    static double Use(JsonNode? value)
    {
        double sum = 0;
        switch (value?.GetValueKind())
        {
            case JsonValueKind.Object:
                foreach (var (key, item) in value.AsObject())
                    sum += key.Length + Use(item);
                return sum;
            case JsonValueKind.Array:
                foreach (var item in value.AsArray())
                    sum += Use(item);
                return sum;
            case JsonValueKind.String:
                return value.GetValue<string>().Length;
            case JsonValueKind.Number:
                return value.GetValue<double>();
            default:
                return 0;
        }
    }

    /// <summary>
    /// JsonElement is a struct with its own kind for null, so null and booleans both reach the
    /// default case and count as 0.
    /// </summary>
    static double Use(JsonElement value)
    {
        double sum = 0;
        switch (value.ValueKind)
        {
            case JsonValueKind.Object:
                foreach (var item in value.EnumerateObject())
                    sum += item.Name.Length + Use(item.Value);
                return sum;
            case JsonValueKind.Array:
                foreach (var item in value.EnumerateArray())
                    sum += Use(item);
                return sum;
            case JsonValueKind.String:
                return value.GetString()!.Length;
            case JsonValueKind.Number:
                return value.GetDouble();
            default:
                return 0;
        }
    }
}
