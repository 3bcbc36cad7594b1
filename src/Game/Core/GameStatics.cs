using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Progression.RewardTracks;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Core;

/// <summary>
/// The state behind the game's static members. Each thread runs one game and has its own; a new
/// <see cref="GameRoot.Current"/> starts with a new one.
/// </summary>
sealed class GameStatics
{
    [ThreadStatic]
    static GameStatics? current;

    public static GameStatics Current
    {
        get => current ??= new GameStatics();
        set => current = value;
    }

    public IGameRoot? Root { get; init; }

    public GameEventBus? EventBus { get; set; }

    public ResolveStatus? BetaStatus { get; set; }

    public string BetaVersion { get; set; } = "";

    /// <summary>See <see cref="DailyLoginReward.ClaimReporter"/>.</summary>
    public Action<string, string, int, int, int> ClaimReporter { get; set; } = DailyLoginReward.ReportClaim;

    /// <summary>See <see cref="CryptoManager.Dirty"/>.</summary>
    public bool IsSaveDirty { get; set; }

    /// <summary>See <see cref="CryptoManager.LastChangeTs"/>.</summary>
    public long LastChange { get; set; }

    /// <summary>See <see cref="CryptoManager.ScheduleSendSaveToServer"/>.</summary>
    public bool IsUploadScheduled { get; set; }
}
