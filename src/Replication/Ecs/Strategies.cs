/*
 * Answers, key by key, whether a member is serialized for the receiver that the settings describe.
 * The fixed strategies ignore the settings; DefinitionStrategy uses them to pick another strategy
 * and passes both arguments on, so strategies can be nested.
 */
using Emberhold.Framework.Properties;

namespace Emberhold.Replication.Ecs;

/// <summary>Decides which members are serialized for a receiver.</summary>
public interface IStrategy
{
    bool Contains(string key, ReplicationSettings settings);
}

public sealed class EmptyStrategy : IStrategy
{
    public bool Contains(string key, ReplicationSettings settings) => false;
}

public sealed class AllKeysStrategy : IStrategy
{
    public bool Contains(string key, ReplicationSettings settings) => true;
}

public sealed class KeysStrategy(IEnumerable<string> keys) : IStrategy
{
    /// <summary>
    /// Copied once at construction, so later changes to the source sequence have no effect.
    /// Matching is case-sensitive.
    /// </summary>
    readonly HashSet<string> keys = [.. keys];

    public bool Contains(string key, ReplicationSettings settings) => keys.Contains(key);
}

/// <summary>Delegates to the strategy of the receiver's group.</summary>
public sealed class DefinitionStrategy(IDictionaryCollection<IStrategy> definitions) : IStrategy
{
    public bool Contains(string key, ReplicationSettings settings) =>
        definitions[settings.Group ?? ""].Contains(key, settings);
}
