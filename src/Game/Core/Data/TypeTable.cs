namespace Emberhold.Game.Core.Data;

/// <summary>
/// Maps the "type" keys used in data to classes. Derive one next to each family and add rows in the constructor; tables
/// are discovered by reflection. A feature that extends another feature's family declares its own table.
/// </summary>
/// <example><code>sealed class RewardTypes : TypeTable&lt;IReward> { public RewardTypes() =>
/// Add&lt;CompositeReward>("composite"); }</code></example>
public abstract class TypeTable<TBase> : TypeTable
{
    /// <summary>The empty key matches records without a "type".</summary>
    protected virtual void Add<TClass>(params ReadOnlySpan<string> keys)
        where TClass : TBase => AddRows(typeof(TBase), typeof(TClass), keys);
}

/// <summary>A table of runtime classes that also registers, under the same keys, the records they are built from.</summary>
public abstract class TypeTable<TBase, TRecord> : TypeTable<TBase>
{
    /// <summary>The record is the closest type argument of the class or its base classes that is one.</summary>
    protected override void Add<TClass>(params ReadOnlySpan<string> keys)
    {
        base.Add<TClass>(keys);
        Type? record = null;
        for (var type = typeof(TClass); record is null; type = type.BaseType)
            record = (type ?? throw new ArgumentException($"{typeof(TClass).Name} names no {typeof(TRecord).Name}."))
                .GetGenericArguments()
                .FirstOrDefault(typeof(TRecord).IsAssignableFrom);
        AddRows(typeof(TRecord), record, keys);
    }

    /// <summary>For a class whose base classes name no record, or a more general one.</summary>
    protected void Add<TClass, TClassRecord>(params ReadOnlySpan<string> keys)
        where TClass : TBase
        where TClassRecord : TRecord
    {
        base.Add<TClass>(keys);
        AddRecord<TClassRecord>(keys);
    }

    /// <summary>For records that no runtime class is built from.</summary>
    protected void AddRecord<TClassRecord>(params ReadOnlySpan<string> keys)
        where TClassRecord : TRecord => AddRows(typeof(TRecord), typeof(TClassRecord), keys);
}

public abstract class TypeTable
{
    internal List<(Type Family, string Key, ClassBuilder Builder)> Rows { get; } = [];

    private protected void AddRows(Type family, Type type, ReadOnlySpan<string> keys)
    {
        var builder = new ClassBuilder(type);
        foreach (var key in keys)
            Rows.Add((family, key, builder));
    }
}
