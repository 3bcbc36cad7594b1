namespace Emberhold.Game.Core.Data;

/// <summary>Type registry: builds the class registered under a key for a base type.</summary>
public sealed class FactoryBuilder
{
    readonly Dictionary<Type, Dictionary<string, ClassBuilder>> families = [];
    readonly List<TypeTable> tables;

    /// <summary>Registers the tables' rows. Throws if a key is bound to two different classes.</summary>
    public FactoryBuilder(IEnumerable<TypeTable> tables)
    {
        this.tables = [.. tables];
        foreach (var (type, key, builder) in this.tables.SelectMany(static table => table.Rows))
        {
            if (!families.TryGetValue(type, out var family))
                families[type] = family = [];
            if (!family.TryAdd(key, builder) && family[key].Type != builder.Type)
                throw new ArgumentException(
                    $"\"{key}\" of {type.Name} is {family[key].Type.Name} and {builder.Type.Name} at once."
                );
        }
    }

    /// <summary>Returns a copy with additional tables.</summary>
    public FactoryBuilder With(params IEnumerable<TypeTable> added) => new(tables.Concat(added));

    public bool HasVariant<TBase>(string? key) =>
        key is not null && families.TryGetValue(typeof(TBase), out var family) && family.ContainsKey(key);

    public IEnumerable<string> GetKeys<TBase>() => families[typeof(TBase)].Keys;

    /// <summary>
    /// Throws if the key is not registered. Records whose "type" also selects a runtime class call this, so that a bad
    /// type fails at load time.
    /// </summary>
    public void Demand<TBase>(string key) => Find<TBase>(key);

    /// <summary>
    /// Instantiates the class registered under the key with the matching constructor. Failures are logged and rethrown.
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
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(
                exception,
                $"Build key '{key}'. Failed to create '{typeof(TBase).FullName}': '{exception.Message}'"
            );
            throw;
        }
        return built as TBase ?? throw NoMatchingConstructor<TBase>(key, builder.Type, arguments);
    }

    ClassBuilder Find<TBase>(string key) =>
        families.TryGetValue(typeof(TBase), out var family) && family.TryGetValue(key, out var builder)
            ? builder
            : throw new KeyNotFoundException(
                $"The given key '{key}' was not present in the dictionary. It names no {typeof(TBase).Name}."
            );

    static MissingMethodException NoMatchingConstructor<TBase>(string key, Type type, ReadOnlySpan<object?> arguments)
    {
        var types = "";
        foreach (var argument in arguments)
            types += $"{argument?.GetType().Name ?? "null"}, ";
        var exception = new MissingMethodException(
            $"{type.Name} has no public constructor for ({types.TrimEnd(',', ' ')})."
        );
        AnalyticsService.TrackExceptionWithLog(
            exception,
            $"Build key '{key}' of type '{typeof(TBase).Name}'({type.Name}) with params count '{arguments.Length}' "
                + $"with types: '{types}'"
        );
        return exception;
    }
}
