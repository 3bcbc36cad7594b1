using System.Diagnostics;
using System.Text;
using Emberhold.Framework.Compression;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Persistence.Migrations;
using Emberhold.Game.Persistence.Slots;
using Emberhold.Game.Telemetry;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Persistence;

/// <summary>Result of loading a player.</summary>
/// <param name="Save">The migrated save.</param>
/// <param name="ServerData">The server's load response, including purchases.</param>
public sealed record LoadedPlayer(DataNode Save, DataNode ServerData, LoadedSaveContext Context);

/// <summary>
/// Selects the save to start with: the newest of the local and server saves, or the new player template if there is none.
/// A save that cannot be migrated or built is passed over for the next best.
/// </summary>
public sealed class PlayerLoader(
    CryptoManager saves,
    AuthenticationManager login,
    References references,
    IAnalyticsManager analytics,
    IConnectionDialogs dialogs
)
{
    readonly Queue<Candidate> candidates = [];
    readonly List<string> notices = [];

    /// <summary>The save that was loaded last; null for a new game.</summary>
    Candidate? current;
    DataNode serverData = EmptyRaw.Default;
    ITsNow clock = null!;
    double localMarker;
    double serverMarker;

    /// <summary>Loads the local saves, logs in, downloads the server save and picks the best.</summary>
    /// <param name="startedClock">Completes with the game clock when the first server time arrives.</param>
    /// <returns>Null if the game cannot start; the player has been notified.</returns>
    public async Task<LoadedPlayer?> Load(Task<ITsNow> startedClock)
    {
        var (slots, diagnostics) = await LoadFromDisk();
        var disk = slots.FirstOrDefault()?.Save;
        serverData = await LoadFromServer(disk?.TryGetNode("player") ?? EmptyRaw.Default);
        clock = await startedClock;
        analytics.SendLoadStepTrack("step_13", "load_first_ts_step", "complete");
        AnalyticsService.TrackClientLog($"IsNewPlayer: {login.IsNewPlayer}");

        var locals = slots.FindAll(slot => BetaMode.IsActive || BelongsToCurrentAccount(slot.Save));
        var local = locals.FirstOrDefault()?.Save;
        var isReadable = TryReadServerSave(serverData, out var server);
        var wasQuarantined = serverData.GetValue("save_damaged") is true;
        if (BetaMode.IsActive)
        {
            AnalyticsService.TrackClientLog(
                $"[BETA] server save ignored, local_ts: {GetTime(local)}, server_ts: {GetTime(server)}"
            );
            (server, isReadable, wasQuarantined) = (null, true, false);
        }
        var isDamaged = diagnostics.SlotCorruptedCount > 0;
        // Starting a new game would overwrite a save that might still be repaired.
        if (local is null && !isReadable)
            return AbortLoad("ui_save_server_damaged");
        if (local is null && server is null && (isDamaged || wasQuarantined))
            return AbortLoad("ui_save_all_damaged");
        if (isDamaged)
            notices.Add("ui_save_damaged");
        if (!isReadable)
        {
            KeepServerSave();
        }
        else if (local is not null && server is null)
        {
            // The server has no copy: give it one even if the player changes nothing.
            CryptoManager.MarkDirtyAndBumpVersion();
            CryptoManager.ScheduleSendSaveToServer();
        }

        (localMarker, serverMarker) = (GetMarker(local), GetMarker(server));
        foreach (var slot in locals.Where(slot => GetTime(slot.Save) > GetTime(server)))
            candidates.Enqueue(new Candidate(slot.Save, slot.Slot));
        if (server is not null)
            candidates.Enqueue(new Candidate(server, null));
        foreach (var slot in locals.Where(slot => GetTime(slot.Save) <= GetTime(server)))
            candidates.Enqueue(new Candidate(slot.Save, slot.Slot));
        var isNewGame = !candidates.TryPeek(out var best);
        var context = isNewGame ? new LoadedSaveContext(0, 0, SaveSource.Server) : GetContext(best!);
        TrackLoadSourceSafe(context, disk, server);
        return isNewGame ? Create(references.NewPlayerNode.Copy(), context) : CreateNext();
    }

    /// <summary>Passes over the loaded save, because the game could not be built from it.</summary>
    /// <returns>The next best save, or null if the game cannot start; the player has been notified.</returns>
    public LoadedPlayer? LoadNext(Exception failure)
    {
        PassOver(failure);
        return current is null ? null : CreateNext();
    }

    /// <summary>Tells the player which saves are damaged. Call it once the game runs from another one.</summary>
    public void ShowNotices()
    {
        notices.ForEach(ShowMessage);
        notices.Clear();
    }

    /// <summary>Loads the server save after an account switch.</summary>
    /// <param name="response">The server's load response.</param>
    /// <returns>Null if the save is corrupt or too new; the player has been notified.</returns>
    public DataNode? Reload(DataNode response, ITsNow tsNow)
    {
        if (TryReadServerSave(response, out var save) && save is not null)
            return Migrate(save, tsNow);
        AnalyticsService.TrackClientError("PlayerLoader::OnGameSceneManagerUnloadScene progress load error");
        ShowMessage("ui_save_server_damaged");
        return null;
    }

    /// <summary>Reloads the current player's last local save.</summary>
    /// <returns>Null if there is none or it is newer than the static data.</returns>
    public async Task<DataNode?> ReloadFromSave(ITsNow tsNow) =>
        (await Task.Run(saves.Catalogue.LoadSavedPlayer)).Saves is [var newest, ..]
            ? Migrate(newest.Save, tsNow)
            : null;

    /// <summary>Migrates the best remaining save. One from a newer game version ends the search.</summary>
    LoadedPlayer? CreateNext()
    {
        while (candidates.TryDequeue(out var next))
            try
            {
                current = next;
                return Create(next.Save, GetContext(next));
            }
            catch (Exception exception)
            {
                PassOver(exception);
            }
        return AbortLoad("ui_save_all_damaged");
    }

    LoadedPlayer? Create(DataNode save, LoadedSaveContext context)
    {
        saves.InitializeSaveMarkers(context);
        return Migrate(save, clock) is { } migrated ? new LoadedPlayer(migrated, serverData, context) : null;
    }

    void PassOver(Exception failure)
    {
        var source =
            current is null ? "new player template"
            : current.Slot is null ? "server's save"
            : $"save {current.Slot}";
        AnalyticsService.TrackExceptionWithLog(failure, $"The game cannot be built from the {source}");
        if (current is { Slot: { } slot })
        {
            saves.Catalogue.MarkDamaged(slot);
            if (!notices.Contains("ui_save_damaged"))
                notices.Add("ui_save_damaged");
        }
        else if (current is not null)
        {
            KeepServerSave();
        }
    }

    void KeepServerSave()
    {
        notices.Add("ui_save_server_damaged_play_on");
        saves.KeepServerSave();
    }

    LoadedSaveContext GetContext(Candidate candidate) =>
        candidate.Slot is null
            ? new LoadedSaveContext(localMarker, serverMarker, SaveSource.Server)
            : new LoadedSaveContext(GetMarker(candidate.Save), serverMarker, SaveSource.Local);

    void TrackLoadSourceSafe(LoadedSaveContext context, DataNode? disk, DataNode? server)
    {
        try
        {
            analytics.TrackInitLoadSource(
                context,
                login.IsNewPlayer,
                GetTime(disk),
                GetTime(server),
                GetLevel(disk),
                GetLevel(server)
            );
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackClientLog($"PlayerLoader::TrackLoadSourceSafe failed: {exception.Message}");
        }
    }

    static double GetTime(DataNode? save) => save?.TryGetNode("player").GetDouble("last_save_ts") ?? 0;

    int GetLevel(DataNode? save) =>
        save is not null
        && references.ResourceDescriptions.GetValueOrDefault("experience") is ExperienceResourceDescription description
            ? new ExperienceResource(
                description.Id,
                description,
                save.TryGetNode("player").TryGetNode("resources").TryGetNode(description.Id)
            ).Level
            : 0;

    static double GetMarker(DataNode? save) => save is null ? 0 : SaveText.GetMarker(save);

    async Task<(List<SavedSlot> Saves, LoadDiagnostics Slots)> LoadFromDisk()
    {
        var (startTimestamp, catalogue, world) = (Stopwatch.GetTimestamp(), saves.Catalogue, World.Current);
        analytics.TrackInitLoadStart(
            catalogue.IsInitializedFromScratch,
            catalogue.FromScratchReason,
            catalogue.ExistingFilesCount,
            catalogue.CatalogueExisted,
            InstallTime.GetAgeHours(world.Preferences, world.Time.Provider.GetUtcNow())
        );
        var (found, slots) = await Task.Run(catalogue.LoadSavedPlayer);
        var result =
            found.Count > 0 ? "success"
            : slots.SlotCorruptedCount > 0 ? "error"
            : "newplayer";
        analytics.TrackInitLoadFinish(result, Stopwatch.GetElapsedTime(startTimestamp).TotalMilliseconds, slots);
        if (result == "error")
            ReportLoadError(catalogue, slots);
        else if (found.Count == 0)
            AnalyticsService.SetLogKey("new_player_data", "true");
        return (found, slots);
    }

    static void ReportLoadError(SaveDataCatalogue catalogue, LoadDiagnostics slots)
    {
        const string Message = "PlayerLoader::Load load player error";
        AnalyticsService.SetLogKey("init.queue_count", $"{catalogue.QueueCount}");
        AnalyticsService.SetLogKey("init.slot_real", $"{slots.SlotRealCount}");
        AnalyticsService.SetLogKey("init.slot_empty", $"{slots.SlotEmptyCount}");
        AnalyticsService.SetLogKey("init.slot_corrupted", $"{slots.SlotCorruptedCount}");
        AnalyticsService.SetLogKey("init.catalogue_existed", catalogue.CatalogueExisted ? "true" : "false");
        AnalyticsService.SetLogKey("init.from_scratch", catalogue.IsInitializedFromScratch ? "true" : "false");
        AnalyticsService.SetLogKey("init.dir_size_bytes", $"{catalogue.GetDirSizeBytes()}");
        // Reports stay on this machine, so no analytics service ever issues an id.
        AnalyticsService.SetLogKey("init.cloud_pseudo_id_set", "false");
        AnalyticsService.TrackExceptionWithLog(new InvalidDataException(Message), Message);
    }

    async Task<DataNode> LoadFromServer(DataNode player)
    {
        var loaded = new TaskCompletionSource<DataNode>(TaskCreationOptions.RunContinuationsAsynchronously);
        void Complete(DataNode response) => loaded.TrySetResult(response);
        SessionCredential.TryRead(player.GetString("socket_auth"), out var credential);
        analytics.SendLoadStepTrack("step_07", "load_auth_data_step", "complete");
        login.LoadSocketAuthFromDisk();
        login.OnGetData += Complete;
        login.ConnectAndAuthenticateToBtl(
            player.GetString("uid"),
            player.GetString("auth"),
            player.GetString("socket_uid"),
            credential,
            loadSave: true
        );
        var response = await loaded.Task;
        login.OnGetData -= Complete;
        analytics.SendLoadStepTrack("step_14", "load_get_data_step", "complete");
        return response;
    }

    /// <summary>The local save may belong to another account.</summary>
    bool BelongsToCurrentAccount(DataNode save) =>
        !login.IsNewPlayer && save.TryGetNode("player").GetString("socket_uid") == login.UidSocket;

    /// <summary>Returns false if the server has a save that cannot be read.</summary>
    static bool TryReadServerSave(DataNode response, out DataNode? save)
    {
        save = null;
        try
        {
            var text = response.GetString("data");
            if (text == "")
            {
                AnalyticsService.TrackClientLog("string.IsNullOrEmpty(rawServerData)");
                return true;
            }
            var json = SavePacker.Unpack(Encoding.UTF8.GetBytes(text), SavePacker.MaxForeignSize);
            var read = SaveText.Read(json, JsonReader.MaxServerValues);
            // Throws if the header has wrong types.
            SaveText.GetMarker(read);
            save = read;
            return true;
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(exception, "The server's copy of the save cannot be read");
            return false;
        }
    }

    DataNode? Migrate(DataNode save, ITsNow tsNow)
    {
        var isUpToDate = new PlayerMigrationManager(references, tsNow).Migrate(save);
        analytics.SendLoadStepTrack(
            "step_15",
            isUpToDate ? "migrate_data_step" : "migrate_data_step_fail",
            isUpToDate ? "complete" : "fail"
        );
        if (isUpToDate)
            return save;
        dialogs.ShowUpdateGame();
        return null;
    }

    LoadedPlayer? AbortLoad(string term)
    {
        ShowMessage(term);
        return null;
    }

    void ShowMessage(string term)
    {
        var texts = World.Current.Texts;
        dialogs.ShowMessage(texts.Translate("ui_save_damaged_caption"), texts.Translate(term, saves.SaveFolder));
    }

    /// <param name="Slot">Name of the local slot; null for the server's save.</param>
    sealed record Candidate(DataNode Save, string? Slot);
}
