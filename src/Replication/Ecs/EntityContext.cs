/*
 * Bundles the shared services into one record that entities expose to their fields and models, and
 * keeps the registry that finds an entity by its id.
 */
using Emberhold.Replication.Logging;
using Emberhold.Replication.Registry;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Ecs;

/// <summary>The services shared by all entities, models and systems of an application.</summary>
public sealed record EntityContext(
    IFactories Factories,
    IReferences References,
    Loggers Loggers,
    Profilers Profiler,
    Entities Entities,
    Timers Timers,
    ISystems Systems
);

/// <summary>Entities by id.</summary>
public sealed class Entities
{
    readonly Dictionary<string, IEntity> entities = [];

    public IEntity this[string id] => entities[id];

    /// <summary>
    /// Throws if the id is already taken.
    /// </summary>
    public void Add(IEntity entity) => entities.Add(entity.Id, entity);

    /// <summary>
    /// Matches by id alone, and does nothing for an unknown id.
    /// </summary>
    public void Remove(IEntity entity) => entities.Remove(entity.Id);

    public bool Contains(string id) => entities.ContainsKey(id);
}
