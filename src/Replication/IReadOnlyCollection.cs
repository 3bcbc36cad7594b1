using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Replication;

public interface IDictionaryCollection<T>
{
    IEnumerable<string> Keys { get; }
    T this[string key] { get; }
    bool Contains(string key);
    bool TryGetValue(string key, [MaybeNullWhen(false)] out T value);
}

public interface IListCollection<out T>
{
    int Count { get; }
    T this[int index] { get; }
}

/// <summary>An ordered collection that can be read by key and by position.</summary>
/// <remarks>Declared in the root namespace so that it takes precedence over the System type in nested ones.</remarks>
public interface IReadOnlyCollection<T> : IEnumerable<T>, IDictionaryCollection<T>, IListCollection<T>
{
    int GetIndex(string key);
}

public static class CollectionExtensions
{
    public static bool TryGetValue<T>(this IListCollection<T> list, int index, [MaybeNullWhen(false)] out T value)
    {
        var exists = index >= 0 && index < list.Count;
        value = exists ? list[index] : default;
        return exists;
    }
}
