using System.Diagnostics;
using System.Text;
using System.Text.RegularExpressions;
using Emberhold.Framework.Compression;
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

/// <summary>A readable local save.</summary>
/// <param name="Slot">Name of its slot.</param>
public sealed record SavedSlot(string Slot, DataNode Save, double Marker);

/// <summary>
/// The local saves: five rotating slot files, so that the newest save is never overwritten. The index "asn.fdat" lists
/// them in write order. A crash can leave the index stale, so the save markers decide which is newest.
/// </summary>
public sealed partial class SaveDataCatalogue
{
    const int MaxSave = 5;

    readonly string folder;
    readonly string indexPath;
    readonly List<string> queue;
    readonly HashSet<string> damaged = [];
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
        {
            File.Delete(folder + name);
            File.Delete(SlotChecksum.PathOf(folder + name));
        }
        damaged.Clear();
        queue.Clear();
        hasPersistedSave = false;
        FillQueue();
        WriteIndex();
    }

    /// <summary>
    /// Overwrites the oldest slot, or the next one that can be replaced. Throws if none can, leaving them as they were.
    /// </summary>
    public void SaveToDataFile(ReadOnlySpan<byte> packed)
    {
        var previousSize = new FileInfo(folder + queue[0]) is { Exists: true } previous ? previous.Length : -1;
        var skipped = 0;
        while (!TryWriteSlot(folder + queue[skipped], packed, canSkip: skipped + 1 < queue.Count))
            skipped++;
        // The skipped slots are tried again in the next round.
        queue.AddRange(queue[..(skipped + 1)]);
        queue.RemoveRange(0, skipped + 1);
        WriteIndex();
        if (hasPersistedSave)
            return;
        hasPersistedSave = true;
        var sinceLoad = (long)Stopwatch.GetElapsedTime(loadedAt).TotalMilliseconds;
        AnalyticsService.TrackInitFirstTimePersisted(sinceLoad, queue.Count - 1, previousSize);
    }

    /// <summary>
    /// Loads the readable saves, newest first. The files stay as they are; the slots of the others are reused first.
    /// </summary>
    public (List<SavedSlot> Saves, LoadDiagnostics Diagnostics) LoadSavedPlayer()
    {
        AnalyticsService.TrackClientLog($"LoadSavedPlayer with q: {queue.Count}");
        // In parallel: each slot takes tens of milliseconds.
        var slots = queue.AsParallel().AsOrdered().Select(Read).AsEnumerable().OrderBy(slot => slot.Marker).ToList();
        queue.Clear();
        queue.AddRange(slots.Select(slot => slot.Name));
        damaged.UnionWith(slots.Where(slot => slot.IsDamaged).Select(slot => slot.Name));
        var saves = slots
            .Where(slot => slot.Save is not null)
            .Select(slot => new SavedSlot(slot.Name, slot.Save!, slot.Marker))
            .Reverse()
            .ToList();
        if (saves.Count > 0)
            NewestMarker = saves[0].Marker;
        loadedAt = Stopwatch.GetTimestamp();
        var empty = slots.Count(slot => slot.IsEmpty);
        var corrupted = slots.Count - saves.Count - empty;
        return (saves, new LoadDiagnostics(slots.Count, Math.Min(saves.Count, 1), empty, corrupted));
    }

    /// <summary>Treats a slot as damaged although it could be read, because no player can be built from it.</summary>
    public void MarkDamaged(string slot)
    {
        damaged.Add(slot);
        queue.Remove(slot);
        queue.Insert(0, slot);
    }

    /// <summary>
    /// Renames the damaged slots. Call it only once the game runs from another save: if none can be used, a repaired game
    /// must still find them all.
    /// </summary>
    public void SetAsideDamaged()
    {
        foreach (var name in damaged)
            try
            {
                UnreadableFile.SetAside(folder + name);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                AnalyticsService.TrackExceptionWithLog(exception, $"The save {folder}{name} cannot be renamed");
            }
        damaged.Clear();
    }

    /// <summary>Copies the readable slots to another folder.</summary>
    public static void CopySlots(string folder, string target)
    {
        foreach (var name in FindSlots(folder).Where(name => !UnreadableFile.IsAt(folder + name)))
        {
            File.Copy(folder + name, target + name);
            if (File.Exists(SlotChecksum.PathOf(folder + name)))
                File.Copy(SlotChecksum.PathOf(folder + name), SlotChecksum.PathOf(target + name));
        }
    }

    static bool TryWriteSlot(string path, ReadOnlySpan<byte> packed, bool canSkip)
    {
        try
        {
            SlotChecksum.Prepare(path, packed);
            // The oldest slot: on a full disk, its loss is better than that of the new save.
            AtomicFile.Write(path, packed, canOverwrite: true);
            return true;
        }
        catch (Exception exception)
            when (canSkip
                && exception is IOException or UnauthorizedAccessException
                && !AtomicFile.IsDiskFull(exception)
            )
        {
            AnalyticsService.TrackExceptionWithLog(exception, $"The save slot {path} cannot be replaced");
            return false;
        }
    }

    void FillQueue()
    {
        for (var i = 0; queue.Count < MaxSave; i++)
            queue.Insert(0, $"/aforr{RandomSource.Cosmetic.Range(150000, 999999)}{i}.sdat");
    }

    /// <summary>A failure is only logged: the saves load without the index.</summary>
    void WriteIndex()
    {
        try
        {
            AtomicFile.Write(indexPath, Encoding.UTF8.GetBytes(string.Join('\n', queue)));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            AnalyticsService.TrackExceptionWithLog(exception, "The index of the saves cannot be written");
        }
    }

    [GeneratedRegex(@"^/aforr[0-9]{7}\.sdat$")]
    static partial Regex SlotName { get; }

    /// <summary>Reads the slot names from the index. They become paths, so anything else is ignored.</summary>
    static IEnumerable<string> ReadIndex(string path)
    {
        try
        {
            return File.Exists(path) ? File.ReadAllLines(path).Where(name => SlotName.IsMatch(name)) : [];
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            AnalyticsService.TrackExceptionWithLog(exception, "The index of the saves cannot be read");
            return [];
        }
    }

    /// <summary>Lists the slot files on disk, indexed or not, in the index's name format.</summary>
    static IEnumerable<string> FindSlots(string folder) =>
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
            var packed = File.ReadAllBytes(path);
            if (!SlotChecksum.Matches(path, packed))
                throw new InvalidDataException("The checksum does not match");
            var save = SaveText.Read(SavePacker.Unpack(packed));
            return new Slot(name, save, SaveText.GetMarker(save));
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(exception, $"The save {path} cannot be read");
            // One that could not be opened may be intact: it is renamed too, or a later save would overwrite it.
            return new Slot(name, IsDamaged: true);
        }
    }

    readonly record struct Slot(
        string Name,
        DataNode? Save = null,
        double Marker = double.NegativeInfinity,
        bool IsEmpty = false,
        bool IsDamaged = false
    );
}
