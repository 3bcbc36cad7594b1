using Emberhold.Game.Core;
using Emberhold.Game.Persistence.Slots;
using Emberhold.Platform.Preferences;

namespace Emberhold.Game.Persistence;

/// <summary>
/// Testers have saves of their own, in a folder inside that of the normal ones, which never go to the server. They begin
/// with a copy of their normal progress.
/// </summary>
public static class BetaSaveMigration
{
    public const string PrefsKey = "beta.pending_save_op";

    /// <summary>What the next start does with the saves of the tester.</summary>
    public enum PendingOp
    {
        None,
        ResetBeta,
        LoadProdIntoBeta,
    }

    public static string FolderIn(string folder) => Path.Combine(folder, "beta");

    public static void SchedulePendingOp(PendingOp op, PreferenceStore options)
    {
        if (op == PendingOp.None)
            options.Delete(PrefsKey);
        else
            options.SetText(PrefsKey, op.ToString());
        options.Save();
    }

    /// <summary>Does what is due before any save is loaded. What fails is tried again at the next start.</summary>
    public static void ApplyPendingOp(string folder, PreferenceStore options)
    {
        var beta = FolderIn(folder);
        Enum.TryParse<PendingOp>(options.GetText(PrefsKey), out var op);
        if (op == PendingOp.None && BetaMode.IsActive && !SaveDataCatalogue.HasPersistedSave(beta))
            op = PendingOp.LoadProdIntoBeta;
        try
        {
            if (op == PendingOp.LoadProdIntoBeta)
                LoadProdIntoBeta(folder, beta);
            else if (op == PendingOp.ResetBeta)
                Delete(beta);
            SchedulePendingOp(PendingOp.None, options);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            AnalyticsService.TrackExceptionWithLog(fault, $"BetaSaveMigration::ApplyPendingOp '{op}' failed");
        }
    }

    /// <summary>The old folder stays until the new one is complete.</summary>
    static void LoadProdIntoBeta(string folder, string beta)
    {
        var copy = beta + ".new";
        Delete(copy);
        Directory.CreateDirectory(copy);
        foreach (var slot in SaveDataCatalogue.FindSlots(folder))
            File.Copy(folder + slot, copy + slot);
        Delete(beta);
        Directory.Move(copy, beta);
    }

    static void Delete(string folder)
    {
        if (Directory.Exists(folder))
            Directory.Delete(folder, recursive: true);
    }
}
