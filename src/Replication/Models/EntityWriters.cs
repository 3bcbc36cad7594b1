/*
 * Exports chosen fields of an entity to a value and applies such a value to an entity. The
 * composite writer stores each child's output under the child's key, and the composite reader
 * hands value[key] to the reader with the same key. The "writers" and "readers" nodes therefore
 * need matching keys with matching kinds of children.
 */
using Emberhold.Framework.Values;
using Emberhold.Replication.Ecs;
using Emberhold.Replication.Properties;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Models;

/// <summary>Exports selected fields of an entity.</summary>
public interface IEntityWriter
{
    IValue Write(IEntity entity);
}

public sealed class CompositeEntityWriter(DescriptionReader node) : IEntityWriter
{
    readonly Descriptions<IEntityWriter> writers = node.GetNode("writers").BuildDictionary<IEntityWriter>();

    public IValue Write(IEntity entity) => writers.Keys.Select(key => (key, writers[key].Write(entity))).ToValue();
}

/// <summary>Writes null for a dead entity.</summary>
public sealed class HealthEntityWriter(string field) : IEntityWriter
{
    readonly IValue nullValue = new NullValue();

    /// <summary>
    /// An amount of 5 gives a double of 5; 0 or less gives null.
    /// </summary>
    public IValue Write(IEntity entity) =>
        entity.Get<IResource>(field).Amount is > 0 and var amount ? new DoubleValue(amount) : nullValue;
}

public sealed class LongEntityWriter(string field) : IEntityWriter
{
    public IValue Write(IEntity entity) => new LongValue(entity.Get<ILong>(field).Value);
}

/// <summary>Applies the output of an <see cref="IEntityWriter"/>.</summary>
public interface IEntityReader
{
    void Read(IEntity entity, IValue value);
}

public sealed class CompositeEntityReader(DescriptionReader node) : IEntityReader
{
    readonly Descriptions<IEntityReader> readers = node.GetNode("readers").BuildDictionary<IEntityReader>();

    public void Read(IEntity entity, IValue value)
    {
        // The configured readers drive the loop, so extra keys in the value are ignored.
        foreach (var key in readers.Keys)
            readers[key].Read(entity, value[key]);
    }
}

public sealed class HealthEntityReader(string field) : IEntityReader
{
    public void Read(IEntity entity, IValue value)
    {
        // Null is what the writer emits for a dead entity. Returning here leaves the current
        // amount as it is instead of setting it to 0.
        if (value.IsNull)
            return;
        var health = entity.Get<IResource>(field);
        // The current amount is passed as the default for the conversion.
        health.Amount = value.AsDouble(health.Amount);
    }
}

public sealed class LongEntityReader(string field) : IEntityReader
{
    public void Read(IEntity entity, IValue value) => entity.Get<ILong>(field).Value = value.AsLong();
}
