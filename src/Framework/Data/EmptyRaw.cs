namespace Emberhold.Framework.Data;

/// <summary>
/// Shared null object for a missing node. Every key reads as null and writes are discarded, so to build a node call
/// <see cref="RawNodeExtension.GetOrCreateNode"/> and store the result.
/// </summary>
public sealed class EmptyRaw : DataNode
{
    public static readonly EmptyRaw Default = new();

    EmptyRaw() { }

    public override bool IsReadOnly => true;

    public override object? this[string key]
    {
        get => null;
        set { }
    }

    public override void Add(string key, object? value) { }

    public override bool Remove(string key) => false;
}
