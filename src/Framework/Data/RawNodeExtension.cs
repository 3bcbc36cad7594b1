using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Framework.Data;

/// <summary>
/// The typed getters of data nodes. A default serves a missing key only: a null that stands under the key is read as 0 or
/// false, and is a fault where a text, a list or a map is needed. What cannot be read throws and names the key.
/// </summary>
public static partial class RawNodeExtension
{
    public static int GetInt(this DataNode node, string key, int defaultValue = 0) =>
        node.TryGetValue(key, out var value)
            ? value is long number && number == (int)number
                ? (int)number
                : Read(key, value, RawValue.ToInt)
            : defaultValue;

    public static long GetLong(this DataNode node, string key, long defaultValue = 0) =>
        node.TryGetValue(key, out var value)
            ? value is long number
                ? number
                : Read(key, value, RawValue.ToLong)
            : defaultValue;

    public static float GetFloat(this DataNode node, string key, float defaultValue = 0) =>
        node.TryGetValue(key, out var value)
            ? value is double number
                ? (float)number
                : Read(key, value, RawValue.ToFloat)
            : defaultValue;

    public static double GetDouble(this DataNode node, string key, double defaultValue = 0) =>
        node.TryGetValue(key, out var value)
            ? value is double number
                ? number
                : Read(key, value, RawValue.ToDouble)
            : defaultValue;

    public static bool GetBool(this DataNode node, string key, bool defaultValue = false) =>
        node.TryGetValue(key, out var value)
            ? value is bool truth
                ? truth
                : Read(key, value, RawValue.ToBool)
            : defaultValue;

    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static string? GetString(this DataNode node, string key, string? defaultValue = "") =>
        node.TryGetValue(key, out var value) ? Text(key, value) : defaultValue;

    /// <summary>The value as it is stored, null included.</summary>
    public static object? GetValue(this DataNode node, string key, object? defaultValue = null) =>
        node.TryGetValue(key, out var value) ? value : defaultValue;

    /// <summary>The map under the key; without one, the shared empty node, which keeps nothing that is written to it.</summary>
    public static DataNode TryGetNode(this DataNode node, string key) => node.TryGetNode(key, EmptyRaw.Default);

    public static DataNode TryGetNode(this DataNode node, string key, DataNode defaultNode) =>
        node.TryGetValue(key, out var value) ? As<DataNode>(key, value) : defaultNode;

    /// <summary>The map under a key that must be there.</summary>
    public static DataNode GetNode(this DataNode node, string key) => As<DataNode>(key, node[key]);

    /// <summary>The map under the key, or a new one that is not part of the node until the caller puts it there.</summary>
    public static DataNode GetOrCreateNode(this DataNode node, string key) =>
        node.TryGetValue(key, out var value) ? As<DataNode>(key, value) : [];

    /// <summary>The list under a key that must be there.</summary>
    public static List<object?> GetArray(this DataNode node, string key) => As<List<object?>>(key, node[key]);

    /// <summary>The list under the key, an empty one without the key, and null when something else stands there.</summary>
    public static List<object?>? GetObjectList(this DataNode node, string key) =>
        node.TryGetValue(key, out var value) ? value as List<object?> : [];

    public static DataNode TryGetNode(this List<object?> list, int id) =>
        id >= 0 && id < list.Count ? As<DataNode>(id, list[id]) : [];

    public static DataNode GetNode(this List<object?> list, int id) => As<DataNode>(id, list[id]);

    public static List<object?> GetArray(this List<object?> list, int id) => As<List<object?>>(id, list[id]);

    public static int GetInt(this List<object?> list, int id, int defaultValue = 0) =>
        id >= 0 && id < list.Count ? Read(id, list[id], RawValue.ToInt) : defaultValue;

    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static string? GetString(this List<object?> list, int id, string? defaultValue = "") =>
        id >= 0 && id < list.Count ? Text(id, list[id]) : defaultValue;

    static string Text(object place, object? value) =>
        value as string ?? Read(place, value ?? throw Missing(place), RawValue.ToText);

    /// <summary>A null stays null: data has none where a container belongs, and whoever allows one tests for it.</summary>
    static T As<T>(object place, object? value)
        where T : class => value is null or T ? (T)value! : throw Unfit(place, value, typeof(T));

    static T Read<T>(object place, object? value, Func<object?, T> convert)
    {
        try
        {
            return convert(value);
        }
        catch (FormatException fault)
        {
            throw new FormatException($"{Place(place)}: \"{value}\" cannot be read as {typeof(T).Name}", fault);
        }
        catch (OverflowException fault)
        {
            throw new OverflowException($"{Place(place)}: {value} is too large or small for {typeof(T).Name}", fault);
        }
        catch (InvalidCastException)
        {
            throw Unfit(place, value, typeof(T));
        }
    }

    static InvalidCastException Unfit(object place, object? value, Type wanted) =>
        new($"{Place(place)}: {Kind(value?.GetType())} where {Kind(wanted)} belongs");

    static ArgumentNullException Missing(object place) => new(null, $"{Place(place)}: null where a value belongs");

    static string Place(object place) => place is string key ? $"\"{key}\"" : $"element {place}";

    static string Kind(Type? type) =>
        type is null ? "null"
        : type.IsAssignableTo(typeof(DataNode)) ? "a map"
        : type == typeof(List<object?>) ? "a list"
        : type.Name;
}
