namespace Emberhold.Framework.Files;

/// <summary>Files that are either the old one or the new one, whole, whenever the machine stops.</summary>
public static class SafeFile
{
    // Disk full and quota exceeded, as Linux numbers them, and two names for a full disk of Windows.
    static readonly int[] DiskFull = [28, 122, unchecked((int)0x80070027), unchecked((int)0x80070070)];

    /// <summary>Whether a write failed because there is no room left.</summary>
    public static bool IsDiskFull(Exception fault) => fault is IOException && DiskFull.Contains(fault.HResult);

    /// <summary>Readable by its owner only. Makes the folder where it is missing.</summary>
    /// <param name="temporary">
    /// Where the new one is written before it takes the place of the old one, in the same folder. Whoever names it may look
    /// there for one that was finished and not put in place.
    /// </param>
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
        File.Move(temporary, path, overwrite: true);
    }
}
