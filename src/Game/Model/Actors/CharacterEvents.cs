using System.Numerics;
using Emberhold.Game.Model.Combat.Weapons;

namespace Emberhold.Game.Model.Actors;

public delegate void CharacterModelHandler(CharacterModel character);

/// <param name="avatarId">The attacker's avatar id; empty if there is no attacker.</param>
public delegate void CharacterModelHitHandler(
    CharacterModel character,
    int damage,
    Vector3 sourcePosition,
    WeaponDescription? weapon,
    int hitState,
    string avatarId
);

/// <param name="sendEvent">True if the view must move to the position; false if it is already there.</param>
/// <param name="strictConfirm">The view must match the position exactly.</param>
public delegate void CharacterPositionHandler(
    Vector3 oldPosition,
    Vector3 newPosition,
    bool sendEvent,
    bool strictConfirm
);

public delegate void CharacterAnimationHandler(string animation, int index, string soundId, int effect);

public delegate void CharacterHashAnimationHandler(int hash, int index, string soundId, int effect);

public delegate void CharacterAnimatorSetIntegerHandler(int parameterHash, int value);

public delegate void CharacterToolHandler(string toolId);

/// <param name="duration">Seconds.</param>
public delegate void CharacterSpeechHandler(string phrase, NotifyHudType type, float duration);

/// <param name="rotation">Euler angles in degrees.</param>
public delegate void CharacterLookAngle(Vector3 rotation);

/// <summary>The tone of a notification or speech bubble.</summary>
public enum NotifyHudType
{
    Bad,
    Good,
    Neutral,

    /// <summary>Good news that is never skipped as a repetition, because each one is another gain.</summary>
    Reward,
}

public enum CharacterGender
{
    Male,
    Female,
}

/// <summary>A character's attitude towards the player.</summary>
public enum Attitude
{
    Aggressive,
    Neutral,
    Friendly,
}

public enum NotifyHudPriority
{
    Low,
    Normal,
    Great,
}
