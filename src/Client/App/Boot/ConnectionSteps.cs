using System.Globalization;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model;
using Emberhold.Game.Net.Http;
using Emberhold.Game.Net.Start;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.App.Boot;

// Boot steps that need the server: session, static data, player and time.

public sealed class HostConnectionStep(GameManager manager) : GameLoadStep
{
    public override string StepId => "host_connection";

    protected override async Task<StepResult> RunAsync()
    {
        var context = manager.Context;
        await Frame.Seconds(context.HostConnectionDelay);
        var connector = new StandardHostConnector(
            manager.RequestManager,
            manager.ModalDialogsManager!,
            context.ConnectionInfo,
            context.ConnectionParams
        );
        if (!await connector.Connect())
            return StepResult.Fatal("no_host");
        manager.AnalyticsManager.SendLoadStepTrack("step_04", "host_connection_create_step", "complete");
        return StepResult.Success;
    }
}

public sealed class LoadReferencesStep(GameManager manager) : GameLoadStep
{
    public override string StepId => "load_references";

    protected override async Task<StepResult> RunAsync()
    {
        var references = new References();
        var mirrors = manager.Context.ConnectionInfo.ReferenceUrls;
        if (await references.Load(mirrors, Download, manager.SystemInfo.HasLowMemory) is not { } failures)
        {
            manager.AnalyticsManager.SendLoadStepTrack("step_05", "load_single_reference_step_fail", "connection_lost");
            return StepResult.Fatal("no_references");
        }
        manager.Context.References = references;
        manager.AnalyticsManager.SendLoadStepTrack(
            "step_05",
            "load_single_reference_step",
            failures.ToString(CultureInfo.InvariantCulture)
        );
        return StepResult.Success;
    }

    Task<byte[]?> Download(string address)
    {
        var completion = new TaskCompletionSource<byte[]?>(TaskCreationOptions.RunContinuationsAsynchronously);
        byte[]? received = null;
        manager.RequestManager.AddRequest(new GetByteRequest(address, bytes => received = bytes, OnFinished, 0));
        return completion.Task;

        void OnFinished(string error)
        {
            if (error == "")
                completion.SetResult(received);
            else
                completion.SetException(new IOException(error));
        }
    }
}

/// <summary>
/// Logs in and selects the save to continue from. The game clock starts with the server's first timestamp.
/// </summary>
public sealed class LoadPlayerStep(GameManager manager) : GameLoadStep
{
    readonly TaskCompletionSource<ITsNow> clock = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public override string StepId => "load_player";

    protected override async Task<StepResult> RunAsync()
    {
        manager.CryptoManager.Init(manager);
        manager.RequestManager.OnUpdateServerTs += StartClock;
        var loader = manager.NewPlayerLoader();
        if (await loader.Load(clock.Task) is not { } loaded)
            return StepResult.Fatal("no_player");
        manager.Context.PlayerLoader = loader;
        (manager.Context.LoadedPlayer, manager.Context.LoadedSaveContext) = (loaded, loaded.Context);
        return StepResult.Success;
    }

    void StartClock(double serverTs)
    {
        manager.RequestManager.OnUpdateServerTs -= StartClock;
        var tsNow = new TsNow(serverTs, manager.Context.ConnectionInfo.LagTs);
        manager.Context.TsNow = tsNow;
        manager.GameSceneManager.Init(manager);
        manager.SoundManager!.Init(manager);
        manager.RequestManager.StartUpdateTs(tsNow);
        clock.SetResult(tsNow);
    }
}
