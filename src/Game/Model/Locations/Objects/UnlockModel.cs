using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>Lock settings of a chest, a piece of furniture or a vehicle.</summary>
public sealed class UnlockDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Seconds that the unlock action takes.</summary>
    [DslEntityScope(EntityScope.Player)]
    public IAmount UnlockDuration { get; } = node.GetAmount("unlock_duration", 0);

    /// <summary>Location trigger that starts unlocking.</summary>
    public string UnlockStartTriggerId { get; } = node.GetString("unlock_start_trigger_id");

    /// <summary>Location trigger that ends unlocking.</summary>
    public string UnlockEndTriggerId { get; } = node.GetString("unlock_end_trigger_id");

    public IRequirement UnlockRequirement { get; } = node.TryGetDescription<IRequirement>("unlock_requirement");

    public IReward UnlockLocationReward { get; } = node.TryGetDescription<IReward>("unlock_location_reward");
}

/// <summary>Lock state: the entity part "unlock". The flag is saved among the fields of its owner.</summary>
/// <param name="owner">The owner's saved fields.</param>
public sealed class UnlockModel(UnlockDescription description, SavedFields owner) : IModel
{
    readonly SavedField<bool> isUnlocked = owner.Bool("unlocked");

    /// <summary>Raised with <see cref="IsUnlocked"/>.</summary>
    public event Action<bool>? OnChanged;

    public UnlockDescription Description { get; private set; } = description;

    public bool IsUnlocked => isUnlocked.Value;

    /// <summary>Unlocks and awards the reward if the requirement passes; otherwise does nothing.</summary>
    public void Unlock(IEntity location, IArguments arguments)
    {
        if (!Description.UnlockRequirement.Check(location, arguments))
            return;
        isUnlocked.Value = true;
        Description.UnlockLocationReward.Award(location, arguments);
        OnChanged?.Invoke(true);
    }

    /// <summary>Raises <see cref="OnChanged"/> even if already locked.</summary>
    public void Lock()
    {
        isUnlocked.Value = false;
        CallChanged();
    }

    /// <summary>Sets the flag without checking the requirement or awarding the reward.</summary>
    public void SetState(bool isUnlocked)
    {
        if (IsUnlocked == isUnlocked)
            return;
        this.isUnlocked.Value = isUnlocked;
        CallChanged();
    }

    public void ChangeDescription(UnlockDescription description)
    {
        Description = description;
        CallChanged();
    }

    public void CallChanged() => OnChanged?.Invoke(IsUnlocked);

    /// <summary>Writes nothing, because the flag is part of the owner's node.</summary>
    public void Serialize(ISerializeWriter writer) { }
}
