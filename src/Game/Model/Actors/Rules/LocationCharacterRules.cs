using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Actors.Rules;

// Rules over all characters of a location. They iterate snapshots, because rewards can add or remove characters.

/// <summary>Awards every character that meets the requirement.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class LocationCharactersRequirementReward : Reward
{
    [DslEntityScope(EntityScope.Character)]
    readonly IRequirement requirement;

    [DslEntityScope(EntityScope.Character)]
    readonly IReward reward;

    public LocationCharactersRequirementReward(DataNode node)
        : base(node)
    {
        requirement =
            Type == "location_all_characters"
                ? Requirement.TrueRequirement
                : node.GetDescription<IRequirement>("requirement");
        reward = node.GetDescription<IReward>("reward");
    }

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        foreach (var character in entity.Characters().ToList())
            if (requirement.Check(character, arguments))
                reward.Award(character, arguments);
        return EmptyResult();
    }
}

/// <summary>Removes characters with the avatar ids, including their items, but no body with belongings of the player's.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class LocationClearAvatarsReward(DataNode node) : Reward(node)
{
    [DslEntityScope(EntityScope.Character)]
    readonly IRequirement requirement = node.TryGetDescription<IRequirement>("requirement");

    [DslField(type: "avatars")]
    readonly HashSet<string> avatars = node.GetHashSetList("avatars");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var toRemove = entity
            .Characters()
            .Where(character =>
                avatars.Contains(character.AvatarDescription.Id)
                && !character.HoldsBelongings
                && requirement.Check(character, arguments)
            )
            .ToList();
        toRemove.ForEach(entity.Characters().RemoveItem);
        return EmptyResult();
    }
}

/// <summary>Removes fully looted corpses with the avatar ids.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class RemoveDeathAvatarReward(DataNode node) : Reward(node)
{
    [DslField(type: "avatars")]
    readonly HashSet<string> avatarIds = node.GetHashSetList("avatar_ids");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var toRemove = entity
            .Characters()
            .Where(character =>
                avatarIds.Contains(character.AvatarDescription.Id)
                && character is { IsDead: true, Inventories.IsEmpty: true }
            )
            .ToList();
        toRemove.ForEach(entity.Characters().RemoveItem);
        return EmptyResult();
    }
}

/// <summary>The number of living characters with the avatar id.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class LocationAliveAvatarCountAmount(DataNode node) : Amount(node)
{
    [DslField(type: "avatars")]
    readonly string avatar = node.GetString("avatar");

    public override double Generate(IEntity entity, IArguments arguments) =>
        entity.Characters().Count(character => !character.IsDead && character.AvatarDescription.Id == avatar);
}

/// <summary>Passes if a character with the avatar id is near the player.</summary>
[DslRequiresArgument("location")]
public sealed class RadiusDetectAvatarIdRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "avatars")]
    readonly string avatar = node.GetString("avatar");

    readonly float distance = node.GetFloat("distance");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var player = entity.Character();
        foreach (var character in arguments.GetEntity("location")!.Characters())
            if (character.AvatarDescription.Id == avatar && character.IsWithin(distance, player))
                return true;
        return false;
    }
}

/// <summary>Passes if "source" and "target" are within the radius of each other.</summary>
[DslRequiresArgument("source", "target")]
public sealed class RadiusDetectorRequirement(DataNode node) : Requirement(node)
{
    readonly float radius = node.GetFloat("radius");

    public override bool Check(IEntity entity, IArguments arguments) =>
        ((CharacterModel)arguments.GetEntity("target")!).IsWithin(
            radius,
            (CharacterModel)arguments.GetEntity("source")!
        );
}

/// <summary>Passes if the "source" or "target" character is in a bush.</summary>
public sealed class InBushRequirement(DataNode node) : Requirement(node)
{
    [DslField("type", "arguments")]
    readonly string who = node.GetString("type") == "target_in_bush" ? "target" : "source";

    public override bool Check(IEntity entity, IArguments arguments) =>
        ((CharacterModel)arguments.GetEntity(who)!).InBushes;
}

sealed class LocationCharacterRewardTypes : TypeTable<IReward>
{
    public LocationCharacterRewardTypes()
    {
        Add<LocationCharactersRequirementReward>("location_all_characters", "location_characters_requirement");
        Add<LocationClearAvatarsReward>("location_clear_avatars");
        Add<RemoveDeathAvatarReward>("remove_death_avatar");
    }
}

sealed class LocationCharacterRequirementTypes : TypeTable<IRequirement>
{
    public LocationCharacterRequirementTypes()
    {
        Add<RadiusDetectAvatarIdRequirement>("radius_detect_avatar_id");
        Add<RadiusDetectorRequirement>("radius_detector");
        Add<InBushRequirement>("in_bush", "target_in_bush");
    }
}

sealed class LocationCharacterAmountTypes : TypeTable<IAmount>
{
    public LocationCharacterAmountTypes()
    {
        Add<LocationAliveAvatarCountAmount>("location_alive_avatar_count");
    }
}
