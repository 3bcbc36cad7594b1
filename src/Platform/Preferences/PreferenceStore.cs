using System.Text.Json;
using System.Text.Json.Serialization;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Files;

namespace Emberhold.Platform.Preferences;

/// <summary>
/// Per-device key-value store. Writes stay in memory until <see cref="Save"/>. A key holds one typed value; reading it
/// as another type returns the default.
/// </summary>
public sealed class PreferenceStore
{
    static readonly JsonSerializerOptions Json = new()
    {
        WriteIndented = true,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    readonly string? file;
    readonly Values values;

    /// <summary>Dirty flag. The background writer sets it again if the write fails.</summary>
    volatile bool isDirty;

    sealed record Values(
        SortedDictionary<string, int> Ints,
        SortedDictionary<string, float> Floats,
        SortedDictionary<string, string> Texts
    );

    /// <summary>Without a file the store is in-memory only.</summary>
    public PreferenceStore(string? file = null)
    {
        this.file = file;
        values = Read() ?? new Values([], [], []);
    }

    /// <summary>Completes when the last save is on disk.</summary>
    public Task Saved { get; private set; } = Task.CompletedTask;

    public bool Has(string key) =>
        values.Ints.ContainsKey(key) || values.Floats.ContainsKey(key) || values.Texts.ContainsKey(key);

    public int GetInt(string key, int fallback = 0) => values.Ints.GetValueOrDefault(key, fallback);

    public float GetFloat(string key, float fallback = 0) => values.Floats.GetValueOrDefault(key, fallback);

    public string GetText(string key, string fallback = "") => values.Texts.GetValueOrDefault(key, fallback);

    public void SetInt(string key, int value) => Set(values.Ints, key, value);

    public void SetFloat(string key, float value) => Set(values.Floats, key, value);

    public void SetText(string key, string value) => Set(values.Texts, key, value);

    /// <summary>Reads the halves written by <see cref="SetLong"/>. A missing half comes from the default.</summary>
    public long GetLong(string key, long defaultValue = 0) =>
        (long)GetInt(key + "_long2", (int)(defaultValue >> 32)) << 32 | (uint)GetInt(key + "_long1", (int)defaultValue);

    /// <summary>Writes two int entries: the low half under key + "_long1", the high half under key + "_long2".</summary>
    public void SetLong(string key, long value)
    {
        SetInt(key + "_long1", (int)value);
        SetInt(key + "_long2", (int)(value >> 32));
    }

    public void DeleteAll()
    {
        values.Ints.Clear();
        values.Floats.Clear();
        values.Texts.Clear();
        isDirty = true;
    }

    public void Delete(string key)
    {
        // Non-short-circuit OR: remove from all three.
        isDirty |= values.Ints.Remove(key) | values.Floats.Remove(key) | values.Texts.Remove(key);
    }

    /// <summary>
    /// Writes the file in the background if anything changed. A failure is logged and retried by the next save.
    /// </summary>
    public void Save()
    {
        if (!isDirty || file is null)
            return;
        isDirty = false;
        var content = JsonSerializer.SerializeToUtf8Bytes(values, Json);
        Saved = Saved.ContinueWith(_ => Write(file, content), TaskScheduler.Default);
    }

    void Set<T>(SortedDictionary<string, T> map, string key, T value)
    {
        if (map.TryGetValue(key, out var old) && EqualityComparer<T>.Default.Equals(old, value))
            return;
        Delete(key);
        map[key] = value;
        isDirty = true;
    }

    void Write(string file, byte[] content)
    {
        try
        {
            AtomicFile.Write(file, content);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            isDirty = true;
            Log.Error("Preferences were not saved", exception);
        }
    }

    Values? Read()
    {
        if (file is null || !File.Exists(file))
            return null;
        try
        {
            var content = File.ReadAllBytes(file);
            if (Parse(content) is { } read)
                return read;
            Log.Error($"{file} is not a preferences file");
            UnreadableFile.SetAside(file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{file} cannot be read", exception);
        }
        return null;
    }

    static Values? Parse(byte[] content)
    {
        try
        {
            var values = JsonSerializer.Deserialize<Values>(content, Json);
            return values is { Ints: not null, Floats: not null, Texts: not null } ? values : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
