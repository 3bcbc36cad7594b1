using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;

namespace Emberhold.Replication.Ecs;

/// <summary>A deterministic sequence: peers with the same state draw the same values. Each call takes one step.</summary>
public interface IRandom : IDescribedModel<IRandomDescription>
{
    /// <summary>Returns a value in [0, 1).</summary>
    double Next();

    bool Check(double probability) => probability >= Next();

    /// <summary>Returns a value in [min, max). Note that the upper bound comes first.</summary>
    int GetFromRange(int max, int min) => min + (int)(Next() * (max - min));

    T GetFromCollection<T>(IListCollection<T> collection) => collection[GetFromRange(collection.Count, 0)];

    T GetFromList<T>(IReadOnlyList<T> list) => list[GetFromRange(list.Count, 0)];
}

public sealed class Random(string id, IEntity entity, IRandomDescription description)
    : DescribedModel<LongProperty, IRandomDescription>(entity, description, new(id, 0)),
        IRandom
{
    public double Next()
    {
        // Step 0 means that the sequence has not been seeded.
        var step = (uint)Data.Value;
        step = step == 0 ? Description.Seed.Generate(Owner) : step + 1;
        Data.Value = step;
        return Description.GetNext(step);
    }
}

public interface IRandomDescription : ITyped, IIdentified
{
    ISeed Seed { get; }

    double GetNext(uint step);
}

public sealed record SinRandomDescription(string Id, string Type, ISeed Seed) : IRandomDescription
{
    public double GetNext(uint step) => ((long)(Math.Sin(step) * 4294967296.0) & 0xFFFF) / 65536.0;
}

public interface ISeed
{
    uint Generate(IEntity entity);
}

public sealed class RandomSeed(int min, int max) : ISeed
{
    public uint Generate(IEntity entity) => (uint)System.Random.Shared.Next(min, max);
}
