using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Players;

public sealed class PlayerPerkSlotDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Seconds between uses.</summary>
    public double Cooldown { get; } = node.GetDouble("cooldown");
}

/// <summary>A HUD slot that holds one active perk.</summary>
public sealed class PlayerPerkSlot(PlayerPerkSlotDescription description, DataNode saved, ITsNow tsNow)
    : ISerializableObject
{
    public event Action<PlayerPerkSlot, string>? Set;

    /// <summary>Also raised when a perk is assigned, because that starts the cooldown.</summary>
    public event Action<PlayerPerkSlot>? Used;

    public PlayerPerkSlotDescription Description => description;

    /// <summary>Empty for none.</summary>
    public string CurrentPerkId { get; private set; } = saved.GetString("current_perk");

    /// <summary>Game time at which the cooldown ends.</summary>
    public double CooldownTs { get; private set; } = saved.GetDouble("cooldown_ts");

    public bool CheckUsePerk() => tsNow.Now > CooldownTs;

    public void UsePerk()
    {
        CooldownTs = tsNow.Now + description.Cooldown;
        Used?.Invoke(this);
        CryptoManager.MarkDirtyAndBumpVersion();
    }

    public void SetPerk(string perkId)
    {
        CurrentPerkId = perkId;
        CooldownTs = tsNow.Now + description.Cooldown;
        Set?.Invoke(this, perkId);
        Used?.Invoke(this);
        CryptoManager.MarkDirtyAndBumpVersion();
    }

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("current_perk", CurrentPerkId);
        writer.WriteKeyValue("cooldown_ts", CooldownTs);
        writer.WriteDictionaryEnd();
    }
}

/// <summary>The player's perk slots by id, such as "left" and "right".</summary>
public sealed class PlayerPerkSlots : IModel
{
    readonly OrderedDictionary<string, PlayerPerkSlot> slots = [];

    readonly PreservedEntries unknown;

    public PlayerPerkSlots(Descriptions<PlayerPerkSlotDescription> descriptions, DataNode saved, ITsNow tsNow)
    {
        foreach (var (id, description) in descriptions)
            slots.Add(id, new PlayerPerkSlot(description, saved.TryGetNode(id), tsNow));
        unknown = new PreservedEntries(saved, slots.ContainsKey);
    }

    public PlayerPerkSlot this[string id] => slots[id];

    public PlayerPerkSlot Left => slots["left"];

    public PlayerPerkSlot Right => slots["right"];

    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        foreach (var (id, slot) in slots)
            writer.WriteKeyValue(id, slot);
        unknown.WriteAll(writer);
        writer.WriteDictionaryEnd();
    }
}
