using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Entities;

namespace Emberhold.Game.Core;

/// <summary>A named part of an entity.</summary>
public interface IModel : ISerializableObject;

/// <summary>
/// A stateful game object that rules operate on: the player, a location, a character or a location object.
/// </summary>
public interface IEntity : IIdentified, IModel
{
    EntityContext Context { get; }

    /// <summary>Returns the named part. Throws if it is missing.</summary>
    T Get<T>(string key)
        where T : class, IModel;

    /// <summary>Returns the named part, or null.</summary>
    T? TryGet<T>(string key)
        where T : class, IModel;
}
