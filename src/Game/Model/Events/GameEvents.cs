namespace Emberhold.Game.Model.Events;

/// <summary>The player crafted a recipe, or one of his workbenches did.</summary>
public readonly record struct CraftEvent(string RecipeId) : IGameEvent;

/// <summary>Whatever a reward of the static data wants counted.</summary>
public readonly record struct CustomEvent(string EventId, int Amount) : IGameEvent;

/// <param name="WeaponType">The category of the weapon.</param>
/// <param name="Amount">The health that was really lost.</param>
public readonly record struct DealDamageEvent(string TargetAvatarId, string WeaponType, int Amount, string LocationId)
    : IGameEvent;

/// <param name="ResourceId">The inventory stack that was gathered.</param>
public readonly record struct GatherEvent(string ResourceId, string LocationId, int Amount) : IGameEvent;

/// <param name="Tags">Those of the killed avatar's description, not a copy.</param>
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

/// <param name="ResourceId">The experience that rose.</param>
public readonly record struct LevelChangedEvent(string ResourceId, int NewLevel) : IGameEvent;

public readonly record struct UseItemEvent(string ItemId) : IGameEvent;
