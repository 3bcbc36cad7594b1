using Emberhold.Framework.Data;

namespace Emberhold.Game.Persistence;

/// <summary>
/// A section of the save. It writes itself on the main thread, between two frames, within a few milliseconds; what seldom
/// changes is written through <see cref="KeptTexts"/>.
/// </summary>
public interface ISaveManager : ISerializableObject;

/// <summary>The section "player".</summary>
public interface IPlayerSaveManager : ISaveManager
{
    /// <summary>Whose save it is; empty while there is no player, and then nothing is saved.</summary>
    string Uid { get; }
}
