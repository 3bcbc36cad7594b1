using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Replication.Properties;

namespace Emberhold.Replication.Ecs.Collections;

/// <summary>Replicates a description and the model built from it. Setting the description rebuilds the model.</summary>
public sealed class DescribedModelContainer<TDescription, TModel> : Model
    where TDescription : class, IIdentified
    where TModel : class, IModel
{
    readonly ReferenceProperty<TDescription> description;
    readonly ModelProperty<TModel> model;

    public DescribedModelContainer(string id, IEntity entity, IReadOnlyCollection<TDescription> descriptions)
        : base(id, entity)
    {
        // The description comes first, so that the model exists by the time its data is read.
        description = Data.AddProperty(new ReferenceProperty<TDescription>("description", descriptions));
        model = Data.AddProperty(new ModelProperty<TModel>("model"));
        description.Updated += (_, _) => Rebuild();
    }

    /// <summary>Raised with the old and the new model.</summary>
    public event Action<DescribedModelContainer<TDescription, TModel>, TModel?, TModel?>? ModelChanged;

    public TDescription? Description
    {
        get => description.Value;
        set
        {
            description.Value = value;
            Rebuild();
        }
    }

    public TModel? Model => model.Value;

    public T? Get<T>() => (T?)(object?)Model;

    void Rebuild()
    {
        var old = Model;
        model.Value = Description is null
            ? null
            : Owner.Context.Factories.Build<TModel, DescribedModelArgument>(new(Id, Owner, Description));
        ModelChanged?.Invoke(this, old, Model);
    }
}

/// <summary>A slot for one optional child. Replacing the child counts as a change only if the new one has changed.</summary>
public sealed class ModelProperty<TModel>(string id) : Property(id)
    where TModel : class, IProperty
{
    readonly IValue nullValue = new NullValue();

    public TModel? Value
    {
        get;
        set
        {
            field?.Changed -= OnChanged;
            field = value;
            field?.Changed += OnChanged;
            if (field is { IsChanged: true })
                MarkChanges();
        }
    }

    // Binary data cannot be skipped without the child that reads it.
    TModel Child => Value ?? throw new InvalidDataException($"'{Id}' received data but holds no model.");

    public override IValue To(ReplicationSettings settings) => Value?.To(settings) ?? nullValue;

    public override IValue Diff(ReplicationSettings settings) => Value?.Diff(settings) ?? nullValue;

    public override void From(IValue value) => Value?.From(value);

    public override void Update(IValue value) => Value?.Update(value);

    public override void ToBinary(ReplicationSettings settings, BinaryWriteStream stream)
    {
        stream.WriteBool(Value is not null);
        Value?.ToBinary(settings, stream);
    }

    public override bool DiffBinary(ReplicationSettings settings, BinaryWriteStream stream)
    {
        stream.WriteBool(Value is not null);
        Value?.DiffBinary(settings, stream);
        return true;
    }

    public override void FromBinary(ReplicationSettings settings, BinaryReadStream stream)
    {
        if (stream.TryReadBool(out var isPresent, false) && isPresent)
            Child.FromBinary(settings, stream);
    }

    public override void UpdateBinary(ReplicationSettings settings, BinaryReadStream stream)
    {
        if (stream.TryReadBool(out var isPresent, false) && isPresent)
            Child.UpdateBinary(settings, stream);
    }

    public override void CompleteChanges()
    {
        base.CompleteChanges();
        Value?.CompleteChanges();
    }

    void OnChanged(IProperty child) => MarkChanges();
}
