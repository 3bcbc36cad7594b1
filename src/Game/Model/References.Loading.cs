using System.Diagnostics;
using Emberhold.Framework.Content;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Platform.Frames;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    const int MostDownloads = 5;

    // Longer than this at a stretch, and the loading screen would stutter.
    static readonly TimeSpan Slice = TimeSpan.FromMilliseconds(20);

    /// <summary>The version of the data: "---" when it does not say, "-" when it has no such family.</summary>
    public string Version { get; private set; } = "-";

    /// <summary>
    /// Downloads the data from one of its mirrors, and from the next one when that fails, and builds it over several frames.
    /// </summary>
    /// <param name="download">
    /// The bytes at an address; none or empty when the server refuses; throws when it cannot be reached.
    /// </param>
    /// <returns>How many downloads failed before; null when the data could not be loaded, which has been reported.</returns>
    public async Task<int?> Load(IReadOnlyList<string> mirrors, Func<string, Task<byte[]?>> download)
    {
        if (mirrors.Count == 0)
        {
            AnalyticsService.TrackClientError("References::Load there are no mirrors");
            return null;
        }
        var first = RandomSource.Looks.Range(0, mirrors.Count);
        for (var failures = 0; failures < MostDownloads; failures++)
        {
            if (await Download(mirrors[(first + failures) % mirrors.Count], download) is not { } text)
                continue;
            try
            {
                await BuildOverFrames(await Task.Run(() => JsonReader.ReadNode(text)));
                return failures;
            }
            catch (Exception fault)
            {
                AnalyticsService.TrackExceptionWithLog(fault, $"References::Load of {text.Length} characters failed");
                return null;
            }
        }
        return null;
    }

    /// <summary>A blob that cannot be unpacked is a failed download: the next mirror may have a whole one.</summary>
    static async Task<string?> Download(string address, Func<string, Task<byte[]?>> download)
    {
        try
        {
            return await download(address) is { Length: > 0 } blob
                ? await Task.Run(() => CryptoUtilities.GetSourceReferences(blob))
                : null;
        }
        catch (Exception fault)
        {
            AnalyticsService.TrackClientError($"load reference error: '{fault.Message}'");
            return null;
        }
    }

    async Task BuildOverFrames(DataNode document)
    {
        var since = Stopwatch.GetTimestamp();
        foreach (var key in Start(document))
        {
            Build(document, key);
            if (Stopwatch.GetElapsedTime(since) < Slice)
                continue;
            await Frame.Next();
            since = Stopwatch.GetTimestamp();
        }
    }
}
