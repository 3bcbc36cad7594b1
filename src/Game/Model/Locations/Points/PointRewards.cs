/*
 * Rewards that store a named point in a location or move the player's character. Both teleport
 * rewards choose a character and hand it to the shared Teleport extension, which evaluates the
 * point in the location from the arguments and sets the position. PointRewardTypes maps the type
 * names in the data to these classes.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations.Points;

/// <summary>Stores a named point in the location.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class LocationPointOfInterestReward(DataNode node) : Reward(node)
{
    [DslField(Required = true)]
    readonly string name = node.GetString("name");

    readonly Vector3 position = node.GetFloatList("position").GetVector3();

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        ((LocationModel)entity).AddPointOfInterest(name, position);
        return EmptyResult();
    }
}

/// <summary>Teleports the player's character to a point in the "location" argument.</summary>
[DslEntityScope(EntityScope.Player)]
[DslRequiresArgument("location")]
public sealed class PlayerSetPositionReward(DataNode node) : Reward(node)
{
    public IPointOfInterest Point { get; } = node.GetDescription<IPointOfInterest>("point");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.Character().Teleport(Point, entity, arguments);
        return EmptyResult();
    }
}

/// <summary>Teleports the player's character or its corpse.</summary>
[DslEntityScope(EntityScope.Player)]
[DslRequiresArgument("location")]
public sealed class TeleportPlayerReward(DataNode node) : Reward(node)
{
    /// <summary>
    /// Data that leaves this out gets the corpse variant, because the default is true.
    /// </summary>
    readonly bool isDead = node.GetBool("is_dead", true);
    readonly IPointOfInterest point = node.GetDescription<IPointOfInterest>("point");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        // The corpse is looked up in the location under "player", not through the player entity.
        // If none is found, nobody is moved and the award still returns its empty result.
        var character = isDead ? arguments.GetEntity("location")!.FindCharacter("player") : entity.Character();
        character?.Teleport(point, entity, arguments);
        return EmptyRewardResult.Instance;
    }
}

static class TeleportExtensions
{
    public static void Teleport(
        this CharacterModel character,
        IPointOfInterest point,
        IEntity player,
        IArguments arguments
    )
    {
        var location = (LocationModel)arguments.GetEntity("location")!;
        // The moved character becomes the owner in the query, while the player entity supplies
        // PlayerPosition. The point is given Arguments.None, so nested points and requirements do
        // not see the arguments of the reward.
        character.SetPosition(point.Generate(new(player, location, character, Arguments.None)), true, true);
    }
}

sealed class PointRewardTypes : TypeTable<IReward>
{
    public PointRewardTypes()
    {
        Add<LocationPointOfInterestReward>("location_point_of_interest");
        Add<PlayerSetPositionReward>("player_set_position");
        Add<TeleportPlayerReward>("teleport_player");
    }
}
