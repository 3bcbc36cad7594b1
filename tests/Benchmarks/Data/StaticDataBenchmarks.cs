/*
 * Measures reading a large JSON text and turning its nodes into typed records. Setup builds the
 * record tree, writes it to text with the game's JsonWriter and registers the type tables. The two
 * readers then parse that text, while BuildRecords works straight from the tree and includes no
 * parsing. The type tables must be registered before BuildRecords, which needs them to choose a
 * class for each "type".
 */
using System.Text.Json.Nodes;
using BenchmarkDotNet.Attributes;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Benchmarks.Data;

/// <summary>
/// Static data startup cost: parsing 10 MB of records, compared with System.Text.Json, and building 50,000 records
/// (budget: 200 ms).
/// </summary>
[MemoryDiagnoser]
public class StaticDataBenchmarks
{
    const int Records = 50_000;

    string text = "";
    DataNode family = [];

    [GlobalSetup]
    public void SetUp()
    {
        // The fixed seed gives each run the same records.
        var random = new Random(1);
        family = [];
        for (var i = 0; i < Records; i++)
            family[$"record_{i}"] = new DataNode
            {
                ["type"] = i % 2 == 0 ? "tool" : "weapon",
                ["damage"] = Math.Round(random.NextDouble() * 100, 2),
                ["speed"] = random.Next(1000),
                ["description"] = $"Something that was found near the river, number {i}",
                ["offset"] = new List<object?> { 0.5, 1L, random.NextDouble() },
                ["reward"] = new DataNode { ["type"] = "item", ["amount"] = random.Next(20) },
            };
        var writer = new JsonWriter(new CustomStringBuilder(1 << 24));
        writer.WriteDict(family);
        text = writer.GetString();
        // Init comes first because the next line extends the Factory that is current at that
        // point.
        FactoryManager.Init();
        FactoryManager.Factory = FactoryManager.Factory.With(new Rewards(), new GearTypes());
    }

    [Benchmark(Baseline = true)]
    public int PlatformReader() => Walk(JsonNode.Parse(text)!);

    [Benchmark]
    public DataNode GameReader() => JsonReader.ReadNode(text);

    [Benchmark]
    public int BuildRecords() => Description.CreateTypedDescriptions<Gear>(family).Count;

    /// <summary>
    /// JsonNode expands objects and arrays lazily, so visiting them makes the baseline build the
    /// whole tree. Strings add their length and numbers their whole part, so 0.5 adds 0. Sum throws
    /// on overflow, but these records total only some 31 million, far below the int limit.
    /// </summary>
    static int Walk(JsonNode node) =>
        node switch
        {
            JsonObject map => map.Sum(entry => Walk(entry.Value!)),
            JsonArray list => list.Sum(element => Walk(element!)),
            JsonValue value => value.TryGetValue<string>(out var text) ? text.Length
            : value.TryGetValue<long>(out var whole) ? (int)whole
            : (int)value.GetValue<double>(),
            _ => 0,
        };

    /// <summary>
    /// The property initializers read the node during construction, so BuildRecords includes the
    /// cost of each lookup and conversion.
    /// </summary>
    public class Gear(string id, DataNode node) : TypedDescription(id, node)
    {
        public float Damage { get; } = node.GetFloat("damage");

        public int Speed { get; } = node.GetInt("speed");

        public string Text { get; } = node.GetString("description");

        public System.Numerics.Vector3 Offset { get; } = node.GetVector3("offset");

        public Reward Reward { get; } = node.GetDescription<Reward>("reward");
    }

    public sealed class Weapon(string id, DataNode node) : Gear(id, node);

    public sealed class Reward(DataNode node)
    {
        public long Amount { get; } = node.GetLong("amount");
    }

    /// <summary>
    /// The names match the "type" values written in setup: even records become Gear and odd ones
    /// Weapon.
    /// </summary>
    sealed class GearTypes : TypeTable<Gear>
    {
        public GearTypes()
        {
            Add<Gear>("tool");
            Add<Weapon>("weapon");
        }
    }

    sealed class Rewards : TypeTable<Reward>
    {
        public Rewards() => Add<Reward>("item");
    }
}
