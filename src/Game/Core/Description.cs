using Emberhold.Framework.Core;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Core;

/// <summary>Asks something of an entity or does something to it, as the data says.</summary>
public interface IRule : ITyped;

public interface IDescription : IIdentified;

public interface ITypedDescription : IDescription, ITyped;

/// <summary>
/// A record of the static data. It reads its node once, in its constructor, and never changes afterwards. Its id is its key
/// in the family's map.
/// </summary>
public abstract class Description(string id) : Identified(id), IDescription
{
    /// <summary>The object that the "type" of the node asks for, of a class that is made from a node alone.</summary>
    public static T BuildTypedDescription<T>(DataNode node)
        where T : class => FactoryManager.Factory.Build<T>(node.GetString("type"), node);

    /// <summary>The record that the "type" of the node asks for.</summary>
    public static T BuildTypedDescription<T>(string id, DataNode node)
        where T : class => FactoryManager.Factory.Build<T>(node.GetString("type"), id, node);

    /// <summary>One record of class <typeparamref name="T"/> for each key of the family, in its order.</summary>
    public static Descriptions<T> CreateDescriptions<T>(DataNode family)
        where T : class => CreateInjectedDescriptions<T, T>(family);

    /// <summary>The same for a family that is known by an interface and has one class.</summary>
    public static Descriptions<T> CreateInjectedDescriptions<T, TClass>(DataNode family)
        where T : class
        where TClass : class, T =>
        Create<T>(
            family,
            (id, node) =>
                (T?)ClassBuilder.Of<TClass>().Build([id, node])
                ?? throw new MissingMethodException($"{typeof(TClass).Name} has no public constructor for (id, node).")
        );

    /// <summary>One record for each key of the family, of the class that its "type" asks for.</summary>
    public static Descriptions<T> CreateTypedDescriptions<T>(DataNode family)
        where T : class => Create(family, BuildTypedDescription<T>);

    /// <summary>The same for rules, which are made from their node alone and do not know their ids.</summary>
    public static Descriptions<T> CreateRules<T>(DataNode family)
        where T : class => Create(family, (_, node) => BuildTypedDescription<T>(node));

    /// <summary>One record for each key of the family, but for those that <paramref name="build"/> gives none for.</summary>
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

/// <summary>A record whose class was chosen by its "type".</summary>
public abstract class TypedDescription(string id, DataNode node) : Description(id), ITypedDescription
{
    public string Type { get; } = node.GetString("type");
}

/// <summary>The records of one family by their ids, in the order of the data.</summary>
public class Descriptions<TBase> : OrderedDictionary<string, TBase>
{
    /// <summary>The record, which has to be there and of this class.</summary>
    public T Get<T>(string key)
        where T : TBase => (T)this[key]!;
}
