namespace Emberhold.Framework.Data;

/// <summary>
/// The one empty node that stands in for a missing one. Reading any key gives null; what is written into it is lost,
/// so code that builds a node asks for <see cref="RawNodeExtension.GetOrCreateNode"/> and puts the result back.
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
