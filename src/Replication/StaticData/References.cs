using Emberhold.Framework.Values;
using Emberhold.Replication.Registry;

namespace Emberhold.Replication.StaticData;

/// <summary>Static data: families of descriptions by name.</summary>
public interface IReferences
{
    string Version { get; }

    IDescriptions Get(string key);

    /// <typeparam name="T">Must be exactly the family's description class.</typeparam>
    IReadOnlyCollection<T> Get<T>(string key);
}

/// <summary>Builds each family on first request. A failed build is retried on the next one.</summary>
public abstract class References : IReferences
{
    readonly Dictionary<string, IRawReference> raw = [];
    readonly Dictionary<string, IDescriptions> items = [];

    protected References(IFactories factories, ITypes types, string version)
    {
        Context = new DescriptionContext(factories, this, types);
        Version = version;
    }

    public string Version { get; }

    protected DescriptionContext Context { get; }

    public IDescriptions Get(string key)
    {
        if (items.TryGetValue(key, out var family))
            return family;
        items[key] = family = raw[key].Build(Context);
        raw.Remove(key);
        return family;
    }

    public IReadOnlyCollection<T> Get<T>(string key) => (IReadOnlyCollection<T>)Get(key);

    protected void Register(IRawReference reference) => raw.Add(reference.Id, reference);
}

/// <summary>References whose families are registered in code.</summary>
public sealed class RegisterReferences(IFactories factories, ITypes types, string version)
    : References(factories, types, version)
{
    public new void Register(IRawReference reference) => base.Register(reference);
}

/// <summary>References read from a document with a "version" and its "references".</summary>
public sealed class DescribedReferences : References
{
    public DescribedReferences(IFactories factories, ITypes types, IValue value)
        : base(factories, types, value["version"].AsString())
    {
        foreach (var reference in new DescriptionReader(Context, value["references"]).BuildDictionary<IRawReference>())
            Register(reference);
    }
}
