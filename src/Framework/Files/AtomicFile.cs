using Emberhold.Framework.Diagnostics;

namespace Emberhold.Framework.Files;

/// <summary>Atomic write: temporary file, flush, rename.</summary>
public static class AtomicFile
{
    // ENOSPC and EDQUOT on Linux; ERROR_HANDLE_DISK_FULL and ERROR_DISK_FULL on Windows.
    static readonly int[] DiskFullCodes = [28, 122, unchecked((int)0x80070027), unchecked((int)0x80070070)];

    public static bool IsDiskFull(Exception exception) =>
        exception is IOException && DiskFullCodes.Contains(exception.HResult);

    /// <summary>
    /// Replaces the file atomically, with owner-only permissions. Creates the folder if needed. A file that cannot be read
    /// is renamed first, never overwritten.
    /// </summary>
    /// <param name="temporary">Path of the temporary file, in the same folder. A caller that supplies it can recover a
    /// file that was written but not renamed.</param>
    public static void Write(string path, ReadOnlySpan<byte> content, string? temporary = null)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        temporary ??= path + ".new";
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var file = new FileStream(temporary, options))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        if (UnreadableFile.IsAt(path))
        {
            UnreadableFile.SetAside(path);
            Log.Warning($"{path} could not be read and was renamed");
        }
        File.Move(temporary, path, overwrite: true);
    }
}
