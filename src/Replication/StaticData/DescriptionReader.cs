/*
 * Wraps a value tree node together with the services needed to turn it into typed objects.
 * Navigation (GetNode, TryGetNode, the node lists) returns new readers that share the same
 * context, and the As methods convert the current node. Names found in the data are resolved
 * through the context: AsType through Types, AsItem and AsCollection through References, and the
 * Build methods through Factories. A factory receives the reader itself and can navigate and build
 * further from there.
 */
using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Values;
using Emberhold.Replication.Registry;

namespace Emberhold.Replication.StaticData;

/// <summary>
/// Passed unchanged from each reader to its children, so a whole tree resolves names against the
/// same registries.
/// </summary>
public sealed record DescriptionContext(IFactories Factories, IReferences References, ITypes Types);

/// <summary>
/// A cursor on one node of static data. Getters with a default and the <c>Try</c> forms tolerate missing data; the
/// others throw.
/// </summary>
/// <param name="id">The key under which the node was found; empty for a root or a list element.</param>
public sealed class DescriptionReader(DescriptionContext context, IValue value, string id = "")
{
    /// <summary>
    /// Builders such as those in ResourceConfig use this as the description's id, so the key in the
    /// data becomes the id.
    /// </summary>
    public string Id => id;

    /// <summary>
    /// Also true for the reader that TryGetNode(key) returns for a missing child.
    /// </summary>
    public bool IsNull => value.IsNull;

    public IEnumerable<string> Keys => value.Keys;

    public bool AsBool() => value.AsBool();

    public bool AsBool(bool defaultValue) => value.AsBool(defaultValue);

    public List<bool> AsBoolList() => [.. value.AsList().Select(item => item.AsBool())];

    /// <summary>
    /// Only the list itself may be missing. Its elements are still converted by the strict getter,
    /// as in the other Try lists of primitives.
    /// </summary>
    public List<bool> TryAsBoolList() => [.. value.TryAsList().Select(item => item.AsBool())];

    public byte AsByte() => value.AsByte();

    public byte AsByte(byte defaultValue) => value.AsByte(defaultValue);

    public List<byte> AsByteList() => [.. value.AsList().Select(item => item.AsByte())];

    public List<byte> TryAsByteList() => [.. value.TryAsList().Select(item => item.AsByte())];

    public short AsShort() => value.AsShort();

    public short AsShort(short defaultValue) => value.AsShort(defaultValue);

    public List<short> AsShortList() => [.. value.AsList().Select(item => item.AsShort())];

    public List<short> TryAsShortList() => [.. value.TryAsList().Select(item => item.AsShort())];

    public int AsInt() => value.AsInt();

    public int AsInt(int defaultValue) => value.AsInt(defaultValue);

    public List<int> AsIntList() => [.. value.AsList().Select(item => item.AsInt())];

    public List<int> TryAsIntList() => [.. value.TryAsList().Select(item => item.AsInt())];

    public long AsLong() => value.AsLong();

    public long AsLong(long defaultValue) => value.AsLong(defaultValue);

    public List<long> AsLongList() => [.. value.AsList().Select(item => item.AsLong())];

    public List<long> TryAsLongList() => [.. value.TryAsList().Select(item => item.AsLong())];

    public float AsFloat() => value.AsFloat();

    public float AsFloat(float defaultValue) => value.AsFloat(defaultValue);

    public List<float> AsFloatList() => [.. value.AsList().Select(item => item.AsFloat())];

    public List<float> TryAsFloatList() => [.. value.TryAsList().Select(item => item.AsFloat())];

    public double AsDouble() => value.AsDouble();

    public double AsDouble(double defaultValue) => value.AsDouble(defaultValue);

    public List<double> AsDoubleList() => [.. value.AsList().Select(item => item.AsDouble())];

    public List<double> TryAsDoubleList() => [.. value.TryAsList().Select(item => item.AsDouble())];

    public string AsString() => value.AsString();

    /// <summary>
    /// The result can be null only if the given default is null.
    /// </summary>
    [return: NotNullIfNotNull(nameof(defaultValue))]
    public string? AsString(string? defaultValue) => value.AsString(defaultValue);

    public List<string> AsStringList() => [.. value.AsList().Select(item => item.AsString())];

    public List<string> TryAsStringList() => [.. value.TryAsList().Select(item => item.AsString())];

    /// <summary>
    /// Elements have no key, so their readers keep the empty id.
    /// </summary>
    public List<DescriptionReader> AsNodeList() =>
        [.. value.AsList().Select(item => new DescriptionReader(context, item))];

    public List<DescriptionReader> TryAsNodeList() =>
        [.. value.TryAsList().Select(item => new DescriptionReader(context, item))];

    public bool Contains(string key) => value.Contains(key);

    /// <summary>
    /// The key becomes the child's Id. A missing child throws here, before any conversion is tried.
    /// </summary>
    public DescriptionReader GetNode(string key) => new(context, value[key], key);

    /// <summary>Returns a reader on the null value if there is no such child.</summary>
    public DescriptionReader TryGetNode(string key) => new(context, value.TryGetNode(key), key);

    /// <summary>
    /// Unlike the overload above, this tells a missing child apart: it returns false and a null
    /// reader.
    /// </summary>
    public bool TryGetNode(string key, [NotNullWhen(true)] out DescriptionReader? reader)
    {
        reader = value.TryGetValue(key, out var child) ? new(context, child, key) : null;
        return reader is not null;
    }

    /// <summary>
    /// The node holds a registered name, not a class name; Types throws for a name it does not
    /// know.
    /// </summary>
    public Type AsType() => context.Types.Get(AsString());

    /// <summary>Resolves the node as the id of a description in the named family.</summary>
    public T AsItem<T>(string reference) => context.References.Get<T>(reference)[AsString()];

    /// <summary>
    /// Only an absent id gives the default, which is null for classes and a zeroed value for
    /// structs. An id that is present goes through AsItem and its strict lookup.
    /// </summary>
    public T? TryAsItem<T>(string reference) => AsString(null) is null ? default : AsItem<T>(reference);

    /// <summary>Resolves the node as a list of ids in the named family.</summary>
    public ProxyDescriptions<T> AsCollection<T>(string reference) =>
        new(context.References.Get<T>(reference), AsStringList());

    /// <summary>
    /// A missing list gives a collection over no ids, but the family is still looked up.
    /// </summary>
    public ProxyDescriptions<T> TryAsCollection<T>(string reference) =>
        new(context.References.Get<T>(reference), TryAsStringList());

    /// <summary>
    /// The factory is chosen by T alone. If that is a TypedDescriptionFactory, it then reads "type"
    /// from this node, so Build&lt;IResourceDescription&gt;() on a node of type "limited" runs the
    /// builder registered under that name.
    /// </summary>
    public T Build<T>() => context.Factories.Build<T, DescriptionReader>(this);

    /// <summary>
    /// A missing list counts as empty. Items that take their id from the reader get an empty one,
    /// because list elements have no key.
    /// </summary>
    public ArrayLazyDescriptions<T> BuildArray<T>() => new(context.Factories, TryAsNodeList());

    /// <summary>
    /// Hands over this reader instead of a list of children, so the keys remain available.
    /// </summary>
    public DictionaryLazyDescriptions<T> BuildDictionary<T>() => new(context.Factories, this);
}
