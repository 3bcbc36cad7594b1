using Emberhold.Framework.Data;

namespace Emberhold.Game.Core.Data;

/// <summary>A static-data family and its loader.</summary>
public interface IReferenceFamily
{
    /// <summary>Path in the document: "weapons", or "content_view/quests/params" for a node inside a record.</summary>
    string Key { get; }

    /// <summary>
    /// Returns the node at <see cref="Key"/>. The first two path segments must exist; deeper ones are optional.
    /// </summary>
    DataNode NodeIn(DataNode document)
    {
        var node = document;
        foreach (var (depth, key) in Key.Split('/').Index())
            node = depth < 2 ? node.GetNode(key) : node.TryGetNode(key);
        return node;
    }

    /// <summary>True if each id is an independent record, so that the family can be loaded incrementally.</summary>
    bool HasRecords { get; }

    /// <summary>Parses the node and returns the record table or the single value.</summary>
    object Load(DataNode family);
}

/// <summary>A family that is parsed into a single value.</summary>
public sealed class SingleFamily<T>(string key, Func<DataNode, T> build) : IReferenceFamily
    where T : class
{
    T? value;

    public string Key => key;

    public bool HasRecords => false;

    public T Value => value ?? throw new InvalidOperationException($"\"{key}\" has not been loaded.");

    public object Load(DataNode family) => value = build(family);
}

/// <summary>Factories for record families. A family is empty until loaded.</summary>
public static class Family
{
    /// <summary>One record of class <typeparamref name="T"/> per id.</summary>
    public static Descriptions<T> Records<T>(string key)
        where T : class => new RecordFamily<T>(key, Description.CreateDescriptions<T>);

    /// <summary>One record per id from <paramref name="build"/>, which returns null to skip a record.</summary>
    public static Descriptions<T> Records<T>(string key, Func<string, DataNode, T?> build)
        where T : class => new RecordFamily<T>(key, family => Description.Create(family, build));

    /// <summary>
    /// One record of class <typeparamref name="TClass"/> per id, exposed as <typeparamref name="T"/>.
    /// </summary>
    public static Descriptions<T> Records<T, TClass>(string key)
        where T : class
        where TClass : class, T => new RecordFamily<T>(key, Description.CreateInjectedDescriptions<T, TClass>);

    /// <summary>One record per id, of the class selected by its "type".</summary>
    public static Descriptions<T> TypedRecords<T>(string key)
        where T : class => new RecordFamily<T>(key, Description.CreateTypedDescriptions<T>);

    /// <summary>One named rule per id.</summary>
    public static Descriptions<T> Rules<T>(string key)
        where T : class => new RecordFamily<T>(key, Description.CreateRules<T>);

    sealed class RecordFamily<T>(string key, Func<DataNode, Descriptions<T>> build) : Descriptions<T>, IReferenceFamily
    {
        public string Key => key;

        public bool HasRecords => true;

        public object Load(DataNode family)
        {
            foreach (var (id, record) in build(family))
                Add(id, record);
            return this;
        }
    }
}
