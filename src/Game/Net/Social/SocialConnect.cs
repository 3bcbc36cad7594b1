using Emberhold.Framework.Data;

namespace Emberhold.Game.Net.Social;

public enum TypeSocial
{
    GameCenter,
    GPGS,

    /// <summary>The player's profile in this game.</summary>
    Local,
}

/// <summary>The player's social identities, as stored in the save.</summary>
public sealed class SocialConnect : ISerializableObject
{
    readonly OrderedDictionary<TypeSocial, SocialData> data;

    public SocialConnect(DataNode node)
    {
        SocialData Read(params string[] keys) => new(node, keys, () => OnChange?.Invoke());
        data = new()
        {
            [TypeSocial.GameCenter] = Read("gc_id", "gc_name", "gc_photo"),
            [TypeSocial.GPGS] = Read("gpg_id", "gpg_name", "gpg_photo"),
            [TypeSocial.Local] = Read("id", "name", "photo", "country", "device"),
        };
    }

    public event Action? OnChange;

    public SocialData this[TypeSocial type] => data[type];

    /// <summary>Checks whether the save is linked to this id. An empty id never is.</summary>
    public bool IsValidId(TypeSocial type, string id) => id != "" && data[type].Uid == id;

    /// <summary>Sets the name of an identity and copies it to the local profile.</summary>
    public void UpdateName(TypeSocial type, string name)
    {
        data[type].Name = name;
        if (name != "")
            data[TypeSocial.Local].Name = name;
    }

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        foreach (var (key, value) in data.Values.SelectMany(data => data.Values))
            writer.WriteKeyValue(key, value);
        writer.WriteDictionaryEnd();
    }
}
