/*
 * Describes how an entity's models are made. Entity calls Build when a field is first looked up,
 * and the field reaches factories and description families through the entity's context. Single
 * models come from the registered factories, while collections are closed generic types created
 * through the activator, since their type arguments are known only at run time.
 */
using Emberhold.Framework.Core;
using Emberhold.Replication.Ecs.Collections;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Ecs;

/// <summary>Declares one model of an entity. The model gets the field's id.</summary>
public interface IField : IIdentified
{
    IModel Build(IEntity entity);
}

/// <param name="type">The base type under which the model's factory is registered.</param>
public sealed class ModelField(string id, Type type) : Identified(id), IField
{
    public IModel Build(IEntity entity) => entity.Context.Factories.Build<IModel, ModelArgument>(type, new(Id, entity));
}

public sealed class DescribedModelField(string id, string reference, string description, Type type)
    : Identified(id),
        IField
{
    /// <summary>
    /// The record is looked up during the build, not when the field is declared, so the family need
    /// only be available by then.
    /// </summary>
    public IModel Build(IEntity entity) =>
        entity.Context.Factories.Build<IModel, DescribedModelArgument>(
            type,
            new(Id, entity, entity.Context.References.Get(reference).GetItem<IIdentified>(description))
        );
}

/// <summary>One model per record of a family.</summary>
public class ModelsField(string id, string reference, Type type, IActivator activator, IStrategy replication)
    : Identified(id),
        IField
{
    protected IActivator Activator => activator;

    /// <summary>
    /// The arguments must match the LazyModels constructor in order, and type must implement
    /// IProperty, or MakeGenericType throws.
    /// </summary>
    public IModel Build(IEntity entity) =>
        (IModel)
            activator.CreateInstance(
                typeof(LazyModels<>).MakeGenericType(type),
                Id,
                entity,
                Select(entity.Context.References.Get(reference)),
                replication
            );

    /// <summary>
    /// The returned descriptions fix the member indexes used in binary deltas, so both peers must
    /// select the same records in the same order.
    /// </summary>
    protected virtual IDescriptions Select(IDescriptions family) => family;
}

/// <summary>One model per listed record of a family.</summary>
public sealed class ProxyModelsField(
    string id,
    string reference,
    Type type,
    Type description,
    IActivator activator,
    List<string> keys,
    IStrategy replication
) : ModelsField(id, reference, type, activator, replication)
{
    /// <summary>
    /// Activator is the inherited property here, not System.Activator.
    /// </summary>
    protected override IDescriptions Select(IDescriptions family) =>
        (IDescriptions)Activator.CreateInstance(typeof(ProxyDescriptions<>).MakeGenericType(description), family, keys);
}

public sealed class IndexedModelsField(string id, string reference, Type type, Type description, IActivator activator)
    : Identified(id),
        IField
{
    /// <summary>
    /// IndexedModels takes the description type first and the model type second.
    /// </summary>
    public IModel Build(IEntity entity) =>
        (IModel)
            activator.CreateInstance(
                typeof(IndexedModels<,>).MakeGenericType(description, type),
                Id,
                entity,
                entity.Context.References.Get(reference)
            );
}
