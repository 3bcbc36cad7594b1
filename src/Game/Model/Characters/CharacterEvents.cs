using System.Numerics;
using Emberhold.Game.Model.Weapons;

namespace Emberhold.Game.Model.Characters;

public delegate void CharacterModelHandler(CharacterModel character);

/// <param name="avatarId">That of the attacker; empty when there is none.</param>
public delegate void CharacterModelHitHandler(
    CharacterModel character,
    int damage,
    Vector3 sourcePosition,
    WeaponDescription? weapon,
    int hitState,
    string avatarId
);

/// <param name="sendEvent">The body has to follow; otherwise it is there already.</param>
/// <param name="strictConfirm">It must stand exactly there.</param>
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

/// <param name="rotation">In degrees about the three axes.</param>
public delegate void CharacterLookAngle(Vector3 rotation);

/// <summary>How something that is said sounds.</summary>
public enum NotifyHudType
{
    Bad,
    Good,
    Neutral,
}

public enum CharacterGender
{
    Male,
    Female,
}

/// <summary>How a character feels about the player.</summary>
public enum Attitude
{
    Aggressive,
    Neutral,
    Friendly,
}
