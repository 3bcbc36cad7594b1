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
}

public abstract class TypeTable
{
    internal abstract Type Base { get; }

    internal List<(string Key, ClassBuilder Builder)> Rows { get; } = [];
}
