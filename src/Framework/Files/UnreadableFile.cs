namespace Emberhold.Framework.Files;

/// <summary>
/// Renames files that cannot be read, so that they can be replaced and still be inspected. A folder in a file's place
/// counts as one.
/// </summary>
public static class UnreadableFile
{
    const string Extension = ".unreadable";

    // ENOMEM, ENFILE and EMFILE on Linux.
    static readonly int[] ProcessLimitCodes = [12, 23, 24];

    /// <summary>
    /// True if a file could not be read because of the file itself. One that fails for lack of memory or file handles may be
    /// intact.
    /// </summary>
    public static bool IsCauseOf(Exception exception) =>
        exception is UnauthorizedAccessException
        || (exception is IOException && !ProcessLimitCodes.Contains(exception.HResult));

    /// <summary>Renames a file or folder. Earlier ones of the same name are kept.</summary>
    public static void SetAside(string path)
    {
        var target = path + Extension;
        for (var i = 2; Path.Exists(target); i++)
            target = $"{path}{Extension}{i}";
        // Also moves files.
        Directory.Move(path, target);
    }

    /// <summary>Opens a file that no other process can open meanwhile.</summary>
    public static FileStream OpenLocked(string path) =>
        OpenOrReplace(
            path,
            new FileStreamOptions
            {
                Mode = FileMode.OpenOrCreate,
                Access = FileAccess.ReadWrite,
                Share = FileShare.None,
            }
        );

    /// <summary>Opens a file for writing. One that cannot be opened is set aside and created anew.</summary>
    /// <exception cref="IOException">Another process has locked the file.</exception>
    public static FileStream OpenOrReplace(string path, FileStreamOptions options)
    {
        try
        {
            return new FileStream(path, options);
        }
        catch (UnauthorizedAccessException) when (Path.Exists(path))
        {
            SetAside(path);
            return new FileStream(path, options);
        }
    }

    /// <summary>True if something exists at the path that cannot be read.</summary>
    public static bool IsAt(string path)
    {
        if (!File.Exists(path))
            return Directory.Exists(path);
        try
        {
            using var file = File.OpenRead(path);
            file.CopyTo(Stream.Null);
            return false;
        }
        catch (Exception exception) when (IsCauseOf(exception))
        {
            return true;
        }
    }
}
