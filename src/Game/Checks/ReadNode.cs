using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Checks;

/// <summary>A copy of a node that remembers which of its keys were read.</summary>
sealed class ReadNode : DataNode
{
    readonly Action<string> reading;

    /// <param name="reading">Told the full path of every key that is read, here or below.</param>
    public ReadNode(DataNode source, string path, Action<string> reading)
        : base(source.Count)
    {
        Path = path;
        this.reading = reading;
        Names = source.Keys;
        foreach (var (key, value) in source)
            base[key] = Copy(value, PathOf(key));
    }

    /// <summary>The keys, for whoever does not count as a reader. <see cref="Peek"/> has their values.</summary>
    public ICollection<string> Names { get; }

    /// <summary>Empty for a record itself, then "price.items[2]".</summary>
    public string Path { get; }

    public HashSet<string> Read { get; } = [];

    /// <summary>All entries were walked: its keys are data and not the names of fields.</summary>
    public bool Walked { get; private set; }

    public string PathOf(string key) => Path == "" ? key : $"{Path}.{key}";

    public object? Peek(string key) => base.TryGetValue(key, out var value) ? value : null;

    public override bool TryGetValue(string key, [MaybeNullWhen(false)] out object? value)
    {
        Read.Add(key);
        reading(PathOf(key));
        return base.TryGetValue(key, out value);
    }

    protected override void OnWalk() => Walked = true;

    object? Copy(object? value, string path) =>
        value switch
        {
            DataNode node => new ReadNode(node, path, reading),
            List<object?> list => list.Select((element, i) => Copy(element, $"{path}[{i}]")).ToList(),
            _ => value,
        };
}
