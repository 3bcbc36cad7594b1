using Emberhold.Framework.Core;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Managers;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Requests;
using Emberhold.Game.Persistence.Slots;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Persistence;

/// <summary>
/// The save manager: autosaves a few seconds after a change and uploads to the server on request. Models only mark it
/// dirty.
/// </summary>
public sealed partial class CryptoManager(
    string folder,
    IServerRequestSender requests,
    GameBuild build,
    IConnectionDialogs dialogs,
    TimeProvider time
) : ManagerBase
{
    static readonly TimeSpan FinalSaveTimeout = TimeSpan.FromSeconds(5);

    readonly SteadyNow now = new(time);

    SaveDataCatalogue? catalogue;
    IPlayerSaveManager? player;
    (string Name, ISaveManager Section)[] saveManagers = [];
    bool autoSaveEnabled = true;
    bool sendToServerEnabled = true;

    /// <summary>True if an autosave is due.</summary>
    public static ref bool Dirty => ref GameStatics.Current.IsSaveDirty;

    /// <summary>Change counter, including changes that do not trigger an autosave.</summary>
    public static long LastChangeTs => GameStatics.Current.LastSaveChange;

    static ref bool IsUploadScheduled => ref GameStatics.Current.IsUploadScheduled;

    /// <summary>True if all saves are blocked.</summary>
    public bool IsHardPrevented { get; private set; }

    /// <summary>Seconds between autosaves. Set from the start configuration.</summary>
    public float WaitSaveTime { get; set; } = 2.7f;

    /// <summary>Save folder; a subfolder in beta mode.</summary>
    public string SaveFolder => BetaMode.IsActive ? BetaSaveMigration.FolderIn(folder) : folder;

    /// <summary>The local save slots.</summary>
    public SaveDataCatalogue Catalogue => catalogue ??= new SaveDataCatalogue(SaveFolder);

    /// <summary>Marks the save dirty. Models call it after every change to saved state.</summary>
    public static void MarkDirtyAndBumpVersion()
    {
        Dirty = true;
        BumpVersion();
    }

    /// <summary>Records a change that goes into the next save without triggering one.</summary>
    public static void BumpVersion() => GameStatics.Current.LastSaveChange++;

    /// <summary>Schedules an upload of the staged save.</summary>
    public static void ScheduleSendSaveToServer() => IsUploadScheduled = !BetaMode.IsActive;

    /// <summary>Called before each player is loaded.</summary>
    public override void Init(IGameRoot game) => ResetPlayerScopedSaveState();

    /// <summary>Stops saving the current player.</summary>
    public override void Dispose() => player = null;

    /// <summary>
    /// Enables saving, now that the game runs from a good save. The sections are written in this order.
    /// </summary>
    public void SetSaveManagers(IPlayerSaveManager players, ISaveManager locations, ISaveManager transactions)
    {
        player = players;
        saveManagers = [("player", players), ("locations", locations), ("transactions", transactions)];
        Catalogue.SetAsideDamaged();
    }

    public override void OnUpdate()
    {
        if (IsHardPrevented || !autoSaveEnabled || player is null || IsSaveSerializing)
            return;
        if (Dirty && now.Get > nextSave)
            StartSaveAsync(forceAwait: false).Forget();
        if (IsUploadScheduled && sendToServerEnabled && CanSendNow)
            TrySendSaveToServer(forceAwait: false).Forget();
    }

    /// <summary>Saves within five seconds, even if no change is known. Called on minimize and awaited on exit.</summary>
    /// <returns>False if there is a player and the save failed.</returns>
    public async Task<bool> SaveBeforeClosing()
    {
        if (player is null)
            return true;
        try
        {
            return (await Save(forceAwait: true, isLast: true).WaitAsync(FinalSaveTimeout, time)).Success;
        }
        catch (TimeoutException)
        {
            AnalyticsService.TrackClientError("The final save timed out");
            return false;
        }
    }

    /// <summary>
    /// Deletes the local saves once a running save has finished. Also deletes the login, except in beta mode, which
    /// shares it with the normal saves.
    /// </summary>
    public async Task DeleteAll()
    {
        await saveSemaphore.WaitAsync();
        try
        {
            Catalogue.Clear();
            if (!BetaMode.IsActive)
                AuthDataFileStorage.In(folder).Clear();
        }
        finally
        {
            saveSemaphore.Release();
        }
    }

    /// <summary>Blocks all saves, to protect the last good one from a broken game state.</summary>
    public void SetHardPreventSave(bool isPrevented)
    {
        IsHardPrevented = isPrevented;
        if (isPrevented)
            job.TryCancel();
        SetFlagLogKey("save.hardPrevent", isPrevented);
    }

    public void SetAutoSaveEnabled(bool isEnabled)
    {
        autoSaveEnabled = isEnabled;
        SetFlagLogKey("save.autoEnabled", isEnabled);
    }

    public void SetServerSendEnabled(bool isEnabled)
    {
        sendToServerEnabled = isEnabled;
        SetFlagLogKey("save.sendEnabled", isEnabled);
    }

    static void SetFlagLogKey(string key, bool isOn) => AnalyticsService.SetLogKey(key, isOn ? "enabled" : "disabled");

    void ResetPlayerScopedSaveState()
    {
        job.TryCancel();
        staged = null;
        IsUploadScheduled = false;
        keepServerSave = false;
        LastConfirmedSaveMarker = 0;
        UnconfirmedSaves = 0;
    }
}
