/*
 * Gathers a player dump and entity dumps, which Print joins into one warning on the SyncUpdate
 * channel. With logging off nothing is stored, so Print stays silent. Print keeps what it printed,
 * so Clear must run before the next batch, or repeated ids count as duplicates.
 */
using System.Text.RegularExpressions;

namespace Emberhold.Replication.Sync;

/// <summary>Collects debug dumps of entity states and logs them as one message.</summary>
public sealed class BinaryEntitiesLogModel(bool isLogEnabled)
{
    readonly OrderedDictionary<string, string> entitiesLogs = [];
    string? playerLog;

    public bool IsLogEnabled => isLogEnabled;

    public void AddPlayerLog(string text) => playerLog = isLogEnabled ? text : null;

    public void AddEntityLog(string id, string text)
    {
        // TryAdd keeps the first text of an id; a repeated id changes nothing and only logs this
        // warning.
        if (isLogEnabled && !entitiesLogs.TryAdd(id, text))
            ClientLogger.LogWarningFormat(LogChannel.SyncUpdate, "[EntitiesLog] Same key {0} added", id);
    }

    public void Clear()
    {
        playerLog = null;
        entitiesLogs.Clear();
    }

    public void Print()
    {
        var text = string.IsNullOrEmpty(playerLog) ? "" : $"Player: {playerLog}\n";
        if (entitiesLogs.Count > 0)
            text +=
                "Entities:\n" + string.Concat(entitiesLogs.Select(entry => $"index={entry.Key} value={entry.Value}\n"));
        if (text != "")
            ClientLogger.LogWarningFormat(LogChannel.SyncUpdate, "[EntitiesLog] {0}", text);
    }
}

public static partial class TextReplacer
{
    /// <summary>Collapses each run of whitespace to one space.</summary>
    public static string FilterSpaces(string input) => Whitespace().Replace(input, " ");

    [GeneratedRegex(@"\s+")]
    private static partial Regex Whitespace();
}
