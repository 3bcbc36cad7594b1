using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Progression.RewardTracks;

namespace Emberhold.Game.Core;

/// <summary>
/// The fields behind the game's static members. Each thread runs one game and has its own; a new
/// <see cref="GameRoot.Current"/> starts with new ones.
/// </summary>
sealed class GameStatics
{
    public IGameRoot? Root;
    public GameEventBus? EventBus;
    public ResolveStatus? BetaStatus;
    public string BetaVersion = "";
    public bool IsSaveDirty;
    public bool IsUploadScheduled;
    public long LastSaveChange;
    public Action<string, string, int, int, int> ClaimReporter = DailyLoginReward.ReportClaim;

    [field: ThreadStatic]
    public static GameStatics Current
    {
        get => field ??= new();
        set;
    }
}
