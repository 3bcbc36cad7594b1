using Emberhold.Framework.Codecs;
using Emberhold.Framework.Values;

namespace Emberhold.Framework.Properties;

/// <summary>
/// Base for an object with its own API that replicates through a wrapped property. <see cref="Changed"/> is raised with
/// the wrapped property, so identify the sender by id.
/// </summary>
public abstract class Replicated<T>(T data) : IProperty
    where T : IProperty
{
    public event Action<IProperty>? Changed
    {
        add => Data.Changed += value;
        remove => Data.Changed -= value;
    }

    public string Id => Data.Id;

    public bool IsChanged => Data.IsChanged;

    protected T Data { get; } = data;

    public IValue To(ReplicationSettings settings) => Data.To(settings);

    public void From(IValue value) => Data.From(value);

    public IValue Diff(ReplicationSettings settings) => Data.Diff(settings);

    public void Update(IValue value) => Data.Update(value);

    public void ToBinary(ReplicationSettings settings, BinaryWriteStream stream) => Data.ToBinary(settings, stream);

    public void FromBinary(ReplicationSettings settings, BinaryReadStream stream) => Data.FromBinary(settings, stream);

    public bool DiffBinary(ReplicationSettings settings, BinaryWriteStream stream) => Data.DiffBinary(settings, stream);

    public void UpdateBinary(ReplicationSettings settings, BinaryReadStream stream) =>
        Data.UpdateBinary(settings, stream);

    public virtual void CompleteChanges() => Data.CompleteChanges();
}
