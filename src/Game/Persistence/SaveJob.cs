using Emberhold.Framework.Compression;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Persistence.Slots;

namespace Emberhold.Game.Persistence;

/// <summary>Failure of one save attempt.</summary>
/// <param name="Text">Starts with "save_error_".</param>
sealed record SaveError(string Text, Exception? Cause = null)
{
    public static readonly SaveError Busy = new("save_error_busy");
    public static readonly SaveError Canceled = new("save_error_cancel");
}

/// <summary>A packed save for the server, without the account's credential. Its buffer is reused.</summary>
sealed class SaveSnapshot
{
    public byte[] Data = [];

    public int Length { get; set; }

    public string Uid { get; set; } = "";

    public double Marker { get; set; }

    /// <summary>Time of staging, on the save manager's monotonic clock.</summary>
    public double Time { get; set; }

    public ReadOnlySpan<byte> Packed => Data.AsSpan(0, Length);
}

/// <summary>
/// Writes one save at a time, reusing its buffers. The sections are serialized on the main thread, which gives a
/// consistent snapshot; validation, compression and disk I/O run on a worker.
/// </summary>
sealed class SaveJob
{
    readonly CustomStringBuilder builder = new(1 << 16);
    readonly JsonWriter writer;
    readonly SavePacker packer = new();
    byte[] json = [];
    byte[] slot = [];
    int slotLength;
    bool isBusy;
    volatile bool isCanceled;

    public SaveJob() => writer = new JsonWriter(builder, AnalyticsService.TrackClientError);

    /// <summary>Stops the running save unless it has already started writing its slot.</summary>
    public void TryCancel() => isCanceled = true;

    /// <summary>Writes the sections to the next slot, and packs them into the snapshot for the server.</summary>
    /// <returns>Null on success.</returns>
    public async Task<SaveError?> Run(
        (string Name, ISaveManager Section)[] sections,
        SaveSerializationContext context,
        SaveSnapshot snapshot,
        SaveDataCatalogue catalogue
    )
    {
        if (isBusy)
            return SaveError.Busy;
        (isBusy, isCanceled) = (true, false);
        try
        {
            return Serialize(sections, context) ?? await Task.Run(() => Pack(snapshot) ?? Store(catalogue));
        }
        finally
        {
            isBusy = false;
        }
    }

    internal SaveError? Serialize((string Name, ISaveManager Section)[] sections, SaveSerializationContext context)
    {
        try
        {
            builder.Clear(resetData: false);
            writer.SetContext(context);
            writer.WriteDictionaryStart();
            foreach (var (name, section) in sections)
                if (section.IsSerializable)
                    writer.WriteKeyValue(name, section);
            writer.WriteDictionaryEnd();
            return null;
        }
        catch (Exception exception)
        {
            return new SaveError($"save_error_to_json: {exception.Message}, {exception.StackTrace}", exception);
        }
    }

    internal SaveError? Pack(SaveSnapshot snapshot)
    {
        try
        {
            var length = builder.GetBytes(ref json);
            var text = json.AsSpan(0, length);
            slotLength = packer.Pack(text, ref slot);
            // Throws if the text would not load again. Nothing has been stored yet.
            SavePacker.EraseCredential(text);
            snapshot.Length = packer.Pack(text, ref snapshot.Data);
            return null;
        }
        catch (Exception exception)
        {
            return new SaveError($"save_error_bytes_convert: {exception.Message}", exception);
        }
    }

    SaveError? Store(SaveDataCatalogue catalogue)
    {
        if (isCanceled)
            return SaveError.Canceled;
        try
        {
            catalogue.SaveToDataFile(slot.AsSpan(0, slotLength));
            return null;
        }
        catch (Exception exception)
        {
            AnalyticsService.TrackExceptionWithLog(exception, "SaveDataCatalogue Save Error");
            return new SaveError("save_error_write_file", exception);
        }
    }
}
