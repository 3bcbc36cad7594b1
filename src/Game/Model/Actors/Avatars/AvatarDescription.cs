using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Ai;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items.Tools;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Actors.Avatars;

/// <summary>
/// A character type: starting stats and items, speed and rewards. A variant inherits from a base avatar; each key it
/// defines replaces the inherited value entirely.
/// </summary>
public sealed class AvatarDescription : Description
{
    static readonly Dictionary<string, DamageActorKind> ActorKindMappings = new()
    {
        ["npc"] = DamageActorKind.Npc,
        ["companion"] = DamageActorKind.Companion,
    };

    [DslField("default_weapon", "weapons")]
    readonly string defaultWeapon;

    [DslField("default_tool", "tools")]
    readonly string defaultTool;

    public AvatarDescription(string id, DataNode node, AvatarDescription? basis, References references)
        : base(basis?.Id ?? id)
    {
        DescriptionId = id;
        BaseId = node.GetString("base_id");
        BehaviourDescription = ReadOrInherit(
            "behaviour",
            basis?.BehaviourDescription,
            key => BuildTypedDescription<IBehaviourDescription>(key, node.GetNode(key))
        );
        defaultWeapon = node.GetString("default_weapon", basis?.defaultWeapon ?? "");
        defaultTool = node.GetString("default_tool", basis?.defaultTool ?? "");
        DefaultWeapon = references.Weapons[defaultWeapon];
        DefaultTool = references.Tools[defaultTool];
        MoveSpeed = node.GetFloat("move_speed", basis?.MoveSpeed ?? 0);
        MaxAttackRange = node.GetFloat("max_attack_range", basis?.MaxAttackRange ?? float.PositiveInfinity);
        StatDescriptions = ReadOrInherit(
            "stat_descriptions",
            basis?.StatDescriptions,
            key => CreateTypedDescriptions<IResourceDescription>(node.TryGetNode(key))
        );
        Stats = ReadOrInherit(
            "stats",
            basis?.Stats,
            key =>
                node.ContainsKey(key)
                    ? node.TryGetFloatDictionary(key)
                    : throw new KeyNotFoundException($"\"{id}\" has no stats.")
        );
        StatCriticals = ReadOrInherit("stat_criticals", basis?.StatCriticals, node.TryGetFloatDictionary);
        InventoryId = node.GetString("inventory", basis?.InventoryId ?? "");
        EquipId = node.GetString("equip", basis?.EquipId ?? "");
        DisableDropEquip = ReadOrInherit("disable_drop_equip", basis?.DisableDropEquip, node.GetHashSetList);
        EquipItems = ReadOrInherit("equip_items", basis?.EquipItems, ReadItems);
        InventoryItems = ReadOrInherit("inventory_items", basis?.InventoryItems, ReadItems);
        AttackReward = ReadOrInherit("attack_reward", basis?.AttackReward, node.TryGetDescription<IReward>);
        TakeDamageReward = ReadOrInherit(
            "take_damage_reward",
            basis?.TakeDamageReward,
            node.TryGetDescription<IReward>
        );
        PlayerKillReward = ReadOrInherit("kill_reward", basis?.PlayerKillReward, node.TryGetDescription<IReward>);
        DeathReward = ReadOrInherit("death_reward", basis?.DeathReward, node.TryGetDescription<IReward>);
        CreationReward = ReadOrInherit("creation_reward", basis?.CreationReward, node.TryGetDescription<IReward>);
        Tags = ReadOrInherit("tags", basis?.Tags, node.GetHashSetList);
        IsRevive = node.GetBool("is_revive", basis?.IsRevive ?? false);
        LocationObjectId = node.GetString("location_object_id", basis?.LocationObjectId ?? "default");
        ActorKind =
            node.ContainsKey("actor_kind") || basis is null
                ? ParseActorKind(node.GetString("actor_kind", "npc"))
                : basis.ActorKind;

        T ReadOrInherit<T>(string key, T? inherited, Func<string, T> read)
            where T : class => inherited is null || node.ContainsKey(key) ? read(key) : inherited;

        List<AvatarInventoryItemDescription> ReadItems(string key) =>
            node.ContainsKey(key)
                ? node.GetArray(key).ConvertAll(entry => AvatarInventoryItemDescription.Read((List<object?>)entry!))
                : [];
    }

    /// <summary>
    /// This record's own id, used to restore saved characters. A variant's Id is that of its base, so rules about
    /// wolves match all wolf variants.
    /// </summary>
    public string DescriptionId { get; }

    /// <summary>Empty unless this is a variant.</summary>
    [DslField(type: "avatars")]
    public string BaseId { get; }

    [DslField("behaviour")]
    public IBehaviourDescription BehaviourDescription { get; }

    /// <summary>The weapon used when unarmed.</summary>
    public WeaponDescription DefaultWeapon { get; }

    public ToolDescription DefaultTool { get; }

    /// <summary>Full speed in metres per second.</summary>
    public float MoveSpeed { get; }

    /// <summary>Upper limit in metres on the range of weapons against it. Attackers walk up to it.</summary>
    public float MaxAttackRange { get; }

    /// <summary>Extra stats specific to this avatar.</summary>
    public Descriptions<IResourceDescription> StatDescriptions { get; }

    /// <summary>Initial stat values.</summary>
    [DslField(type: "stats")]
    public OrderedDictionary<string, float> Stats { get; }

    /// <summary>Thresholds at which stats, and for the player also resources, become critical.</summary>
    [DslField(type: "stats_and_resources")]
    public OrderedDictionary<string, float> StatCriticals { get; }

    [DslField("inventory", "inventories")]
    public string InventoryId { get; }

    [DslField("equip", "inventories")]
    public string EquipId { get; }

    /// <summary>Equipped items that are destroyed on death instead of dropped.</summary>
    [DslField(type: "inventory_stacks")]
    public HashSet<string> DisableDropEquip { get; }

    [DslField(type: "inventory_stacks")]
    public List<AvatarInventoryItemDescription> EquipItems { get; }

    [DslField(type: "inventory_stacks")]
    public List<AvatarInventoryItemDescription> InventoryItems { get; }

    /// <summary>Awarded to the character after each attack.</summary>
    public IReward AttackReward { get; }

    /// <summary>Awarded to the character after each hit it takes.</summary>
    public IReward TakeDamageReward { get; }

    /// <summary>Awarded to the player for the kill.</summary>
    [DslField("kill_reward")]
    public IReward PlayerKillReward { get; }

    /// <summary>Awarded to the player when the character dies, regardless of the killer.</summary>
    [DslEntityScope(EntityScope.Player)]
    [DslGivesArgument("character", "location")]
    public IReward DeathReward { get; }

    /// <summary>Awarded to the character when it spawns.</summary>
    [DslEntityScope(EntityScope.Character)]
    [DslGivesArgument("luid", "location", "player", "player_level", "player_first_loot")]
    public IReward CreationReward { get; }

    public HashSet<string> Tags { get; }

    /// <summary>Whether it attacks the home in a horde, which batters walls and runs into stakes.</summary>
    public bool IsHorde => Tags.Contains("horde");

    /// <summary>The character can revive and drops no loot.</summary>
    public bool IsRevive { get; }

    [DslField(type: "location_objects")]
    public string LocationObjectId { get; }

    /// <summary>The actor kind that its damage is attributed to.</summary>
    public DamageActorKind ActorKind { get; }

    public static DamageActorKind ParseActorKind(string value) =>
        ActorKindMappings.TryGetValue(value, out var kind)
            ? kind
            : throw new ArgumentOutOfRangeException(nameof(value), value, "Unknown avatar actor kind.");
}

/// <summary>
/// A starting item: <c>["berries", [2, 5]]</c>. For items with durability, the range is the durability.
/// </summary>
public sealed record AvatarInventoryItemDescription(string ItemId, int MinAmount, int MaxAmount)
{
    public static AvatarInventoryItemDescription Read(List<object?> entry) =>
        entry.GetIntList(1) is [var min, var max]
            ? new AvatarInventoryItemDescription(entry.GetString(0), min, max)
            : throw new FormatException($"\"{entry.GetString(0)}\" needs a [min, max] amount.");
}
