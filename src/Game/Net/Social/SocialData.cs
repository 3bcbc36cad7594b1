using Emberhold.Framework.Data;

namespace Emberhold.Game.Net.Social;

/// <summary>One identity: a few texts of the save, of which the first three are always id, name and picture.</summary>
public sealed class SocialData(DataNode node, string[] keys, Action changed)
{
    private readonly OrderedDictionary<string, string> _values = new(
        keys.Select(key => KeyValuePair.Create(key, node.GetString(key)))
    );

    public IReadOnlyDictionary<string, string> Values => _values;

    /// <summary>Empty while the player's progress is not tied to it.</summary>
    public string Uid
    {
        get => _values.GetAt(0).Value;
        set => Set(0, value);
    }

    public string Name
    {
        get => _values.GetAt(1).Value;
        set => Set(1, value);
    }

    public void Clear()
    {
        for (var i = 0; i < _values.Count; i++)
            Set(i, "");
    }

    private void Set(int index, string value)
    {
        _values.SetAt(index, value);
        changed();
    }
}
