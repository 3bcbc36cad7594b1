using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Model.Rules.Flags;

/// <summary>The names of all player flags.</summary>
public sealed class BoolFlagsDescription(string id, DataNode node) : Description(id)
{
    public List<string> Flags { get; } = node.GetStringList("flags");
}

/// <summary>A persistent boolean of the player, such as whether a hint was seen.</summary>
public sealed class BoolFlag(bool active)
{
    public event Action? Changed;

    public bool IsActive { get; private set; } = active;

    public void SetActive(bool value)
    {
        if (value == IsActive)
            return;
        IsActive = value;
        CallChanged();
    }

    public void CallChanged()
    {
        Changed?.Invoke();
        SavedFields.MarkChanged();
    }
}

/// <summary>The player's flags by name. Only active flags are saved.</summary>
public sealed class BoolFlags : OrderedDictionary<string, BoolFlag>, IModel
{
    // Saved flags that the static data no longer defines; preserved in case they return.
    readonly List<string> unknown;

    public BoolFlags(BoolFlagsDescription description, List<string> active)
    {
        foreach (var flag in description.Flags)
            Add(flag, new BoolFlag(active.Contains(flag)));
        unknown = active.FindAll(flag => !ContainsKey(flag));
    }

    public void Serialize(ISerializeWriter writer) =>
        writer.WriteValue(this.Where(flag => flag.Value.IsActive).Select(flag => flag.Key).Concat(unknown));
}
