/*
 * Runs the configuration step of startup. Init gives a ConfigFetcher this class as its sender, so
 * each request passes through SendAsync to the RequestManager, and Read turns the winning document
 * into a ConnectionInfo for this version and platform. Without a usable document the player sees
 * the connection dialog; a document that lacks this build leads to the update dialog. Both paths
 * report a reason through Fail and return null.
 */
using System.Globalization;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Net.Http;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Net.Start;

/// <summary>Fetches the start configuration, or shows why the game cannot start.</summary>
public sealed class BasicConnectionInitializer(
    GameBuild build,
    RequestManager requestManager,
    IAnalyticsManager analyticsManager,
    IConnectionDialogs dialogs,
    ConnectionParams connectionParams,
    TimeProvider time
) : IConfigRequestSender
{
    /// <summary>Returns null after showing an error dialog.</summary>
    public async Task<ConnectionInfo?> Init()
    {
        try
        {
            // The fetcher takes seconds and HttpDefaultTimeout is in milliseconds, so 5000 becomes
            // 5.
            var fetcher = new ConfigFetcher(
                this,
                build.StartUrls,
                time,
                build.IsServerEmbedded
                    ? connectionParams.HttpDefaultTimeout / 1000f
                    : ConfigFetcher.DefaultRequestTimeoutSeconds
            );
            // Read runs inside the try because its typed getters can throw on bad values. Its null
            // is returned directly, so the update dialog is not followed by the connection dialog.
            if (await fetcher.FetchAsync() is { } document)
                return Read(document);
        }
        catch (Exception exception)
            when (exception is FormatException or InvalidCastException or OverflowException or ArgumentException)
        {
            // The configuration has a value of the wrong type.
            AnalyticsService.TrackException(exception);
        }
        Fail("connection_lost");
        dialogs.ShowConnectionNotFound("02");
        return null;
    }

    Task<IRequestResult> IConfigRequestSender.SendAsync(string address, float timeoutSeconds, CancellationToken token)
    {
        // Asynchronous continuations keep the fetcher's code from running inside the request's
        // completion callback.
        var source = new TaskCompletionSource<IRequestResult>(TaskCreationOptions.RunContinuationsAsynchronously);
        requestManager.AddRequest(new GetRequest(address, "", null, source.SetResult, timeoutSeconds));
        // Cancellation ends only this wait. The request stays with the manager, and its late
        // result completes a task that nobody awaits.
        return source.Task.WaitAsync(token);
    }

    ConnectionInfo? Read(DataNode document)
    {
        var versions = document.TryGetNode("versions");
        var version = versions.TryGetNode(build.Version.ToString(CultureInfo.InvariantCulture));
        // Checked from the outside in, so the reason names the outermost level that is missing: a
        // document with versions but no entry for this one gives "version".
        var missing =
            versions.Count == 0 ? "node"
            : version.Count == 0 ? "version"
            : !version.GetStringList("platform").Contains(build.Platform) ? "platform"
            : null;
        if (missing == null)
            return new ConnectionInfo(version, build.Platform, connectionParams);
        Fail(missing);
        dialogs.ShowUpdateGame();
        return null;
    }

    void Fail(string reason) => analyticsManager.SendLoadStepTrack("step_02", "config_loading_step_fail", reason);
}
