/*
 * Decides whether an entity passes a condition built from description data. Simple filters look at
 * the entity itself, while the composite ones build their children from the "filters" node and
 * combine the answers. A child may be composite too, so conditions can nest.
 */
using Emberhold.Replication.Ecs;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Models;

public interface IEntityFilterDescription
{
    bool Filter(IEntity entity);
}

public sealed class SimpleEntityFilterDescription : IEntityFilterDescription
{
    public bool Filter(IEntity entity) => true;
}

public sealed class AliveEntityFilterDescription : IEntityFilterDescription
{
    /// <summary>
    /// Reads the resource stored under "h"; an amount of exactly 0 fails.
    /// </summary>
    public bool Filter(IEntity entity) => entity.Get<IResource>("h").Amount > 0;
}

public abstract class CompositeEntityFilterDescription(DescriptionReader node) : IEntityFilterDescription
{
    public IEnumerable<IEntityFilterDescription> Filters { get; } =
        node.GetNode("filters").BuildArray<IEntityFilterDescription>();

    public abstract bool Filter(IEntity entity);
}

public sealed class AndEntityFilterDescription(DescriptionReader node) : CompositeEntityFilterDescription(node)
{
    /// <summary>
    /// Stops at the first filter that fails. An empty list passes.
    /// </summary>
    public override bool Filter(IEntity entity) => Filters.All(filter => filter.Filter(entity));
}

public sealed class OrEntityFilterDescription(DescriptionReader node) : CompositeEntityFilterDescription(node)
{
    /// <summary>
    /// Stops at the first filter that passes. An empty list passes nothing.
    /// </summary>
    public override bool Filter(IEntity entity) => Filters.Any(filter => filter.Filter(entity));
}

/// <summary>Passes entities of one description.</summary>
public sealed class EntityEntityFilterDescription(DescriptionReader node) : IEntityFilterDescription
{
    readonly IEntityDescription description = node.GetNode("entity").AsItem<IEntityDescription>("entities");

    /// <summary>
    /// Compares references, so the entity must hold the very description object that the "entities"
    /// lookup returned.
    /// </summary>
    public bool Filter(IEntity entity) => entity.Description == description;
}
