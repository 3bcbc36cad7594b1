namespace Emberhold.Game.Core.Data;

/// <summary>
/// Maps the "type" keys used in data to classes. Derive one next to each family and add rows in the constructor; tables
/// are discovered by reflection. A feature that extends another feature's family declares its own table.
/// </summary>
/// <example><code>sealed class RewardTypes : TypeTable&lt;IReward> { public RewardTypes() =>
/// Add&lt;CompositeReward>("composite"); }</code></example>
public abstract class TypeTable<TBase> : TypeTable
{
    internal override Type Base => typeof(TBase);

    /// <summary>The empty key matches records without a "type".</summary>
    protected void Add<TClass>(params ReadOnlySpan<string> keys)
        where TClass : TBase
    {
        var builder = ClassBuilder.Of<TClass>();
        foreach (var key in keys)
            Rows.Add((key, builder));
    }

    /// <summary>Adds, under each key of a table of runtime classes, the record that its constructor takes.</summary>
    protected void AddDescriptionsOf(TypeTable runtimeClasses)
    {
        foreach (var (key, builder) in runtimeClasses.Rows)
            Rows.Add((key, new ClassBuilder(builder.Type.GetConstructors()[0].GetParameters()[0].ParameterType)));
    }
}

public abstract class TypeTable
{
    internal abstract Type Base { get; }

    internal List<(string Key, ClassBuilder Builder)> Rows { get; } = [];
}
