/*
 * Runs module registration: Init passes the same two registries to each config in turn.
 */
namespace Emberhold.Replication.Registry;

/// <summary>Registers a module's factories and type names before any static data is read.</summary>
public interface IConfig
{
    void Factory(IRegisterFactories factories);

    void Type(IRegisterTypes types);
}

public abstract class CompositeConfig<T>(IEnumerable<T> configs) : IConfig
{
    /// <summary>
    /// Copied once, so a lazy sequence is not enumerated again by each method.
    /// </summary>
    protected IReadOnlyList<T> Configs { get; } = [.. configs];

    public abstract void Factory(IRegisterFactories factories);

    public abstract void Type(IRegisterTypes types);
}

public sealed class Configs(IRegisterFactories factories, IRegisterTypes types, IEnumerable<IConfig> configs)
{
    public void Init()
    {
        // Order matters where the registry lets the last registration win, as Factories and Types
        // do.
        foreach (var config in configs)
        {
            config.Factory(factories);
            config.Type(types);
        }
    }
}
