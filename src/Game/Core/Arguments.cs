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

/// <summary>
/// The bag that a caller fills for a rule: <c>new Arguments { ["character"] = character, ["amount"] = 3 }</c>. The indexer
/// replaces what stood under the key. Values are converted as those of data nodes are.
/// </summary>
public sealed class Arguments : IArguments
{
    /// <summary>For callers that have nothing to tell. Some rules ask whether they were given this.</summary>
    public static readonly IArguments None = new Arguments();

    readonly DataNode values = [];

    public object? this[string key]
    {
        set => values[key] = value;
    }

    /// <summary>Adds a value under a key that has to be new.</summary>
    public void Add(string key, object? value) => values.Add(key, value);

    public bool ContainsKey(string key) => values.ContainsKey(key);

    public bool GetBool(string key) => values.GetBool(key);

    public long GetLong(string key) => values.GetLong(key);

    public double GetDouble(string key) => values.GetDouble(key);

    public string GetString(string key) => RawValue.ToText(values.GetValue(key));

    public IEntity? GetEntity(string key) => (IEntity?)values[key];

    public object? GetObject(string key) => values[key];
}
