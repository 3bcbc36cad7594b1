/*
 * Measures serializing a save and packing it as separate steps of one SaveJob. The save has a
 * player section and a world section with ten locations, whose texts go through a
 * SerializationCache. Write invalidates one location before serializing, while WriteAll passes
 * IsLast to the context. Setup serializes before it packs, so the Pack benchmark starts with a job
 * that already holds a save.
 */
using BenchmarkDotNet.Attributes;
using Emberhold.Framework.Data;
using Emberhold.Game.Persistence;

namespace Emberhold.Benchmarks.Data;

/// <summary>
/// A 2 MB save, of which the player and the current location are 300 KB. Serialization runs on the main thread with a
/// budget of 4 ms; compression does not.
/// </summary>
[MemoryDiagnoser]
public class SaveBenchmarks
{
    const int PlayerEntities = 1_000;
    const int LocationEntities = 1_900;
    const int Locations = 10;

    readonly SaveJob job = new();
    readonly SaveSnapshot snapshot = new();
    readonly World world = new();
    (string, ISaveManager)[] sections = [];
    /// <summary>
    /// Incremented before each use, so no two serializations get the same marker.
    /// </summary>
    double marker;

    [GlobalSetup]
    public void SetUp()
    {
        sections = [("player", new Entities(PlayerEntities)), ("locations", world)];
        // After the second unchanged save, the other locations are cached.
        for (var i = 0; i < 3; i++)
            Write();
        Pack();
    }

    [Benchmark]
    public void Write()
    {
        // Location "0" plays the part of the current location, whose text must be written again in
        // each save.
        world.Texts.Invalidate("0");
        job.Serialize(sections, new SaveSerializationContext(++marker));
    }

    /// <summary>Serializes every location, as on exit.</summary>
    [Benchmark]
    public void WriteAll() => job.Serialize(sections, new SaveSerializationContext(++marker, IsLast: true));

    [Benchmark]
    public void Pack() => job.Pack(snapshot);

    sealed class World : ISaveManager
    {
        readonly Dictionary<string, Entities> locations = Enumerable
            .Range(0, Locations)
            .ToDictionary(i => i.ToString(), _ => new Entities(LocationEntities));

        public SerializationCache Texts { get; } = new();

        public bool IsSerializable => true;

        public void Serialize(ISerializeWriter writer) => Texts.Write(writer, locations);
    }

    /// <summary>Location objects of about 100 characters each.</summary>
    sealed class Entities(int count) : ISaveManager
    {
        /// <summary>
        /// Repeatable values from 0 up to 100 with at most three decimals: index 200 gives 150.62 %
        /// 100 = 50.62.
        /// </summary>
        readonly double[] values = [.. Enumerable.Range(0, count).Select(i => Math.Round(i * 0.7531 % 100, 3))];

        public bool IsSerializable => true;

        public void Serialize(ISerializeWriter writer)
        {
            writer.WriteDictionaryStart();
            for (var i = 0; i < values.Length; i++)
            {
                writer.WriteKey(Names[i]).WriteDictionaryStart();
                writer.WriteKeyValue("description_id", "pine_tree");
                writer.WriteKeyValue("position", new System.Numerics.Vector3((float)values[i], 0, i));
                writer.WriteKeyValue("health", values[i]);
                writer.WriteKeyValue("is_open", i % 2 == 0);
                writer.WriteKeyValue("amount", i);
                writer.WriteDictionaryEnd();
            }
            writer.WriteDictionaryEnd();
        }

        /// <summary>
        /// Keys are made once, so creating them is not measured. The count passed to Entities must
        /// not exceed LocationEntities, or the lookup runs past the end; the player's 1,000 fits
        /// within 1,900.
        /// </summary>
        static readonly string[] Names = [.. Enumerable.Range(0, LocationEntities).Select(i => i.ToString())];
    }
}
