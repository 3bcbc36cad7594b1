using System.Numerics;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actors;

/// <summary>Character and state accessors for rules.</summary>
static class EntityCharacters
{
    /// <summary>Returns the entity itself if it is a character, otherwise the player's character.</summary>
    public static CharacterModel CharacterOf(this IEntity entity) => entity as CharacterModel ?? entity.Character();

    public static IStates States(this IEntity entity) => entity.Get<IStates>("states");

    /// <summary>Builds the effect of an "effects" record and applies it.</summary>
    public static AddResult AddEffect(this IEntity entity, string effectId, DamageAttribution attribution)
    {
        var description = entity.Context.References.Effects[effectId];
        return entity
            .Effects()
            .Add(FactoryManager.Factory.Build<IEffect>(description.Type, entity, description), attribution);
    }

    public static Characters Characters(this IEntity location) => location.Get<Characters>("characters");

    /// <summary>Returns the location's first character with the avatar id, or null.</summary>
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
