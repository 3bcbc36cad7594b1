using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Http;
using Emberhold.Game.Net.Start;
using Emberhold.Game.Persistence;
using Emberhold.Platform.Languages;

namespace Emberhold.Client.App.Boot;

// Boot steps that load and apply the start configuration.

public sealed class LoadConfigStep(GameManager manager) : GameLoadStep
{
    public override string StepId => "load_config";

    protected override async Task<StepResult> RunAsync()
    {
        var initializer = new BasicConnectionInitializer(
            manager.Build,
            manager.RequestManager,
            manager.AnalyticsManager,
            manager.ModalDialogsManager!,
            manager.Context.ConnectionParams,
            manager.World.Time.Provider
        );
        if (await initializer.Init() is not { } connectionInfo)
            return StepResult.Fatal("no_configuration");
        manager.Context.ConnectionInfo = connectionInfo;
        manager.AnalyticsManager.SendLoadStepTrack("step_02", "config_loading_step", "0");
        return StepResult.Success;
    }
}

public sealed class BetaModeResolveStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "beta_mode_resolve";

    protected override bool CanBlockBoot => false;

    protected override void Run() => manager.BetaLinks.Resolve();
}

public sealed class BetaSaveMigrationStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "beta_save_migration";

    protected override bool CanBlockBoot => false;

    protected override void Run() => BetaSaveMigration.ApplyPendingOp(manager.ServerFolder, manager.AccountPreferences);
}

/// <summary>Picks the experiment arm that decides when a new player sees the customization dialog.</summary>
public sealed class FtueDialogStep(GameManager manager) : GameLoadStepSync
{
    const string ArmPreference = "ftue_dialog_arm";
    const string RawPreference = "ftue_dialog_arm_raw";
    const string DevicePreference = "device_id";

    public override string StepId => "ftue_dialog";

    protected override void Run()
    {
        if (!manager.CryptoManager.Catalogue.IsInitializedFromScratch)
            return;
        var preferences = manager.World.Preferences;
        if (!preferences.Has(DevicePreference))
            preferences.SetText(DevicePreference, Guid.NewGuid().ToString("N"));
        var raw = manager.Context.ConnectionInfo.FtueDialog;
        var (arm, shouldPersist) = FtueDialogArmResolver.Resolve(
            raw,
            preferences.GetText(DevicePreference),
            preferences.Has(ArmPreference)
                ? (preferences.GetInt(RawPreference, 1), (FtueDialogArm)preferences.GetInt(ArmPreference))
                : null
        );
        if (shouldPersist)
        {
            preferences.SetInt(ArmPreference, (int)arm);
            preferences.SetInt(RawPreference, raw);
        }
        manager.InitialCustomization.Arm = arm;
        manager.AnalyticsManager.TrackFtueDialogGroup(arm.ToString().ToLowerInvariant(), raw);
        if (arm == FtueDialogArm.Early)
            manager.InitialCustomization.ShowEarly();
    }
}

public sealed class ApplyConfigDataToManagersStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "apply_config_data";

    protected override void Run()
    {
        var connectionInfo = manager.Context.ConnectionInfo;
        if (connectionInfo.IsMock)
            return;
        var languages = connectionInfo.AdsLanguages;
        manager.AdsManager.IsEnabled = languages.Count == 0 || languages.Contains(manager.World.Texts.Language);
        manager.AuthenticationManager.SetEnableStatistics(connectionInfo.EnableStatistics);
        manager.CryptoManager.WaitSaveTime = connectionInfo.WaitSaveTime;
    }
}

/// <summary>Shows the patch notes once after an update. The download has a short timeout.</summary>
public sealed class PatchNoteResolveStep(GameManager manager) : GameLoadStep
{
    public const string Preference = "patch_note";

    const double TimeoutSeconds = 10;

    public override string StepId => "patch_note_loading";

    protected override bool CanBlockBoot => false;

    protected override async Task<StepResult> RunAsync()
    {
        var (context, preferences) = (manager.Context, manager.World.Preferences);
        var connectionInfo = context.ConnectionInfo;
        var urls = connectionInfo.PatchNoteUrls;
        context.HostConnectionDelay = 0.1f;
        if (connectionInfo.IsMock)
            return StepResult.Success;
        if (preferences.GetInt(Preference) >= manager.Build.Version || !connectionInfo.ShowPatchNote || urls.Count == 0)
            return Finish("shown_skip");
        if (connectionInfo.EnableNewsDialog)
            return StepResult.Success;
        var text = await Download(urls[RandomSource.Cosmetic.Range(0, urls.Count)]);
        if (text == "")
            return Finish("error_load_skip");
        if (Read(text) is not { } notes)
            return Finish("error_parse_skip");

        var confirmed = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        var language = manager.World.Texts.Language;
        var dialog = manager.ModalDialogsManager!.PatchNoteDialogContoller;
        dialog.SetText(notes.GetString(notes.ContainsKey(language) ? language : TextService.DefaultLanguage));
        dialog.AddOnConfirm(confirmed.SetResult);
        dialog.Show();
        await confirmed.Task;
        preferences.SetInt(Preference, manager.Build.Version);
        preferences.Save();
        context.HostConnectionDelay = 2;
        return Finish("complete");
    }

    static DataNode? Read(string text)
    {
        try
        {
            return JsonReader.ReadNode(text);
        }
        catch (FormatException)
        {
            return null;
        }
    }

    Task<string> Download(string url)
    {
        var completion = new TaskCompletionSource<string>(TaskCreationOptions.RunContinuationsAsynchronously);
        manager.RequestManager.AddRequest(
            new GetRequest(url, "", null, completion.SetResult, OnError, TimeoutSeconds),
            queue: true
        );
        return completion.Task;
    }

    static void OnError(string error)
    {
        if (error != "")
            AnalyticsService.TrackClientError($"PatchNoteResolveStep::OnError error load config: '{error}'");
    }

    StepResult Finish(string result)
    {
        manager.AnalyticsManager.SendLoadStepTrack("step_03", "patch_note_loading", result);
        return StepResult.Success;
    }
}
