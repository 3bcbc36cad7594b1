using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Core;

/// <summary>Global services for game rules. Implemented by the game manager and by test fixtures.</summary>
public interface IGameRoot
{
    References References { get; }

    ITsNow TsNow { get; }

    DayNightState DayState { get; }

    /// <summary>Time of day in hours, 0 to 24.</summary>
    float HourOfDay => Model.Player.FirstHour;

    /// <summary>See <see cref="GameBuild.Platform"/>.</summary>
    string Platform { get; }

    /// <summary>Whether rewarded video ads are available.</summary>
    bool CanShowAds => false;

    /// <summary>Checks whether an ad can be offered for an "actions" record.</summary>
    bool CheckAd(string actionId) => false;

    /// <summary>Checks whether a store product has been delivered at least once.</summary>
    bool HasUsedTransaction(string id) => false;

    /// <summary>Receives gameplay analytics; null when analytics are off.</summary>
    AnalyticsManager? AnalyticsManager => null;

    /// <summary>The local player; null until loaded.</summary>
    IEntity? Player { get; }

    /// <summary>The current location; null while travelling.</summary>
    IEntity? Location { get; }

    /// <summary>The store of generated locations; null until loaded.</summary>
    GlobalMapModel? GlobalMap => null;
}

public static class GameRoot
{
    /// <summary>The calling thread's game.</summary>
    public static IGameRoot Current
    {
        get => GameStatics.Current.Root ?? throw new InvalidOperationException("GameRoot.Current has not been set.");
        set => GameStatics.Current = new GameStatics { Root = value };
    }
}
