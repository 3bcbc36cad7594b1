/*
 * Reads hero records and their levels from data nodes into get-only properties, once, at
 * construction. A CharacterView builds its CharacterLevelView entries from the nested "levels"
 * node. Level prices are held separately in CharacterLevelModels, a dictionary that saves itself
 * as a map from level id to level; as each level writes an empty map, the ids are kept and the
 * prices are not.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actors;

// Records of characters with hero classes and levels. The shipped static data has no family for them.

public sealed class CharacterView(string id, DataNode node) : Description(id)
{
    /// <summary>
    /// The value comes from the "prefab" key, not from one named after the property. HeroClassIcon,
    /// AutoAttackSkillId and Skills also differ from their keys.
    /// </summary>
    [DslField("prefab", "templates")]
    public string Template { get; } = node.GetString("prefab");

    public string Name { get; } = node.GetString("name");

    public string Description { get; } = node.GetString("description");

    public string HeroClass { get; } = node.GetString("hero_class");

    public string Image { get; } = node.GetString("image");

    [DslField("class_icon")]
    public string HeroClassIcon { get; } = node.GetString("class_icon");

    [DslField("auto_attack_id")]
    public string AutoAttackSkillId { get; } = node.GetString("auto_attack_id");

    /// <summary>
    /// Read as a list, although the key is singular.
    /// </summary>
    [DslField("skill_id")]
    public List<string> Skills { get; } = node.GetStringList("skill_id");

    public string WinSound { get; } = node.GetString("win_sound");

    public string ShopSound { get; } = node.GetString("shop_sound");

    public string DeathSound { get; } = node.GetString("death_sound");

    public string BellSound { get; } = node.GetString("bell_sound");

    public Descriptions<CharacterLevelView> Levels { get; } =
        CreateDescriptions<CharacterLevelView>(node.GetNode("levels"));
}

public sealed class CharacterLevelView(string id, DataNode node) : Description(id)
{
    public int Health { get; } = node.GetInt("health");

    public int Attack { get; } = node.GetInt("attack");

    public int Speed { get; } = node.GetInt("speed");
}

/// <summary>The price of a level. It has no state and saves as an empty map.</summary>
public sealed class CharacterLevelModel(string id, DataNode node) : Description(id), ISerializableObject
{
    public int PriceAmount { get; } = node.GetInt("price_amount");

    public void Serialize(ISerializeWriter writer) => writer.WriteDict(EmptyRaw.Default);
}

/// <summary>
/// The base constructor copies the levels built from the node into this dictionary, which keeps
/// them in that order.
/// </summary>
public sealed class CharacterLevelModels(DataNode node)
    : OrderedDictionary<string, CharacterLevelModel>(Description.CreateDescriptions<CharacterLevelModel>(node)),
        ISerializableObject
{
    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        // Writes in the dictionary's own order, calling Serialize on each level for its value.
        foreach (var (id, level) in this)
            writer.WriteKeyValue(id, level);
        writer.WriteDictionaryEnd();
    }
}
