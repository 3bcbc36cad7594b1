/*
 * Keeps the change flag shared by leaf and composite properties and leaves serialization to them.
 * Subclasses call MarkChanges after a local change, and CompleteChanges rearms the notification
 * for the next cycle.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Properties;

public abstract class Property(string id) : Identified(id), IProperty
{
    public event Action<IProperty>? Changed;

    public bool IsChanged { get; private set; }

    public abstract IValue To(ReplicationSettings settings);

    public abstract void From(IValue value);

    public abstract IValue Diff(ReplicationSettings settings);

    public abstract void Update(IValue value);

    public abstract void ToBinary(ReplicationSettings settings, BinaryWriteStream stream);

    public abstract void FromBinary(ReplicationSettings settings, BinaryReadStream stream);

    public abstract bool DiffBinary(ReplicationSettings settings, BinaryWriteStream stream);

    public abstract void UpdateBinary(ReplicationSettings settings, BinaryReadStream stream);

    public virtual void CompleteChanges() => IsChanged = false;

    protected void MarkChanges()
    {
        // One notification per cycle is enough, because the parent's dirty bit stays set until the
        // cycle is completed.
        if (IsChanged)
            return;
        IsChanged = true;
        Changed?.Invoke(this);
    }
}
