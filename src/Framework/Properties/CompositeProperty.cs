using Emberhold.Framework.Codecs;

namespace Emberhold.Framework.Properties;

/// <summary>
/// Property with a fixed, ordered list of children that both sides must build identically. A change propagates to the
/// root once per cycle and sets the dirty bit in each ancestor.
/// </summary>
public abstract class CompositeProperty(string id) : Property(id)
{
    readonly List<IProperty> properties = [];
    readonly PropertyMask mask = new();

    /// <summary>Raised after remote data has been applied to all children.</summary>
    public event Action? Updated;

    protected IReadOnlyList<IProperty> Properties => properties;

    protected IEnumerable<IProperty> ChangedProperties => mask;

    public T AddProperty<T>(T property)
        where T : IProperty
    {
        mask.AddProperty(property, properties.Count);
        properties.Add(property);
        property.Changed += OnChanged;
        if (property.IsChanged)
            OnChanged(property);
        return property;
    }

    public override void ToBinary(ReplicationSettings settings, BinaryWriteStream stream)
    {
        foreach (var property in properties)
            property.ToBinary(settings, stream);
    }

    public override void FromBinary(ReplicationSettings settings, BinaryReadStream stream)
    {
        foreach (var property in properties)
            property.FromBinary(settings, stream);
        CallUpdated();
    }

    public override bool DiffBinary(ReplicationSettings settings, BinaryWriteStream stream)
    {
        mask.Write(stream);
        var isWritten = false;
        foreach (var property in mask)
        {
            property.DiffBinary(settings, stream);
            isWritten = true;
        }

        return isWritten;
    }

    public override void UpdateBinary(ReplicationSettings settings, BinaryReadStream stream)
    {
        foreach (var property in mask.Read(stream))
            property.UpdateBinary(settings, stream);
        CallUpdated();
    }

    public override void CompleteChanges()
    {
        base.CompleteChanges();
        foreach (var property in mask)
            property.CompleteChanges();
        mask.Clear();
    }

    protected void CallUpdated() => Updated?.Invoke();

    void OnChanged(IProperty property)
    {
        mask.Set(property);
        MarkChanges();
    }
}
