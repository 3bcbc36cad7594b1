using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Players.Resources;

/// <summary>Extension methods for accessing an entity's resources and stats. They throw for unknown ids.</summary>
public static class EntityResources
{
    public static IResource Resource(this IEntity entity, string id) => entity.Resource<IResource>(id);

    public static T Resource<T>(this IEntity entity, string id)
        where T : IResource => entity.Get<IResourceCollection>("resources").Get<T>(id);

    /// <summary>Returns a character stat.</summary>
    public static IResource Stat(this IEntity entity, string id) => entity.Stat<IResource>(id);

    public static T Stat<T>(this IEntity entity, string id)
        where T : IResource => entity.Get<IResourceCollection>("stats").Get<T>(id);

    public static void Add(this IResource resource, double amount) => resource.SetAmount(resource.GetAmount() + amount);

    /// <summary>Creates the arguments for the creation reward of a new character or container.</summary>
    public static Arguments CreationArguments(this IEntity player, IEntity? location) =>
        new()
        {
            ["location"] = location,
            ["player"] = player,
            ["player_level"] = player.Resource<ExperienceResource>("experience").CurrentLevelIndex + 1.0,
            ["player_first_loot"] = player.Resource("player_first_loot").GetAmount(),
        };
}
