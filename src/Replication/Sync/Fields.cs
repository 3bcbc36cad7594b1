/*
 * Turns the change events of entity models into one ValueChanged per replication step. A subclass
 * listens to its model and calls MarkDirty with the old value; the updater's Updated event then
 * makes the field report the first old value and the current one. Overrides of AddListener and
 * RemoveListener must call the base, as it holds the link to the updater.
 */
using Emberhold.Replication.Ecs;
using Emberhold.Replication.Models;

namespace Emberhold.Replication.Sync;

public delegate void FieldChangedHandler<in T>(string entityId, T oldValue, T newValue);

/// <summary>Coalesces a model's changes during one replication step into one event after the step.</summary>
public abstract class Field<T>(IUpdater updater) : IListener
{
    bool isDirty;
    T? oldValue;

    public event FieldChangedHandler<T>? ValueChanged;

    public abstract T Value { get; }

    public virtual void AddListener() => updater.Updated += OnUpdated;

    public virtual void RemoveListener() => updater.Updated -= OnUpdated;

    protected void MarkDirty(T old)
    {
        // Only the first old value of a step counts: for 5 to 7 to 9 the event reports 5 and 9.
        if (!isDirty)
            oldValue = old;
        isDirty = true;
    }

    void OnUpdated()
    {
        if (!isDirty)
            return;
        // Reset before the event, so that a change made by a handler is kept for the next Updated
        // instead of being lost.
        isDirty = false;
        ValueChanged?.Invoke(updater.Entity.Id, oldValue!, Value);
    }
}

/// <summary>Ignores writes of an equal value.</summary>
public abstract class LeafField<T>(IUpdater updater, ILeafModel<T> model) : Field<T>(updater)
{
    public override T Value => model.Value;

    public override void AddListener()
    {
        base.AddListener();
        model.ValueChanged += OnChanged;
    }

    public override void RemoveListener()
    {
        base.RemoveListener();
        model.ValueChanged -= OnChanged;
    }

    void OnChanged(IModel sender, T old, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(old, value))
            MarkDirty(old);
    }
}

/// <summary>
/// The model is looked up once, in the constructor, so the updater's entity must be available by
/// then.
/// </summary>
public sealed class BoolField(IUpdater updater, string id)
    : LeafField<bool>(updater, updater.Entity.Get<IBoolModel>(id));

public sealed class ByteField(IUpdater updater, string id) : LeafField<byte>(updater, updater.Entity.Get<IByte>(id));

public sealed class LongField(IUpdater updater, string id) : LeafField<long>(updater, updater.Entity.Get<ILong>(id));

public sealed class StateField(IUpdater updater, string id)
    : LeafField<bool>(updater, updater.Entity.Get<IModels<IState>>("sts")[id]);

public sealed class StringField(IUpdater updater, string id)
    : LeafField<string?>(updater, updater.Entity.Get<IModels<IString>>("str")[id]);

public sealed class ResourceField(IUpdater updater, IResource resource) : Field<double>(updater)
{
    public override double Value => resource.Amount;

    public override void AddListener()
    {
        base.AddListener();
        resource.AmountChanged += OnChanged;
    }

    public override void RemoveListener()
    {
        base.RemoveListener();
        resource.AmountChanged -= OnChanged;
    }

    /// <summary>
    /// There is no equality check here, unlike in LeafField: each AmountChanged marks the field
    /// dirty, even if the amounts are equal.
    /// </summary>
    void OnChanged(IResource sender, double old, double amount) => MarkDirty(old);
}

public sealed class StringSetField : Field<StringSetModel>
{
    public StringSetField(IUpdater updater, StringSetModel model)
        : base(updater)
    {
        Value = model;
        // Value is one live object that changes in place, so Changed only signals that the set
        // must be read again.
        ValueChanged += (_, _, _) => Changed?.Invoke();
    }

    public event Action? Changed;

    public override StringSetModel Value { get; }

    public override void AddListener()
    {
        base.AddListener();
        Value.ModelChanged += MarkDirty;
    }

    public override void RemoveListener()
    {
        base.RemoveListener();
        Value.ModelChanged -= MarkDirty;
    }
}
