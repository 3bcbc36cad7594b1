using System.Diagnostics;
using System.Text;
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
/// Selects the save to start with: the newer of the local and server saves, or the new player template.
/// </summary>
public sealed class PlayerLoader(
    CryptoManager saves,
    AuthenticationManager login,
    References references,
    IAnalyticsManager analytics,
    IConnectionDialogs dialogs
)
{
    // Decompression limit, fifty times the largest real save.
    const int MaxServerSaveBytes = 6 << 20;

    /// <summary>Loads the local save, logs in, downloads the server save and picks one.</summary>
    /// <param name="clock">Completes with the game clock when the first server time arrives.</param>
    /// <returns>Null if the game cannot start; the player has been notified.</returns>
    public async Task<LoadedPlayer?> Load(Task<ITsNow> clock)
    {
        var (disk, slots) = await LoadFromDisk();
        var response = await LoadFromServer(disk?.TryGetNode("player") ?? EmptyRaw.Default);
        var tsNow = await clock;
        analytics.SendLoadStepTrack("step_13", "load_first_ts_step", "complete");
        AnalyticsService.TrackClientLog($"IsNewPlayer: {login.IsNewPlayer}");

        var local = BetaMode.IsActive || BelongsToCurrentAccount(disk) ? disk : null;
        var isReadable = TryReadServerSave(response, out var server);
        var wasQuarantined = response.GetBool("save_damaged");
        if (BetaMode.IsActive)
        {
            AnalyticsService.TrackClientLog(
                $"[BETA] server save ignored, local_ts: {GetTime(local)}, server_ts: {GetTime(server)}"
            );
            (server, isReadable, wasQuarantined) = (null, true, false);
        }
        var isDamaged = slots.SlotCorruptedCount > 0;
        // Starting a new game would overwrite a save that might still be repaired.
        if (local is null && !isReadable)
            return AbortLoad("ui_save_server_damaged");
        if (local is null && server is null && (isDamaged || wasQuarantined))
            return AbortLoad("ui_save_all_damaged");
        if (isDamaged)
            ShowMessage("ui_save_damaged");
        if (!isReadable)
        {
            ShowMessage("ui_save_server_damaged_play_on");
            saves.KeepServerSave();
        }
        else if (local is not null && server is null)
        {
            // The server has no copy: give it one even if the player changes nothing.
            CryptoManager.MarkDirtyAndBumpVersion();
            CryptoManager.ScheduleSendSaveToServer();
        }

        var isLocal = local is not null && (server is null || GetTime(local) > GetTime(server));
        var context = new LoadedSaveContext(
            GetMarker(local),
            GetMarker(server),
            isLocal ? SaveSource.Local : SaveSource.Server
        );
        TrackLoadSourceSafe(context, disk, server);
        saves.InitializeSaveMarkers(context);
        return Migrate((isLocal ? local : server) ?? references.NewPlayerNode.Copy(), tsNow) is { } save
            ? new LoadedPlayer(save, response, context)
            : null;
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
        (await Task.Run(saves.Catalogue.LoadSavedPlayer)).Save is { } save ? Migrate(save, tsNow) : null;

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
            ).CurrentLevelIndex + 1
            : 0;

    static double GetMarker(DataNode? save) => save is null ? 0 : SaveText.GetMarker(save);

    async Task<(DataNode? Save, LoadDiagnostics Slots)> LoadFromDisk()
    {
        var (startTimestamp, catalogue, world) = (Stopwatch.GetTimestamp(), saves.Catalogue, World.Current);
        analytics.TrackInitLoadStart(
            catalogue.IsInitializedFromScratch,
            catalogue.FromScratchReason,
            catalogue.ExistingFilesCount,
            catalogue.CatalogueExisted,
            InstallTime.GetAgeHours(world.Preferences, world.Time.Provider.GetUtcNow())
        );
        // Measured first, because loading moves corrupt slots away.
        var size = catalogue.GetDirSizeBytes();
        var (save, slots) = await Task.Run(catalogue.LoadSavedPlayer);
        var result =
            save is not null ? "success"
            : slots.SlotCorruptedCount > 0 ? "error"
            : "newplayer";
        analytics.TrackInitLoadFinish(result, Stopwatch.GetElapsedTime(startTimestamp).TotalMilliseconds, slots);
        if (result == "error")
            ReportLoadError(catalogue, slots, size);
        else if (save is null)
            AnalyticsService.SetLogKey("new_player_data", "true");
        return (save, slots);
    }

    static void ReportLoadError(SaveDataCatalogue catalogue, LoadDiagnostics slots, long size)
    {
        const string Message = "PlayerLoader::Load load player error";
        AnalyticsService.SetLogKey("init.queue_count", $"{catalogue.QueueCount}");
        AnalyticsService.SetLogKey("init.slot_real", $"{slots.SlotRealCount}");
        AnalyticsService.SetLogKey("init.slot_empty", $"{slots.SlotEmptyCount}");
        AnalyticsService.SetLogKey("init.slot_corrupted", $"{slots.SlotCorruptedCount}");
        AnalyticsService.SetLogKey("init.catalogue_existed", catalogue.CatalogueExisted ? "true" : "false");
        AnalyticsService.SetLogKey("init.from_scratch", catalogue.IsInitializedFromScratch ? "true" : "false");
        AnalyticsService.SetLogKey("init.dir_size_bytes", $"{size}");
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
    bool BelongsToCurrentAccount(DataNode? save) =>
        save is not null && !login.IsNewPlayer && save.TryGetNode("player").GetString("socket_uid") == login.UidSocket;

    /// <summary>Returns false if the server has a save that cannot be read.</summary>
    static bool TryReadServerSave(DataNode response, out DataNode? save)
    {
        save = null;
        var text = response.GetString("data");
        if (text == "")
        {
            AnalyticsService.TrackClientLog("string.IsNullOrEmpty(rawServerData)");
            return true;
        }
        try
        {
            var json = SavePacker.Unpack(Encoding.UTF8.GetBytes(text), MaxServerSaveBytes);
            save = SaveText.Read(json, JsonReader.MaxServerValues);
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
}
