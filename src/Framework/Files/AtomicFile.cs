using System.Runtime.InteropServices;
using Emberhold.Framework.Diagnostics;
using Microsoft.Win32.SafeHandles;

namespace Emberhold.Framework.Files;

/// <summary>Atomic write: temporary file, flush, rename.</summary>
public static partial class AtomicFile
{
    // ENOSPC and EDQUOT on Linux; ERROR_HANDLE_DISK_FULL and ERROR_DISK_FULL on Windows.
    static readonly int[] DiskFullCodes = [28, 122, unchecked((int)0x80070027), unchecked((int)0x80070070)];

    /// <summary>Files occupy whole blocks of this size on most disks.</summary>
    const int BlockSize = 4096;

    public static bool IsDiskFull(Exception exception) =>
        exception is IOException && DiskFullCodes.Contains(exception.HResult);

    /// <summary>
    /// Replaces the file atomically, with owner-only permissions. Creates the folder if needed. A file that cannot be read
    /// is renamed first, never overwritten.
    /// </summary>
    /// <param name="temporary">Path of the temporary file, in the same folder. A caller that supplies it can recover a
    /// file that was written but not renamed.</param>
    /// <param name="isDamaged">Recognizes other files that must be renamed instead of overwritten.</param>
    /// <param name="canOverwrite">On a full disk, writes into the existing file if the content fits. A crash can then damage
    /// it, so it must have a newer copy or be dispensable.</param>
    public static void Write(
        string path,
        ReadOnlySpan<byte> content,
        string? temporary = null,
        Predicate<string>? isDamaged = null,
        bool canOverwrite = false
    )
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        temporary ??= path + ".new";
        try
        {
            WriteNew(temporary, content);
        }
        catch (IOException exception) when (canOverwrite && IsDiskFull(exception) && Fits(content.Length, path))
        {
            Overwrite(path, content);
            return;
        }
        if (UnreadableFile.IsAt(path) || (File.Exists(path) && isDamaged?.Invoke(path) == true))
        {
            UnreadableFile.SetAside(path);
            Log.Warning($"{path} could not be read and was renamed");
        }
        File.Move(temporary, path, overwrite: true);
    }

    /// <summary>Makes the renames in a folder survive a power cut, which can otherwise undo those of the last seconds.</summary>
    public static void FlushFolder(string folder)
    {
        // FileStream opens no folders.
        if (!OperatingSystem.IsLinux())
            return;
        using var handle = new SafeFileHandle(Open(folder, flags: 0), ownsHandle: true);
        if (!handle.IsInvalid)
            RandomAccess.FlushToDisk(handle);
    }

    /// <summary>Deletes the file again if it cannot be written: on a full disk it would take the last space.</summary>
    static void WriteNew(string path, ReadOnlySpan<byte> content)
    {
        var options = new FileStreamOptions
        {
            Mode = FileMode.Create,
            Access = FileAccess.Write,
            BufferSize = 0,
        };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        var file = new FileStream(path, options);
        try
        {
            using (file)
            {
                file.Write(content);
                file.Flush(flushToDisk: true);
            }
        }
        catch
        {
            File.Delete(path);
            throw;
        }
    }

    static bool Fits(int length, string path) =>
        new FileInfo(path) is { Exists: true } file && length <= (file.Length + BlockSize - 1) / BlockSize * BlockSize;

    static void Overwrite(string path, ReadOnlySpan<byte> content)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Write, FileShare.None, bufferSize: 0);
        file.Write(content);
        file.SetLength(content.Length);
        file.Flush(flushToDisk: true);
    }

    [LibraryImport("libc", EntryPoint = "open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Open(string path, int flags);
}
