using Emberhold.Game.Core;
using Emberhold.Game.Persistence.Slots;
using Emberhold.Platform.Preferences;

namespace Emberhold.Game.Persistence;

/// <summary>
/// Manages the beta saves, which live in a subfolder, start as a copy of the normal saves and are never uploaded.
/// </summary>
public static class BetaSaveMigration
{
    public const string PrefsKey = "beta.pending_save_op";

    /// <summary>Operation applied to the beta saves at the next launch.</summary>
    public enum PendingOp
    {
        None,
        ResetBeta,
        LoadProdIntoBeta,
    }

    public static string FolderIn(string folder) => Path.Combine(folder, "beta");

    public static void SchedulePendingOp(PendingOp op, PreferenceStore preferences)
    {
        if (op == PendingOp.None)
            preferences.Delete(PrefsKey);
        else
            preferences.SetText(PrefsKey, op.ToString());
        preferences.Save();
    }

    /// <summary>
    /// Applies the pending operation before any save is loaded. A failed operation is retried at the next launch.
    /// </summary>
    public static void ApplyPendingOp(string folder, PreferenceStore preferences)
    {
        var beta = FolderIn(folder);
        Enum.TryParse<PendingOp>(preferences.GetText(PrefsKey), out var op);
        if (op == PendingOp.None && BetaMode.IsActive && !SaveDataCatalogue.HasPersistedSave(beta))
            op = PendingOp.LoadProdIntoBeta;
        try
        {
            if (op == PendingOp.LoadProdIntoBeta)
                LoadProdIntoBeta(folder, beta);
            else if (op == PendingOp.ResetBeta)
                Delete(beta);
            SchedulePendingOp(PendingOp.None, preferences);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            AnalyticsService.TrackExceptionWithLog(exception, $"BetaSaveMigration::ApplyPendingOp '{op}' failed");
        }
    }

    /// <summary>Keeps the old folder until the copy is complete.</summary>
    static void LoadProdIntoBeta(string folder, string beta)
    {
        var copy = beta + ".new";
        Delete(copy);
        Directory.CreateDirectory(copy);
        SaveDataCatalogue.CopySlots(folder, copy);
        Delete(beta);
        Directory.Move(copy, beta);
    }

    static void Delete(string folder)
    {
        if (Directory.Exists(folder))
            Directory.Delete(folder, recursive: true);
    }
}
