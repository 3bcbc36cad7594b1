using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Start;
using Emberhold.Game.Persistence;

namespace Emberhold.Client.App;

/// <summary>
/// State produced by the boot steps. Each property is valid only after the step that sets it. Survives restarts.
/// </summary>
public sealed class GameManagerContext
{
    public ConnectionParams ConnectionParams { get; set; } = new();

    /// <summary>True on the first launch on this device.</summary>
    public bool IsFirstLaunch { get; set; }

    /// <summary>True once the boot has completed in this process, so later loads are restarts.</summary>
    public bool WasPlayed { get; set; }

    /// <summary>The start configuration.</summary>
    public ConnectionInfo ConnectionInfo { get; set; } = null!;

    public bool EngineServicesInitOk { get; set; }

    /// <summary>Delay in seconds before connecting to the server.</summary>
    public float HostConnectionDelay { get; set; }

    /// <summary>The static data.</summary>
    public References? References { get; set; }

    public TsNow? TsNow { get; set; }

    /// <summary>Timers of the game clock, such as the expiry of inbox items.</summary>
    public Timers? Timers { get; set; }

    /// <summary>Timers of the play clock.</summary>
    public Timers? PlayTimers { get; set; }

    /// <summary>The loaded save; cleared once the game has been built from it.</summary>
    public LoadedPlayer? LoadedPlayer { get; set; }

    /// <summary>Loads the next best save if the game cannot be built from this one. Null after a restart.</summary>
    public PlayerLoader? PlayerLoader { get; set; }

    /// <summary>Markers of the saves found at boot. Purchase recovery needs them after the player has been built.</summary>
    public LoadedSaveContext LoadedSaveContext { get; set; }

    /// <summary>Number of purchases that were still unused at boot.</summary>
    public int UseUnusedTxPendingCount { get; set; }

    public EntityContext EntityContext { get; set; } = null!;
}
