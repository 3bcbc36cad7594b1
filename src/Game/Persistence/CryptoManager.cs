using Emberhold.Framework.Core;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Persistence.Slots;
using Emberhold.Platform.Frames;

namespace Emberhold.Game.Persistence;

/// <summary>
/// Keeps the player's progress: writes a save some seconds after a change, and brings it to the server when that is asked
/// for. Models only tell that they changed.
/// </summary>
public sealed partial class CryptoManager(
    string folder,
    IServerRequestSender requests,
    GameBuild build,
    IConnectionDialogs dialogs,
    TimeProvider time
) : ManagerBase
{
    static readonly TimeSpan LongestLastSave = TimeSpan.FromSeconds(3);

    static long lastChange;
    static bool sendToServer;

    readonly SteadyNow now = new(time);

    SaveDataCatalogue? catalogue;
    IPlayerSaveManager? player;
    (string Name, ISaveManager Section)[] saveManagers = [];
    volatile bool hardPreventSave;
    bool autoSaveEnabled = true;
    bool sendToServerEnabled = true;

    /// <summary>There is something to save.</summary>
    public static bool Dirty { get; set; }

    /// <summary>Counts the changes, those too that are not worth a save of their own.</summary>
    public static long LastChangeTs => Interlocked.Read(ref lastChange);

    /// <summary>Seconds from one save to the next. The start configuration sets it.</summary>
    public float WaitSaveTime { get; set; } = 2.7f;

    /// <summary>Where the saves lie: testers have a folder of their own.</summary>
    public string SaveFolder => BetaMode.IsActive ? BetaSaveMigration.FolderIn(folder) : folder;

    /// <summary>The saves of this device.</summary>
    public SaveDataCatalogue Catalogue => catalogue ??= new SaveDataCatalogue(SaveFolder);

    /// <summary>Every model calls this after every change of what it saves.</summary>
    public static void MarkDirtyAndBumpVersion()
    {
        Dirty = true;
        BumpVersion();
    }

    /// <summary>For changes that go into the next save, and are not worth one of their own.</summary>
    public static void BumpVersion() => Interlocked.Increment(ref lastChange);

    /// <summary>The next save goes to the server.</summary>
    public static void ScheduleSendSaveToServer() => sendToServer = !BetaMode.IsActive;

    /// <summary>Before a player is loaded, the first one or another one.</summary>
    public override void Init(IGameRoot game) => ResetPlayerScopedSaveState();

    /// <summary>The player is about to go: nothing of him is saved any more.</summary>
    public override void Dispose() => player = null;

    /// <summary>From now on the game is saved. The sections are written in this order.</summary>
    public void SetSaveManagers(IPlayerSaveManager players, ISaveManager locations, ISaveManager transactions)
    {
        player = players;
        saveManagers = [("player", players), ("locations", locations), ("transactions", transactions)];
    }

    public override void OnUpdate()
    {
        if (hardPreventSave || !autoSaveEnabled || player is null || IsSaveSerializing)
            return;
        if (Dirty && now.Get > nextSave)
            StartSaveAsync(forceAwait: false).Forget();
        if (sendToServer && sendToServerEnabled && CanSendNow)
            TrySendSaveToServer(forceAwait: false).Forget();
    }

    /// <summary>
    /// Saves what has not been saved, if there is anything. The game calls it when it is minimised, and waits for it before
    /// it closes; it ends within three seconds.
    /// </summary>
    /// <returns>False when something remains that could not be saved, which the player has been told.</returns>
    public async Task<bool> SaveBeforeClosing()
    {
        try
        {
            await Save(forceAwait: true, isLast: true).WaitAsync(LongestLastSave, time);
        }
        catch (TimeoutException)
        {
            AnalyticsService.TrackClientError("The last save took too long");
        }
        return player is null || savedChange == LastChangeTs;
    }

    /// <summary>Something is wrong with the game's state: what was saved before must stay.</summary>
    public void SetHardPreventSave(bool isPrevented)
    {
        hardPreventSave = isPrevented;
        TellSwitch("save.hardPrevent", isPrevented);
    }

    public void SetAutoSaveEnabled(bool isEnabled)
    {
        autoSaveEnabled = isEnabled;
        TellSwitch("save.autoEnabled", isEnabled);
    }

    public void SetServerSendEnabled(bool isEnabled)
    {
        sendToServerEnabled = isEnabled;
        TellSwitch("save.sendEnabled", isEnabled);
    }

    static void TellSwitch(string key, bool isOn) => AnalyticsService.SetLogKey(key, isOn ? "enabled" : "disabled");

    void ResetPlayerScopedSaveState()
    {
        staged = null;
        sendToServer = false;
        keepServerSave = false;
        LastConfirmedSaveMarker = 0;
        UnconfirmedSaves = 0;
    }
}
