using Emberhold.Framework.Core;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Core.Data;

/// <summary>A data-driven rule that queries or changes an entity.</summary>
public interface IRule : ITyped;

public interface IDescription : IIdentified;

public interface ITypedDescription : IDescription, ITyped;

/// <summary>
/// An immutable static-data record, parsed once in its constructor. Its id is its key in the family's map.
/// </summary>
public abstract class Description(string id) : Identified(id), IDescription
{
    /// <summary>Builds the class selected by the node's "type", passing only the node.</summary>
    public static T BuildTypedDescription<T>(DataNode node)
        where T : class => FactoryManager.Factory.Build<T>(node.GetString("type"), node);

    /// <summary>Builds the record class selected by the node's "type".</summary>
    public static T BuildTypedDescription<T>(string id, DataNode node)
        where T : class => FactoryManager.Factory.Build<T>(node.GetString("type"), id, node);

    /// <summary>Builds one <typeparamref name="T"/> per key of the family, in data order.</summary>
    public static Descriptions<T> CreateDescriptions<T>(DataNode family)
        where T : class => CreateInjectedDescriptions<T, T>(family);

    /// <summary>Builds one <typeparamref name="TClass"/> per key, exposed as <typeparamref name="T"/>.</summary>
    public static Descriptions<T> CreateInjectedDescriptions<T, TClass>(DataNode family)
        where T : class
        where TClass : class, T =>
        Create<T>(
            family,
            (id, node) =>
                (T?)ClassBuilder.Of<TClass>().Build([id, node])
                ?? throw new MissingMethodException($"{typeof(TClass).Name} has no public constructor for (id, node).")
        );

    /// <summary>Builds one record per key, of the class selected by its "type".</summary>
    public static Descriptions<T> CreateTypedDescriptions<T>(DataNode family)
        where T : class => Create(family, BuildTypedDescription<T>);

    /// <summary>Builds one rule per key. Rules receive only their node, not their id.</summary>
    public static Descriptions<T> CreateRules<T>(DataNode family)
        where T : class => Create(family, (_, node) => BuildTypedDescription<T>(node));

    /// <summary>Builds one record per key, skipping keys for which <paramref name="build"/> returns null.</summary>
    internal static Descriptions<T> Create<T>(DataNode family, Func<string, DataNode, T?> build)
        where T : class
    {
        var records = new Descriptions<T>();
        foreach (var (id, _) in family)
            if (build(id, family.GetNode(id)) is { } record)
                records.Add(id, record);
        return records;
    }
}

/// <summary>A record whose class is selected by its "type".</summary>
public abstract class TypedDescription(string id, DataNode node) : Description(id), ITypedDescription
{
    public string Type { get; } = node.GetString("type");
}

/// <summary>The records of one family by id, in data order.</summary>
public class Descriptions<TBase> : OrderedDictionary<string, TBase>
{
    /// <summary>Returns the record. Throws if it is missing or of another class.</summary>
    public T Get<T>(string key)
        where T : TBase => (T)this[key]!;
}
