using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Core;

/// <summary>A named part of an entity.</summary>
public interface IModel : ISerializableObject;

/// <summary>A living thing of the game: the player, a location, what stands or walks in one. Rules work on entities.</summary>
public interface IEntity : IIdentified, IModel
{
    EntityContext Context { get; }

    /// <summary>The part under the key, which has to be there.</summary>
    T Get<T>(string key)
        where T : class, IModel;

    /// <summary>The part under the key, if there is one.</summary>
    T? TryGet<T>(string key)
        where T : class, IModel;
}
