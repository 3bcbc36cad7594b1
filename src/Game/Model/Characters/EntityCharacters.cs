using System.Numerics;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Characters;

/// <summary>Short ways for rules to characters, and to what they are at the moment.</summary>
static class EntityCharacters
{
    /// <summary>The entity itself, or the character of a player.</summary>
    public static CharacterModel CharacterOf(this IEntity entity) =>
        entity as CharacterModel ?? entity.Get<CharacterModel>("character");

    public static IStates States(this IEntity entity) => entity.Get<IStates>("states");

    public static Characters Characters(this IEntity location) => location.Get<Characters>("characters");

    /// <summary>The first of a kind that came into the location.</summary>
    public static CharacterModel? FindCharacter(this IEntity location, string avatarId)
    {
        foreach (var character in location.Characters())
            if (character.AvatarDescription.Id == avatarId)
                return character;
        return null;
    }

    public static bool IsWithin(this CharacterModel character, float distance, CharacterModel other) =>
        Vector3.DistanceSquared(character.Position, other.Position) <= distance * distance;
}
