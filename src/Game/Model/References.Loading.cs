using System.Diagnostics;
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    const int MaxDownloadAttempts = 5;

    // Time budget per frame, to keep the loading screen smooth.
    static readonly TimeSpan FrameBudget = TimeSpan.FromMilliseconds(20);

    /// <summary>The data version: "---" if the version family has no value, "-" if the family is missing.</summary>
    public string Version { get; private set; } = "-";

    /// <summary>Downloads the static data, failing over between mirrors, and builds it over several frames.</summary>
    /// <param name="download">Fetches an address. Returns null or empty if the server refuses, and throws if it is
    /// unreachable.</param>
    /// <returns>The number of failed downloads, or null if loading failed (already reported).</returns>
    public async Task<int?> Load(
        IReadOnlyList<string> mirrors,
        Func<string, Task<byte[]?>> download,
        bool lowMemory = false
    )
    {
        if (mirrors.Count == 0)
        {
            AnalyticsService.TrackClientError("References::Load there are no mirrors");
            return null;
        }
        var first = RandomSource.Cosmetic.Range(0, mirrors.Count);
        for (var failures = 0; failures < MaxDownloadAttempts; failures++)
        {
            if (await Download(mirrors[(first + failures) % mirrors.Count], download) is not { } text)
                continue;
            try
            {
                await CollectGarbage();
                await BuildOverFrames(
                    await Task.Run(() => JsonReader.ReadNode(text, maxValues: JsonReader.MaxServerValues)),
                    lowMemory
                );
                await CollectGarbage();
                return failures;
            }
            catch (Exception exception)
            {
                AnalyticsService.TrackExceptionWithLog(
                    exception,
                    $"References::Load of {text.Length} characters failed"
                );
                return null;
            }
        }
        return null;
    }

    /// <summary>
    /// Returns null on failure. A corrupt blob counts as a failed download, so the next mirror is tried.
    /// </summary>
    static async Task<string?> Download(string address, Func<string, Task<byte[]?>> download)
    {
        try
        {
            return await download(address) is { Length: > 0 } blob
                ? await Task.Run(() => CryptoUtilities.GetSourceReferences(blob))
                : null;
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackClientError($"load reference error: '{exception.Message}'");
            return null;
        }
    }

    static async Task CollectGarbage()
    {
        await Frame.End();
        GC.Collect();
        await Frame.End();
    }

    async Task BuildOverFrames(DataNode document, bool lowMemory)
    {
        var sliceStart = Stopwatch.GetTimestamp();
        foreach (var key in Start(document))
        {
            Build(document, key);
            if (lowMemory)
                await CollectGarbage();
            if (Stopwatch.GetElapsedTime(sliceStart) < FrameBudget)
                continue;
            await Frame.Next();
            sliceStart = Stopwatch.GetTimestamp();
        }
    }
}
