using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Checks;

/// <summary>A copy of a node that tracks which of its keys were read.</summary>
sealed class ReadNode : DataNode
{
    readonly Action<string> onRead;

    /// <param name="onRead">Called with the full path of every key read from this node or its descendants.</param>
    public ReadNode(DataNode source, string path, Action<string> onRead)
        : base(source.Count)
    {
        Path = path;
        this.onRead = onRead;
        Names = source.Keys;
        foreach (var (key, value) in source)
            base[key] = Copy(value, PathOf(key));
    }

    /// <summary>The keys, without marking them as read. Use <see cref="Peek"/> for their values.</summary>
    public ICollection<string> Names { get; }

    /// <summary>Path from the record root, such as "price.items[2]"; empty for the root.</summary>
    public string Path { get; }

    public HashSet<string> Read { get; } = [];

    /// <summary>
    /// True once the node has been enumerated, which means its keys are data rather than field names.
    /// </summary>
    public bool Walked { get; private set; }

    public string PathOf(string key) => Path == "" ? key : $"{Path}.{key}";

    public object? Peek(string key) => base.TryGetValue(key, out var value) ? value : null;

    public override bool TryGetValue(string key, [MaybeNullWhen(false)] out object? value)
    {
        Read.Add(key);
        onRead(PathOf(key));
        return base.TryGetValue(key, out value);
    }

    protected override void OnEnumerate() => Walked = true;

    object? Copy(object? value, string path) =>
        value switch
        {
            DataNode node => new ReadNode(node, path, onRead),
            List<object?> list => list.Select((element, i) => Copy(element, $"{path}[{i}]")).ToList(),
            _ => value,
        };
}
