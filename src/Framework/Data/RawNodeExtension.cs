using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Framework.Data;

/// <summary>
/// Typed getters for data nodes. The default applies only to a missing key: a stored null reads as 0 or false, and
/// throws where a string, list or map is required. Conversion exceptions name the key.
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
            ? value is bool flag
                ? flag
                : Read(key, value, RawValue.ToBool)
            : defaultValue;

    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static string? GetString(this DataNode node, string key, string? defaultValue = "") =>
        node.TryGetValue(key, out var value) ? Text(key, value) : defaultValue;

    /// <summary>Returns the stored value unconverted, which may be null.</summary>
    public static object? GetValue(this DataNode node, string key, object? defaultValue = null) =>
        node.TryGetValue(key, out var value) ? value : defaultValue;

    /// <summary>Returns the child node, or the shared read-only <see cref="EmptyRaw"/> if the key is missing.</summary>
    public static DataNode TryGetNode(this DataNode node, string key) => node.TryGetNode(key, EmptyRaw.Default);

    public static DataNode TryGetNode(this DataNode node, string key, DataNode defaultNode) =>
        node.TryGetValue(key, out var value) ? As<DataNode>(key, value) : defaultNode;

    /// <summary>Returns the child node. Throws if the key is missing.</summary>
    public static DataNode GetNode(this DataNode node, string key) => As<DataNode>(key, node[key]);

    /// <summary>Returns the child node, or a new detached one that the caller must store.</summary>
    public static DataNode GetOrCreateNode(this DataNode node, string key) =>
        node.TryGetValue(key, out var value) ? As<DataNode>(key, value) : [];

    /// <summary>Returns the list, or a new detached one that the caller must store.</summary>
    public static List<object?> GetOrCreateListNode(this DataNode node, string key) =>
        node.TryGetValue(key, out var value) ? As<List<object?>>(key, value) : [];

    /// <summary>Returns the list. Throws if the key is missing.</summary>
    public static List<object?> GetArray(this DataNode node, string key) => As<List<object?>>(key, node[key]);

    /// <summary>Returns the list, an empty list if the key is missing, or null if the value is not a list.</summary>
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

    static string Text(object keyOrIndex, object? value) =>
        value as string ?? Read(keyOrIndex, value ?? throw NullValueError(keyOrIndex), RawValue.ToText);

    /// <summary>
    /// Passes null through: valid data never has null for a container, and callers that allow it check for it.
    /// </summary>
    static T As<T>(object keyOrIndex, object? value)
        where T : class => value is null or T ? (T)value! : throw TypeMismatch(keyOrIndex, value, typeof(T));

    static T Read<T>(object keyOrIndex, object? value, Func<object?, T> convert)
    {
        try
        {
            return convert(value);
        }
        catch (FormatException exception)
        {
            throw new FormatException(
                $"{Describe(keyOrIndex)}: \"{value}\" cannot be read as {typeof(T).Name}",
                exception
            );
        }
        catch (OverflowException exception)
        {
            throw new OverflowException(
                $"{Describe(keyOrIndex)}: {value} is too large or small for {typeof(T).Name}",
                exception
            );
        }
        catch (InvalidCastException)
        {
            throw TypeMismatch(keyOrIndex, value, typeof(T));
        }
    }

    static InvalidCastException TypeMismatch(object keyOrIndex, object? value, Type expected) =>
        new($"{Describe(keyOrIndex)}: {DescribeType(value?.GetType())} where {DescribeType(expected)} belongs");

    static ArgumentNullException NullValueError(object keyOrIndex) =>
        new(null, $"{Describe(keyOrIndex)}: null where a value belongs");

    static string Describe(object keyOrIndex) => keyOrIndex is string key ? $"\"{key}\"" : $"element {keyOrIndex}";

    static string DescribeType(Type? type) =>
        type is null ? "null"
        : type.IsAssignableTo(typeof(DataNode)) ? "a map"
        : type == typeof(List<object?>) ? "a list"
        : type.Name;
}
