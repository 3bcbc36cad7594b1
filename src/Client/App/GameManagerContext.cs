using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Start;
using Emberhold.Game.Persistence;

namespace Emberhold.Client.App;

/// <summary>
/// What the steps of the start find out one after the other. Each part is there from the step on that fills it; to read it
/// before is a fault. It outlives every new beginning of the game.
/// </summary>
public sealed class GameManagerContext
{
    public ConnectionParams ConnectionParams { get; } = new();

    /// <summary>No game was ever begun on this device.</summary>
    public bool IsFirstLaunch { get; set; }

    /// <summary>The game was begun in this run already: what follows is another beginning.</summary>
    public bool WasPlayed { get; set; }

    /// <summary>The start configuration.</summary>
    public ConnectionInfo ConnectionInfo { get; set; } = null!;

    /// <summary>Seconds to wait before the session with the server begins.</summary>
    public float HostConnectionDelay { get; set; }

    /// <summary>The static data.</summary>
    public References? References { get; set; }

    public TsNow? TsNow { get; set; }

    public Timers? Timers { get; set; }

    /// <summary>The save, until the game has been built from it.</summary>
    public LoadedPlayer? LoadedPlayer { get; set; }

    public EntityContext EntityContext { get; set; } = null!;
}
