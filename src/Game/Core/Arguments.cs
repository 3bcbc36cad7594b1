using Emberhold.Framework.Data;

namespace Emberhold.Game.Core;

/// <summary>
/// What a rule has to know beside its entity: who acts, on what, with which amount. A missing number, truth or text reads as
/// 0, false or "", a missing entity or object is a fault.
/// </summary>
public interface IArguments
{
    bool ContainsKey(string key);
    bool GetBool(string key);
    long GetLong(string key);
    double GetDouble(string key);
    string GetString(string key);
    IEntity? GetEntity(string key);
    object? GetObject(string key);
}

/// <summary>Arguments over values that keep the conversions of data nodes.</summary>
public abstract class AbstractArguments(DataNode values) : IArguments
{
    protected DataNode Values => values;

    public bool ContainsKey(string key) => values.ContainsKey(key);

    public bool GetBool(string key) => values.GetBool(key);

    public long GetLong(string key) => values.GetLong(key);

    public double GetDouble(string key) => values.GetDouble(key);

    public string GetString(string key) => RawValue.ToText(values.GetValue(key));

    public abstract IEntity? GetEntity(string key);

    public object? GetObject(string key) => values[key];
}

/// <summary>
/// The bag that a caller fills for a rule: <c>new Arguments { ["character"] = character, ["amount"] = 3 }</c>. The indexer
/// replaces what stood under the key.
/// </summary>
public sealed class Arguments() : AbstractArguments([])
{
    /// <summary>For callers that have nothing to tell. Some rules ask whether they were given this.</summary>
    public static readonly IArguments None = new Arguments();

    public object? this[string key]
    {
        set => Values[key] = value;
    }

    /// <summary>Adds a value under a key that has to be new.</summary>
    public void Add(string key, object? value) => Values.Add(key, value);

    public override IEntity? GetEntity(string key) => (IEntity?)Values[key];
}

/// <summary>Arguments that stand in the data. There are no entities among them.</summary>
public sealed class DescriptionArguments(DataNode node) : AbstractArguments(node)
{
    public override IEntity? GetEntity(string key) => null;
}
