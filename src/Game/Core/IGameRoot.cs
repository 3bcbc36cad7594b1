using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Core;

/// <summary>What the rules of the game reach from anywhere. The game manager is it; tests bring one of their own.</summary>
public interface IGameRoot
{
    References References { get; }

    ITsNow TsNow { get; }

    DayNightState DayState { get; }

    /// <summary>See <see cref="GameBuild.Platform"/>.</summary>
    string Platform { get; }

    /// <summary>Videos can be offered that reward who watches them.</summary>
    bool CanShowAds => false;

    /// <summary>Whom rules tell what players reach; none where nobody listens.</summary>
    AnalyticsManager? AnalyticsManager => null;

    /// <summary>The player of this machine, once he is there.</summary>
    IEntity? Player { get; }

    /// <summary>Where the player is, unless he travels.</summary>
    IEntity? Location { get; }
}

public static class GameRoot
{
    static IGameRoot? current;

    public static IGameRoot Current
    {
        get => current ?? throw new InvalidOperationException("The game has not begun.");
        set => current = value;
    }
}
