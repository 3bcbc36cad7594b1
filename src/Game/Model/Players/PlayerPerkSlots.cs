/*
 * Tracks which perk sits in each of the player's slots and when it may be used again. The
 * collection builds one slot per description and hands each its own saved node and the shared
 * clock. A slot keeps its state in saved fields, so writing those fields is all that serializing
 * it takes. UsePerk starts the cooldown without testing it, so callers need to ask CheckUsePerk
 * first.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Players;

public sealed class PlayerPerkSlotDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Seconds between uses.</summary>
    public double Cooldown { get; } = node.GetDouble("cooldown");
}

/// <summary>A HUD slot that holds one active perk.</summary>
public sealed class PlayerPerkSlot : ISerializableObject
{
    readonly PlayerPerkSlotDescription description;
    readonly SavedFields saved;
    readonly ITsNow tsNow;
    readonly SavedField<string> currentPerk;
    readonly SavedField<double> cooldownTs;

    public PlayerPerkSlot(PlayerPerkSlotDescription description, DataNode node, ITsNow tsNow)
    {
        (this.description, saved, this.tsNow) = (description, node, tsNow);
        currentPerk = saved.String("current_perk");
        cooldownTs = saved.Double("cooldown_ts");
    }

    public event Action<PlayerPerkSlot, string>? Set;

    /// <summary>Also raised when a perk is assigned, because that starts the cooldown.</summary>
    public event Action<PlayerPerkSlot>? Used;

    public PlayerPerkSlotDescription Description => description;

    /// <summary>Empty for none.</summary>
    public string CurrentPerkId => currentPerk.Value;

    /// <summary>Time of the play clock at which the cooldown ends.</summary>
    public double CooldownTs => cooldownTs.Value;

    /// <summary>
    /// The comparison is strict: with a cooldown of 30 started at 100, the slot is still blocked at
    /// exactly 130 and free just after.
    /// </summary>
    public bool CheckUsePerk() => tsNow.Now > CooldownTs;

    public void UsePerk()
    {
        cooldownTs.Value = tsNow.Now + description.Cooldown;
        Used?.Invoke(this);
    }

    public void SetPerk(string perkId)
    {
        currentPerk.Value = perkId;
        // Assigning starts the full cooldown, so swapping perks does not get round the wait. An
        // empty id, which clears the slot, starts it too.
        cooldownTs.Value = tsNow.Now + description.Cooldown;
        // Both fields are written before either event, so handlers read the new perk together with
        // its new cooldown.
        Set?.Invoke(this, perkId);
        Used?.Invoke(this);
    }

    public void Serialize(ISerializeWriter writer) => saved.Write(writer);
}

/// <summary>The player's perk slots by id, such as "left" and "right".</summary>
public sealed class PlayerPerkSlots : IModel
{
    readonly OrderedDictionary<string, PlayerPerkSlot> slots = [];

    readonly PreservedEntries unknown;

    public PlayerPerkSlots(Descriptions<PlayerPerkSlotDescription> descriptions, DataNode saved, ITsNow tsNow)
    {
        // The descriptions decide which slots exist, so one that is absent from the save is still
        // built.
        foreach (var (id, description) in descriptions)
            slots.Add(
                id,
                FactoryManager.Factory.Build<PlayerPerkSlot>(description.Type, description, saved.TryGetNode(id), tsNow)
            );
        // Created after the loop, so that the ContainsKey test runs against the filled dictionary.
        unknown = new PreservedEntries(saved, slots.ContainsKey);
    }

    public PlayerPerkSlot this[string id] => slots[id];

    public PlayerPerkSlot Left => slots["left"];

    public PlayerPerkSlot Right => slots["right"];

    public void Serialize(ISerializeWriter writer) => unknown.Write(writer, slots);
}

sealed class PlayerPerkSlotTypes : TypeTable<PlayerPerkSlot>
{
    public PlayerPerkSlotTypes() => Add<PlayerPerkSlot>("");
}
