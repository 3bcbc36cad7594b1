using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Actors.Rules;

/// <summary>Passes if the character has the avatar id.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class AvatarCharacterRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "avatars")]
    readonly string avatar = node.GetString("avatar");

    public override bool Check(IEntity entity, IArguments arguments) =>
        ((CharacterModel)entity).AvatarDescription.Id == avatar;
}

/// <summary>Passes if the location has a character that meets the requirement. Without an avatar id, any one counts.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class CharacterAvatarContainRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "avatars")]
    readonly string avatar = node.GetString("avatar");

    [DslEntityScope(EntityScope.Character)]
    readonly IRequirement requirement = node.TryGetDescription<IRequirement>("requirement");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        foreach (var character in entity.Characters())
            if ((avatar == "" || character.AvatarDescription.Id == avatar) && requirement.Check(character))
                return true;
        return false;
    }
}

/// <summary>Passes if the location's first character with the avatar id is in the state.</summary>
[DslRequiresArgument("location")]
public sealed class CharacterStateRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "avatars")]
    readonly string avatarId = node.GetString("avatar_id");

    [DslField(type: "states"), DslEntityScope(EntityScope.Character)]
    readonly string state = node.GetString("state");

    public override bool Check(IEntity entity, IArguments arguments) =>
        arguments.GetEntity("location")!.FindCharacter(avatarId) is { } character
        && character.States.TryGetValue(state, out var found)
        && found.Activated;
}

/// <summary>Passes if the character's last attacker has the avatar id.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class LastHitAvatarRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "avatars")]
    readonly string avatar = node.GetString("avatar");

    public override bool Check(IEntity entity, IArguments arguments) =>
        ((CharacterModel)entity).LastHitCharacter?.AvatarDescription.Id == avatar;
}

sealed class CharacterRequirementTypes : TypeTable<IRequirement>
{
    public CharacterRequirementTypes()
    {
        Add<AvatarCharacterRequirement>("character_avatar");
        Add<CharacterAvatarContainRequirement>("character_avatar_contain", "choosen_avatar_contain");
        Add<CharacterStateRequirement>("character_state");
        Add<LastHitAvatarRequirement>("last_hit_avatar");
    }
}
