/*
 * Decides which needs run and sets their IsRunning flags to match. The location flag, the pause
 * flag, the mode and the overrides meet in ResolveEffective, and the setters call Recompute after
 * storing a new value. Only the mode and the overrides are saved; the two flags start as false and
 * have to be set again after loading. Until BindResources is called the list is empty, and a
 * setter only stores its value.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Actors;

/// <summary>Default mode for needs that have no override.</summary>
public enum ConsumablesMode
{
    Auto,
    /// <summary>
    /// Gives the same result as Auto in ResolveEffective, but is saved as a mode of its own.
    /// </summary>
    ForcedOn,
    ForcedOff,
}

public enum ConsumableOverrideMode
{
    /// <summary>
    /// Has to stay the zero value, because GetValueOrDefault returns it for a need without an
    /// override.
    /// </summary>
    Auto,
    On,
    Off,
}

/// <summary>
/// Decides which needs (hunger, thirst) advance: none in safe locations or while paused, otherwise all that are not
/// switched off.
/// </summary>
public sealed class ConsumablesModel : IModel
{
    /// <summary>
    /// Holds only On and Off; a missing id means Auto. The constructor and SetOverride both keep to
    /// this, and IsSerializable and Serialize rely on it.
    /// </summary>
    readonly OrderedDictionary<string, ConsumableOverrideMode> overrides = [];
    IReadOnlyList<ConsumableResource> resources = [];
    bool paused;
    bool baseEnabled;

    public ConsumablesModel(DataNode saved)
    {
        Mode = ParseMode(saved.GetString("mode"));
        // Text that is not recognised parses as Auto, so its entry is left out.
        foreach (var (id, mode) in saved.TryGetNode("overrides"))
            if (ParseOverrideMode(RawValue.ToText(mode)) is var known and not ConsumableOverrideMode.Auto)
                overrides[id] = known;
    }

    public ConsumablesMode Mode { get; private set; }

    /// <summary>True if any setting differs from the default.</summary>
    public bool IsSerializable => Mode != ConsumablesMode.Auto || overrides.Count > 0;

    public static ConsumablesMode ParseMode(string? text) =>
        text?.Trim().ToLowerInvariant() switch
        {
            "forced_on" or "on" => ConsumablesMode.ForcedOn,
            "forced_off" or "off" => ConsumablesMode.ForcedOff,
            _ => ConsumablesMode.Auto,
        };

    /// <summary>
    /// Goes through ParseMode, so overrides accept the same spellings: " Forced_Off " is trimmed
    /// and lowercased, becomes ForcedOff and ends as Off.
    /// </summary>
    public static ConsumableOverrideMode ParseOverrideMode(string? text) =>
        ParseMode(text) switch
        {
            ConsumablesMode.ForcedOn => ConsumableOverrideMode.On,
            ConsumablesMode.ForcedOff => ConsumableOverrideMode.Off,
            _ => ConsumableOverrideMode.Auto,
        };

    public void BindResources(IReadOnlyList<ConsumableResource> consumables)
    {
        // Keeps the caller's list, not a copy, and applies at once whatever was set before.
        resources = consumables;
        Recompute();
    }

    public void SetPaused(bool value)
    {
        paused = value;
        Recompute();
    }

    /// <summary>Sets whether the current location advances needs at all.</summary>
    public void SetBaseEnabled(bool value)
    {
        baseEnabled = value;
        Recompute();
    }

    public void SetMode(ConsumablesMode value)
    {
        // Returning early on an unchanged value avoids marking the save as changed for nothing.
        if (value == Mode)
            return;
        Mode = value;
        Recompute();
        SavedFields.MarkChanged();
    }

    public void SetOverride(string? consumableId, ConsumableOverrideMode mode)
    {
        // Setting Auto on a need that has no override counts as unchanged and ends here too.
        if (string.IsNullOrEmpty(consumableId) || overrides.GetValueOrDefault(consumableId) == mode)
            return;
        if (mode == ConsumableOverrideMode.Auto)
            overrides.Remove(consumableId);
        else
            overrides[consumableId] = mode;
        Recompute();
        SavedFields.MarkChanged();
    }

    /// <summary>Returns whether the need should currently advance.</summary>
    public bool ResolveEffective(string consumableId) =>
        baseEnabled
        && !paused
        && overrides.GetValueOrDefault(consumableId) switch
        {
            ConsumableOverrideMode.On => true,
            ConsumableOverrideMode.Off => false,
            _ => Mode != ConsumablesMode.ForcedOff,
        };

    /// <summary>
    /// Leaves out defaults, so a model with nothing set writes an empty map. The words written are
    /// ones that ParseMode reads back to the same value.
    /// </summary>
    public void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        if (Mode != ConsumablesMode.Auto)
            writer.WriteKeyValue("mode", Mode == ConsumablesMode.ForcedOn ? "forced_on" : "forced_off");
        if (overrides.Count > 0)
        {
            writer.WriteKey("overrides").WriteDictionaryStart();
            foreach (var (id, mode) in overrides)
                writer.WriteKeyValue(id, mode == ConsumableOverrideMode.On ? "on" : "off");
            writer.WriteDictionaryEnd();
        }
        writer.WriteDictionaryEnd();
    }

    void Recompute()
    {
        // Assigns only where the flag differs from the wanted value, so flipping it gives that
        // value and needs already right are left untouched.
        foreach (var consumable in resources)
            if (consumable.IsRunning != ResolveEffective(consumable.Id))
                consumable.IsRunning = !consumable.IsRunning;
    }
}
