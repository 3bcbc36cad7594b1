using System.Diagnostics;
using System.Text;
using System.Text.RegularExpressions;
using Emberhold.Framework.Data;
using Emberhold.Framework.Files;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;

namespace Emberhold.Game.Persistence.Slots;

/// <summary>Slot counts found while loading.</summary>
/// <param name="SlotRealCount">1 if a save was loaded, otherwise 0.</param>
public readonly record struct LoadDiagnostics(
    int SlotCount,
    int SlotRealCount,
    int SlotEmptyCount,
    int SlotCorruptedCount
);

/// <summary>
/// The local saves: five rotating slot files, so that the newest save is never overwritten. The index "asn.fdat" lists
/// them in write order. A crash can leave the index stale, so the save markers decide which is newest.
/// </summary>
public sealed partial class SaveDataCatalogue
{
    const int MaxSave = 5;
    const string UnreadableExtension = ".unreadable";

    readonly string folder;
    readonly string indexPath;
    readonly List<string> queue;
    long loadedAt;
    bool hasPersistedSave;

    public SaveDataCatalogue(string folder)
    {
        this.folder = folder;
        indexPath = Path.Combine(folder, "asn.fdat");
        Directory.CreateDirectory(folder);
        queue = [.. ReadIndex(indexPath).Union(FindSlots(folder))];
        (CatalogueExisted, ExistingFilesCount) = (File.Exists(indexPath), FindSlots(folder).Count());
        hasPersistedSave = HasPersistedSave(folder);
        IsInitializedFromScratch = !hasPersistedSave;
        FromScratchReason =
            hasPersistedSave ? "na"
            : queue.Count > 0 ? "recovered_stale"
            : "fresh";
        if (IsInitializedFromScratch)
            AnalyticsService.TrackClientLog(
                queue.Count > 0
                    ? "SaveDataCatalogue::FillCatalogue recovered from stale catalogue state."
                    : "SaveDataCatalogue::FillCatalogue empty catalogue on first run, initializing from scratch."
            );
        FillQueue();
    }

    /// <summary>True if no save existed at startup.</summary>
    public bool IsInitializedFromScratch { get; }

    /// <summary>"fresh", "recovered_stale" if slots were listed but held nothing, or "na".</summary>
    public string FromScratchReason { get; }

    public int QueueCount => queue.Count;

    public bool CatalogueExisted { get; }

    public int ExistingFilesCount { get; }

    /// <summary>The highest save marker found while loading.</summary>
    public double NewestMarker { get; private set; }

    public static bool HasPersistedSave(string folder) =>
        FindSlots(folder).Any(name => new FileInfo(folder + name).Length > 0);

    /// <summary>Total size of the slot files; -1 if it cannot be measured.</summary>
    public long GetDirSizeBytes()
    {
        try
        {
            return FindSlots(folder).Sum(name => new FileInfo(folder + name).Length);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            AnalyticsService.TrackException(exception);
            return -1;
        }
    }

    /// <summary>Deletes all saves and starts a new rotation.</summary>
    public void Clear()
    {
        foreach (var name in queue)
            File.Delete(folder + name);
        queue.Clear();
        hasPersistedSave = false;
        FillQueue();
        WriteIndex();
    }

    /// <summary>Overwrites the oldest slot. Throws on failure, leaving the other slots intact.</summary>
    public void SaveToDataFile(ReadOnlySpan<byte> packed)
    {
        var name = queue[0];
        var previousSize = new FileInfo(folder + name) is { Exists: true } previous ? previous.Length : -1;
        AtomicFile.Write(folder + name, packed);
        queue.RemoveAt(0);
        queue.Add(name);
        WriteIndex();
        if (hasPersistedSave)
            return;
        hasPersistedSave = true;
        var sinceLoad = (long)Stopwatch.GetElapsedTime(loadedAt).TotalMilliseconds;
        AnalyticsService.TrackInitFirstTimePersisted(sinceLoad, queue.Count - 1, previousSize);
    }

    /// <summary>
    /// Loads the newest readable save. Unreadable files are quarantined under another name, and their slots are reused
    /// first.
    /// </summary>
    public (DataNode? Save, LoadDiagnostics Diagnostics) LoadSavedPlayer()
    {
        AnalyticsService.TrackClientLog($"LoadSavedPlayer with q: {queue.Count}");
        // In parallel: each slot takes tens of milliseconds.
        var slots = queue.AsParallel().AsOrdered().Select(Read).AsEnumerable().OrderBy(slot => slot.Marker).ToList();
        queue.Clear();
        queue.AddRange(slots.Select(slot => slot.Name));
        var newest = slots[^1];
        if (newest.Save is not null)
            NewestMarker = newest.Marker;
        loadedAt = Stopwatch.GetTimestamp();
        var empty = slots.Count(slot => slot.IsEmpty);
        var corrupted = slots.Count(slot => slot is { Save: null, IsEmpty: false });
        return (newest.Save, new LoadDiagnostics(slots.Count, newest.Save is null ? 0 : 1, empty, corrupted));
    }

    void FillQueue()
    {
        for (var i = 0; queue.Count < MaxSave; i++)
            queue.Insert(0, $"/aforr{RandomSource.Cosmetic.Range(150000, 999999)}{i}.sdat");
    }

    void WriteIndex() => AtomicFile.Write(indexPath, Encoding.UTF8.GetBytes(string.Join('\n', queue)));

    [GeneratedRegex(@"^/aforr[0-9]{7}\.sdat$")]
    static partial Regex SlotName { get; }

    /// <summary>Reads the slot names from the index. They become paths, so anything else is ignored.</summary>
    static IEnumerable<string> ReadIndex(string path) =>
        File.Exists(path) ? File.ReadAllLines(path).Where(name => SlotName.IsMatch(name)) : [];

    /// <summary>Lists the slot files on disk, indexed or not, in the index's name format.</summary>
    internal static IEnumerable<string> FindSlots(string folder) =>
        Directory.Exists(folder)
            ? Directory
                .EnumerateFiles(folder, "*.sdat")
                .Select(path => "/" + Path.GetFileName(path))
                .Where(name => SlotName.IsMatch(name))
            : [];

    Slot Read(string name)
    {
        var path = folder + name;
        if (!File.Exists(path) || new FileInfo(path).Length == 0)
            return new Slot(name, IsEmpty: true);
        try
        {
            var save = SaveText.Read(SavePacker.Unpack(File.ReadAllBytes(path)));
            return new Slot(name, save, SaveText.GetMarker(save));
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(exception, $"The save {path} cannot be read and is quarantined");
            Quarantine(path);
            return new Slot(name);
        }
    }

    static void Quarantine(string path)
    {
        try
        {
            File.Move(path, path + UnreadableExtension, overwrite: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            AnalyticsService.TrackExceptionWithLog(exception, $"The save {path} cannot be quarantined");
        }
    }

    readonly record struct Slot(
        string Name,
        DataNode? Save = null,
        double Marker = double.NegativeInfinity,
        bool IsEmpty = false
    );
}
