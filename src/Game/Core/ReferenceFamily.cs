using Emberhold.Framework.Data;

namespace Emberhold.Game.Core;

/// <summary>A family of the static data, and what is made of it.</summary>
public interface IReferenceFamily
{
    /// <summary>
    /// Where it stands in the document: "weapons", or "content_view/quests/params" for what stands inside a record.
    /// </summary>
    string Key { get; }

    /// <summary>The node under <see cref="Key"/>. Family and record have to be there, what is in the record need not.</summary>
    DataNode NodeIn(DataNode document)
    {
        var node = document;
        foreach (var (depth, key) in Key.Split('/').Index())
            node = depth < 2 ? node.GetNode(key) : node.TryGetNode(key);
        return node;
    }

    /// <summary>Each id makes a record of its own, so that the family can be loaded piece by piece.</summary>
    bool HasRecords { get; }

    /// <summary>Gives what was made of the node: the table of records, or the one thing.</summary>
    object Load(DataNode family);
}

/// <summary>A family whose whole node makes one thing.</summary>
public sealed class SingleFamily<T>(string key, Func<DataNode, T> build) : IReferenceFamily
    where T : class
{
    T? value;

    public string Key => key;

    public bool HasRecords => false;

    public T Value => value ?? throw new InvalidOperationException($"\"{key}\" has not been loaded.");

    public object Load(DataNode family) => value = build(family);
}

/// <summary>Families of records by their ids, empty until they are loaded.</summary>
public static class Family
{
    /// <summary>A record of one class for each id.</summary>
    public static Descriptions<T> Records<T>(string key)
        where T : class => new RecordFamily<T>(key, Description.CreateDescriptions<T>);

    /// <summary>The same, made by <paramref name="build"/>, which gives none for a record that cannot be used.</summary>
    public static Descriptions<T> Records<T>(string key, Func<string, DataNode, T?> build)
        where T : class => new RecordFamily<T>(key, family => Description.Create(family, build));

    /// <summary>A record of one class for each id, known by its interface.</summary>
    public static Descriptions<T> Records<T, TClass>(string key)
        where T : class
        where TClass : class, T => new RecordFamily<T>(key, Description.CreateInjectedDescriptions<T, TClass>);

    /// <summary>A record for each id, of the class that its "type" asks for.</summary>
    public static Descriptions<T> TypedRecords<T>(string key)
        where T : class => new RecordFamily<T>(key, Description.CreateTypedDescriptions<T>);

    /// <summary>A rule for each id, which others name to use it.</summary>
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
