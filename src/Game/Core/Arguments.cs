using Emberhold.Framework.Data;

namespace Emberhold.Game.Core;

/// <summary>
/// Named arguments of a rule, such as the actor, the target or an amount. A missing number, bool or string reads as 0,
/// false or ""; a missing entity or object throws.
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

/// <summary>Read-only arguments over a data node. Values convert like data node values; there are no entities.</summary>
public class DescriptionArguments(DataNode values) : IArguments
{
    protected DataNode Values => values;

    public bool ContainsKey(string key) => values.ContainsKey(key);

    public bool GetBool(string key) => values.GetBool(key);

    public long GetLong(string key) => values.GetLong(key);

    public double GetDouble(string key) => values.GetDouble(key);

    public string GetString(string key) => RawValue.ToText(values.GetValue(key));

    public virtual IEntity? GetEntity(string key) => null;

    public object? GetObject(string key) => values[key];
}

/// <summary>
/// Mutable rule arguments: <c>new Arguments { ["character"] = character, ["amount"] = 3 }</c>. The indexer overwrites.
/// </summary>
public sealed class Arguments() : DescriptionArguments([])
{
    /// <summary>Shared empty instance. Some rules compare against it by reference.</summary>
    public static readonly IArguments None = new Arguments();

    public object? this[string key]
    {
        set => Values[key] = value;
    }

    /// <summary>Adds a value. Throws if the key already exists.</summary>
    public void Add(string key, object? value) => Values.Add(key, value);

    public override IEntity? GetEntity(string key) => (IEntity?)Values[key];
}
