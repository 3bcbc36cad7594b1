using Emberhold.Framework.Data;

namespace Emberhold.Game.Core;

/// <summary>The game as a whole: its start, and its beginning anew. The game manager is it.</summary>
public interface IGameFlow
{
    /// <summary>The start is over.</summary>
    bool LoadCompleted { get; }

    /// <summary>Leaves the scene and begins it again with the same player.</summary>
    void RestartScene();

    /// <summary>Ends when no scene is left.</summary>
    Task UnloadScene();

    /// <summary>Begins anew with the player of another save, as the server sent it.</summary>
    void ReloadProgress(DataNode save);
}
