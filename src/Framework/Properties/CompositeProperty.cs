using Emberhold.Framework.Codecs;

namespace Emberhold.Framework.Properties;

/// <summary>
/// Children in a fixed order, which both sides add alike and never remove. A change below climbs to the root once a
/// cycle and is noted in the mask of every composite on its way.
/// </summary>
public abstract class CompositeProperty(string id) : Property(id)
{
    readonly List<IProperty> properties = [];
    readonly PropertyMask mask = new();

    /// <summary>Data from the other side was applied to everything below.</summary>
    public event Action? Updated;

    protected IReadOnlyList<IProperty> Properties => properties;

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
