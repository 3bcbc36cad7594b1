using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Boot;

// Boot steps that run before any network traffic.

/// <summary>
/// Keeps saves from being uploaded until the boot has finished, so a half-loaded state never reaches the server.
/// </summary>
public sealed class EnableSendingSavesStep(GameManager manager, bool enable) : GameLoadStepSync
{
    public override string StepId => enable ? "enable_sending_saves_step" : "disable_sending_saves_step";

    protected override void Run() => manager.CryptoManager.SetServerSendEnabled(enable);
}

/// <summary>Reads the bundled base data. Retries, because files can be briefly missing right after an update.</summary>
public sealed class AssetsLoadStep(GameManager manager) : GameLoadStep
{
    const int MaxAttempts = 6;

    public override string StepId => "assets_load";

    protected override async Task<StepResult> RunAsync()
    {
        await Frame.Seconds(1);
        for (var attempt = 0; attempt < MaxAttempts; attempt++)
        {
            await Frame.Seconds(1);
            if (Content.ReadText("base", ".json") is not { } text)
                continue;
            manager.BaseRawData = JsonReader.ReadNode(text);
            manager.AnalyticsManager.SendLoadStepTrack("step_01", "assets_load_step", "complete");
            return StepResult.Success;
        }
        return StepResult.Fatal("no_base_data");
    }
}

/// <summary>Fills the type registry, through which all data-driven objects are built.</summary>
public sealed class FactoryManagerInitStep : GameLoadStepSync
{
    public override string StepId => "factory_manager_init";

    protected override void Run() => FactoryManager.Init(typeof(GameManager).Assembly);
}

public sealed class LoadManagerInitStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "load_manager_init";

    protected override void Run() => manager.LoadManager.Init(manager);
}

public sealed class ModalDialogsManagerInitStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "modal_dialogs_manager_init";

    protected override void Run() => manager.ModalDialogsManager!.Init(manager);
}

/// <summary>Warns on a low-memory machine until the player opts out of the warning.</summary>
public sealed class ConfirmSystemRequirementsStep(GameManager manager) : GameLoadStep
{
    const string Preference = "system_requirements_dialog";

    public override string StepId => "confirm_system_requirements";

    protected override async Task<StepResult> RunAsync()
    {
        var preferences = manager.World.Preferences;
        if (manager.SystemInfo.MeetsRequirements || preferences.GetInt(Preference) > 0)
            return StepResult.Success;
        var confirmed = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        var dialog = manager.ModalDialogsManager!.SystemRequirementsDialogController;
        dialog.AddOnConfirm(confirmed.SetResult);
        dialog.Show();
        if (await confirmed.Task)
        {
            preferences.SetInt(Preference, 1);
            preferences.Save();
        }
        return StepResult.Success;
    }
}

/// <summary>Asks the player to accept the licence on the first launch.</summary>
public sealed class ShowLicenceDialogStep(GameManager manager) : GameLoadStep
{
    public const string Preference = "license";

    public override string StepId => "show_licence_dialog";

    protected override async Task<StepResult> RunAsync()
    {
        var preferences = manager.World.Preferences;
        if (preferences.GetInt(Preference) > 0)
            return StepResult.Success;
        var confirmed = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        var dialog = manager.ModalDialogsManager!.LicenseDialogController;
        dialog.AddOnConfirm(confirmed.SetResult);
        dialog.Show();
        await confirmed.Task;
        preferences.SetInt(Preference, 1);
        // A new player has no use for this version's patch notes.
        preferences.SetInt(PatchNoteResolveStep.Preference, manager.Build.Version);
        preferences.Save();
        return StepResult.Success;
    }
}

public sealed class RequestManagerInitStep(GameManager manager) : GameLoadStepSync
{
    public override string StepId => "request_manager_init";

    protected override void Run() => manager.RequestManager.Init(manager);
}
