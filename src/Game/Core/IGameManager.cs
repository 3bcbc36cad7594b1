using Emberhold.Game.Core.Ticking;

namespace Emberhold.Game.Core;

/// <summary>
/// What the game reaches without being handed it. The game manager of the client is the one that runs; tests set one of
/// their own.
/// </summary>
public interface IGameManager
{
    static IGameManager? Instance { get; set; }

    ITsNow TsNow { get; }
}
