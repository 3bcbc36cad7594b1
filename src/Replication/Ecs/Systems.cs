/*
 * Defines systems that entities join and leave, and a kind that is stepped by ticks. UpdateSystem
 * does not touch its set in Add or Remove but queues a command; Update runs the queue and then
 * hands control to the subclass through Tick. EmptySystem accepts the same calls and does nothing.
 */
using Emberhold.Framework.Core;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Ecs;

public interface ISystem : IIdentified
{
    void Add(IEntity entity);

    void Remove(IEntity entity);
}

public interface IUpdateSystem : ISystem
{
    void Update(ITick tick);
}

public interface ISystemDescription : ITyped, IIdentified;

public sealed class EmptySystemDescription(string id, string type) : Typed(id, type), ISystemDescription;

public abstract class System<T>(string id, T description, EntityContext context)
    : Identified(id),
        ISystem,
        IDescribed<T>
{
    public T Description => description;

    protected EntityContext Context => context;

    public abstract void Add(IEntity entity);

    public abstract void Remove(IEntity entity);
}

public sealed class EmptySystem(string id, EmptySystemDescription description, EntityContext context)
    : System<EmptySystemDescription>(id, description, context)
{
    public override void Add(IEntity entity) { }

    public override void Remove(IEntity entity) { }
}

/// <summary>Steps a set of entities. Additions and removals take effect at the start of the next step.</summary>
public abstract class UpdateSystem<T>(string id, T description, EntityContext context)
    : System<T>(id, description, context),
        IUpdateSystem
{
    readonly HashSet<IEntity> entities = [];
    /// <summary>
    /// Runs in call order: Add then Remove of one entity before a step leaves it out, Remove then
    /// Add leaves it in. The delay also lets Tick call Add while it enumerates Entities, which a
    /// direct change to the set would break.
    /// </summary>
    readonly Queue<Action> commands = [];

    protected IReadOnlySet<IEntity> Entities => entities;

    public override void Add(IEntity entity) => commands.Enqueue(() => entities.Add(entity));

    public override void Remove(IEntity entity) => commands.Enqueue(() => entities.Remove(entity));

    public void Update(ITick tick)
    {
        // Must finish before Tick, so that the step sees a settled set. Commands queued during
        // Tick wait for the next Update.
        while (commands.TryDequeue(out var command))
            command();
        Tick(tick);
    }

    protected abstract void Tick(ITick tick);
}
