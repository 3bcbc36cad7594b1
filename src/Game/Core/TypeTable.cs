namespace Emberhold.Game.Core;

/// <summary>
/// Names classes by the keys under which the data asks for them. Derive one beside each family and add its rows in the
/// constructor: the table is found by itself. Subjects that add to a family of another subject have a table of their own.
/// </summary>
/// <example>
/// <code>
/// sealed class RewardTypes : TypeTable&lt;IReward>
/// {
///     public RewardTypes()
///     {
///         Add&lt;EmptyReward>("");
///         Add&lt;CompositeReward>("composite");
///     }
/// }
/// </code>
/// </example>
public abstract class TypeTable<TBase> : TypeTable
{
    internal override Type Base => typeof(TBase);

    /// <summary>The empty key stands for records without a "type".</summary>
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
