namespace Emberhold.Game.Model.Entities.Events;

/// <summary>A recipe was crafted by the player or a workbench.</summary>
public readonly record struct CraftEvent(string RecipeId) : IGameEvent;

/// <summary>A data-defined event published by a reward.</summary>
public readonly record struct CustomEvent(string EventId, int Amount) : IGameEvent;

/// <param name="WeaponType">The weapon's category.</param>
/// <param name="Amount">The health actually lost.</param>
public readonly record struct DealDamageEvent(string TargetAvatarId, string WeaponType, int Amount, string LocationId)
    : IGameEvent;

/// <param name="ResourceId">The inventory stack that was gathered.</param>
public readonly record struct GatherEvent(string ResourceId, string LocationId, int Amount) : IGameEvent;

/// <param name="Tags">The killed avatar's tags; shared, not copied.</param>
public readonly record struct KillEvent(
    string AvatarId,
    IReadOnlySet<string> Tags,
    string LocationId,
    string LocationType,
    KillerType KillerType,
    string KillerAvatarId,
    string WeaponId
) : IGameEvent;

public enum KillerType
{
    Player,
    Pet,
    Mob,
}

/// <param name="ResourceId">The experience resource that levelled up.</param>
public readonly record struct LevelChangedEvent(string ResourceId, int NewLevel) : IGameEvent;

public readonly record struct UseItemEvent(string ItemId) : IGameEvent;
