/*
 * Models a replicated object as a set of field models that are built on demand. The entity's
 * description supplies the fields and the strategy that filters them; a first lookup goes through
 * LazyDictionaryProperty to Factory, where the field builds its model for this entity. LazyModels
 * applies the same scheme to a family of descriptions, but asks the context's factories for the
 * model.
 */
using System.Collections;
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Ecs;

public interface IEntity : IDescribedModel<IEntityDescription>
{
    EntityContext Context { get; }

    /// <summary>Returns the model of a field, building it on first use.</summary>
    T Get<T>(string key);
}

public interface IEntityDescription : IIdentified
{
    IStrategy Replication { get; }
    Descriptions<IField> Fields { get; }
}

public sealed class EntityDescription(string id, IStrategy replication, Descriptions<IField> fields)
    : Identified(id),
        IEntityDescription
{
    public IStrategy Replication => replication;

    public Descriptions<IField> Fields => fields;
}

/// <summary>A replicated object that has one model per field of its description.</summary>
public sealed class Entity(string id, IEntityDescription description, EntityContext context)
    : LazyDictionaryProperty<IField, IModel>(id, description.Replication, description.Fields),
        IEntity
{
    public IEntityDescription Description => description;

    public EntityContext Context => context;

    protected override IModel Factory(string key, IField field) => field.Build(this);
}

public interface IModels<T> : IReadOnlyCollection<T>, IModel;

/// <summary>One model per description of a family.</summary>
public sealed class LazyModels<T>(string id, IEntity entity, IDescriptions reference, IStrategy strategy)
    : LazyDictionaryProperty<IIdentified, T>(id, strategy, reference),
        IModels<T>
    where T : IProperty
{
    /// <summary>
    /// Walks the descriptions' keys and builds each missing model as it is reached, while Count
    /// reads the descriptions and builds none.
    /// </summary>
    public IEnumerator<T> GetEnumerator() => Keys.Select(key => this[key]).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// T selects the registration, and the key becomes the model's id.
    /// </summary>
    protected override T Factory(string key, IIdentified description) =>
        entity.Context.Factories.Build<T, DescribedModelArgument>(new(key, entity, description));
}
