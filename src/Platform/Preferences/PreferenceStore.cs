using System.Text.Json;
using System.Text.Json.Serialization;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Files;

namespace Emberhold.Platform.Preferences;

/// <summary>
/// Small values that this device remembers. Writes stay in memory until <see cref="Save"/>. A key holds one value of one
/// kind; asked for another kind it gives the default.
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
    bool changed;

    sealed record Values(
        SortedDictionary<string, int> Ints,
        SortedDictionary<string, float> Floats,
        SortedDictionary<string, string> Texts
    );

    /// <summary>Without a file it forgets everything at the end.</summary>
    public PreferenceStore(string? file = null)
    {
        this.file = file;
        values = Read() ?? new Values([], [], []);
    }

    public bool Has(string key) =>
        values.Ints.ContainsKey(key) || values.Floats.ContainsKey(key) || values.Texts.ContainsKey(key);

    public int GetInt(string key, int otherwise = 0) => values.Ints.GetValueOrDefault(key, otherwise);

    public float GetFloat(string key, float otherwise = 0) => values.Floats.GetValueOrDefault(key, otherwise);

    public string GetText(string key, string otherwise = "") => values.Texts.GetValueOrDefault(key, otherwise);

    public void SetInt(string key, int value) => Set(values.Ints, key, value);

    public void SetFloat(string key, float value) => Set(values.Floats, key, value);

    public void SetText(string key, string value) => Set(values.Texts, key, value);

    public void Delete(string key)
    {
        // All three are asked: no short cut.
        changed |= values.Ints.Remove(key) | values.Floats.Remove(key) | values.Texts.Remove(key);
    }

    /// <summary>Writes the file if anything changed. Where that fails the log tells, and the next save tries again.</summary>
    public void Save()
    {
        if (!changed || file is null)
            return;
        try
        {
            SafeFile.Write(file, JsonSerializer.SerializeToUtf8Bytes(values, Json));
            changed = false;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Error("Preferences were not saved", fault);
        }
    }

    void Set<T>(SortedDictionary<string, T> kind, string key, T value)
    {
        if (kind.TryGetValue(key, out var old) && EqualityComparer<T>.Default.Equals(old, value))
            return;
        Delete(key);
        kind[key] = value;
        changed = true;
    }

    Values? Read()
    {
        if (file is null || !File.Exists(file))
            return null;
        try
        {
            var read = JsonSerializer.Deserialize<Values>(File.ReadAllBytes(file), Json);
            if (read is { Ints: not null, Floats: not null, Texts: not null })
                return read;
            Log.Error($"{file} holds no preferences");
        }
        catch (Exception fault) when (fault is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"{file} cannot be read", fault);
        }
        KeepAside(file);
        return null;
    }

    /// <summary>The next save would write over it.</summary>
    static void KeepAside(string file)
    {
        try
        {
            File.Move(file, file + ".unreadable", overwrite: true);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{file} cannot be kept aside", fault);
        }
    }
}
