using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence;

/// <summary>
/// A section of the save. It is serialized on the main thread between frames and must take only a few milliseconds; use
/// <see cref="SerializationCache"/> for rarely changing entries.
/// </summary>
public interface ISaveManager : ISerializableObject;

/// <summary>The "player" section.</summary>
public interface IPlayerSaveManager : ISaveManager
{
    /// <summary>Account id. Nothing is saved while it is empty.</summary>
    string Uid { get; }
}
