using System.Text;
using Emberhold.Framework.Files;

namespace Emberhold.Framework.Diagnostics;

/// <summary>
/// Size-limited, owner-only log file. When it is full it replaces "name.old" and starts again. Lines are not buffered, so
/// a crash loses none. Not thread-safe: <see cref="Log"/> serializes the calls.
/// </summary>
public sealed class LogFile(string path, long maxBytes = 2 << 20) : IDisposable
{
    FileStream? stream;
    bool isClosed;

    /// <summary>Never throws: after an I/O error it warns on the terminal once and stops writing.</summary>
    public void WriteLine(string line)
    {
        if (isClosed)
            return;
        try
        {
            var bytes = Encoding.UTF8.GetBytes(line + '\n');
            stream ??= Open();
            if (stream.Position > 0 && stream.Position + bytes.Length > maxBytes)
            {
                stream.Dispose();
                File.Move(path, path + ".old", overwrite: true);
                stream = Open();
            }
            stream.Write(bytes);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.WriteToTerminal($"Cannot write the log file {path}: {exception.Message}");
            Dispose();
        }
    }

    public void Dispose()
    {
        isClosed = true;
        stream?.Dispose();
    }

    FileStream Open()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var options = new FileStreamOptions
        {
            Mode = FileMode.Append,
            Access = FileAccess.Write,
            BufferSize = 0,
        };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return UnreadableFile.OpenOrReplace(path, options);
    }
}
