using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Framework.Values;

/// <summary>
/// Represents a default, a missing item or, in a delta, a removed key. Not a singleton: test with <see cref="IsNull"/>.
/// </summary>
public sealed class NullValue : Value
{
    public override IValue TryGetNode(int index) => this;

    public override IValue TryGetNode(string key) => this;

    public override IValue TryGetNode(IValue key) => this;

    public override bool TryGetValue(string key, [NotNullWhen(true)] out IValue? value)
    {
        value = null;
        return false;
    }

    public override bool TryGetValue(IValue key, [NotNullWhen(true)] out IValue? value)
    {
        value = null;
        return false;
    }

    public override bool Contains(string key) => false;

    public override bool Contains(IValue key) => false;

    public override IEnumerable<string> Keys => [];

    public override int Count => 0;

    public override bool IsNull => true;

    public override void Write(IStream stream) => stream.WriteNull();

    public override bool Diff(IValue newer, [NotNullWhen(true)] out IValue? diff)
    {
        diff = newer.IsNull ? null : newer;
        return diff is not null;
    }

    public override string ToString() => "null";
}
