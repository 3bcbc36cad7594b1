using Emberhold.Framework.Data;

namespace Emberhold.Game.Net.Social;

/// <summary>One social identity in the save. The first three keys are always id, name and picture.</summary>
public sealed class SocialData(DataNode node, string[] keys, Action changed)
{
    readonly OrderedDictionary<string, string> values = new(
        keys.Select(key => KeyValuePair.Create(key, node.GetString(key)))
    );

    public IReadOnlyDictionary<string, string> Values => values;

    /// <summary>Empty while not linked.</summary>
    public string Uid
    {
        get => values.GetAt(0).Value;
        set => Set(0, value);
    }

    public string Name
    {
        get => values.GetAt(1).Value;
        set => Set(1, value);
    }

    public string PhotoUrl
    {
        get => values.GetAt(2).Value;
        set => Set(2, value);
    }

    /// <summary>Only the local profile stores a country; other identities ignore it.</summary>
    public string Country
    {
        get => values.GetValueOrDefault("country", "");
        set => Set(values.IndexOf("country"), value);
    }

    /// <summary>Only the local profile stores a device; other identities ignore it.</summary>
    public string Device
    {
        get => values.GetValueOrDefault("device", "");
        set => Set(values.IndexOf("device"), value);
    }

    public void Clear()
    {
        for (var i = 0; i < values.Count; i++)
            Set(i, "");
    }

    void Set(int index, string value)
    {
        if (index < 0)
            return;
        values.SetAt(index, value);
        changed();
    }
}
