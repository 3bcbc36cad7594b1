namespace Emberhold.Game.Core;

/// <summary>Builds the class that stands under a key for the family of a base type.</summary>
public sealed class FactoryBuilder
{
    readonly Dictionary<Type, Dictionary<string, ClassBuilder>> families = [];

    /// <summary>Adds the rows of one table. A key that already stands for another class of the family is a fault.</summary>
    public void Add(TypeTable table)
    {
        if (!families.TryGetValue(table.Base, out var family))
            families[table.Base] = family = [];
        foreach (var (key, builder) in table.Rows)
            if (!family.TryAdd(key, builder) && family[key].Type != builder.Type)
                throw new ArgumentException(
                    $"\"{key}\" of {table.Base.Name} is {family[key].Type.Name} and {builder.Type.Name} at once."
                );
    }

    public bool HasVariant<TBase>(string? key) =>
        key is not null && families.TryGetValue(typeof(TBase), out var family) && family.ContainsKey(key);

    /// <summary>
    /// Throws when no class stands under the key. Records whose "type" also names what is made of them later ask this, so
    /// that a wrong one is found when the data is loaded.
    /// </summary>
    public void Demand<TBase>(string key) => Find<TBase>(key);

    /// <summary>
    /// A new object of the class under the key, made with the constructor that takes the arguments. Failures are reported
    /// and thrown.
    /// </summary>
    public TBase Build<TBase>(string key, params ReadOnlySpan<object?> arguments)
        where TBase : class
    {
        var builder = Find<TBase>(key);
        object? built;
        try
        {
            built = builder.Build(arguments);
        }
        catch (Exception fault)
        {
            AnalyticsService.TrackExceptionWithLog(
                fault,
                $"Build key '{key}'. Failed to create '{typeof(TBase).FullName}': '{fault.Message}'"
            );
            throw;
        }
        return built as TBase ?? throw Unfit<TBase>(key, builder.Type, arguments);
    }

    ClassBuilder Find<TBase>(string key) =>
        families.TryGetValue(typeof(TBase), out var family) && family.TryGetValue(key, out var builder)
            ? builder
            : throw new KeyNotFoundException(
                $"The given key '{key}' was not present in the dictionary. It names no {typeof(TBase).Name}."
            );

    static MissingMethodException Unfit<TBase>(string key, Type type, ReadOnlySpan<object?> arguments)
    {
        var types = "";
        foreach (var argument in arguments)
            types += $"{argument?.GetType().Name ?? "null"}, ";
        var fault = new MissingMethodException(
            $"{type.Name} has no public constructor for ({types.TrimEnd(',', ' ')})."
        );
        AnalyticsService.TrackExceptionWithLog(
            fault,
            $"Build key '{key}' of type '{typeof(TBase).Name}'({type.Name}) with params count '{arguments.Length}' "
                + $"with types: '{types}'"
        );
        return fault;
    }
}
