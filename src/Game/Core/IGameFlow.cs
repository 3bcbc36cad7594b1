using Emberhold.Framework.Data;

namespace Emberhold.Game.Core;

/// <summary>Top-level game flow: loading and restarting. Implemented by the game manager.</summary>
public interface IGameFlow
{
    /// <summary>True once startup has finished.</summary>
    bool LoadCompleted { get; }

    /// <summary>Reloads the current scene with the same player.</summary>
    void RestartScene();

    /// <summary>Completes when the scene has been unloaded.</summary>
    Task UnloadScene();

    /// <summary>Restarts the game from a save received from the server.</summary>
    void ReloadProgress(DataNode save);
}
