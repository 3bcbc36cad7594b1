namespace Emberhold.EndToEnd;

/// <summary>A temporary data folder for the game, empty or a copy of another.</summary>
sealed class DataFolder : IDisposable
{
    readonly DirectoryInfo home = Directory.CreateTempSubdirectory("emberhold");

    public DataFolder(string? source = null)
    {
        Directory.CreateDirectory(Path);
        if (source is not null)
            Copy(source, Path);
    }

    /// <summary>The value for XDG_DATA_HOME.</summary>
    public string Home => home.FullName;

    public string Path => System.IO.Path.Combine(Home, "Emberhold");

    public string LogPath => System.IO.Path.Combine(Path, "emberhold.log");

    /// <summary>The last lines of the game's log, for the message of a failed test.</summary>
    public string LogEnd => string.Join('\n', ReadLog().TakeLast(10));

    /// <summary>Keeps modification times, one of which is the server's clock.</summary>
    public static void Copy(string source, string target)
    {
        foreach (var file in Directory.GetFiles(source, "*", SearchOption.AllDirectories))
        {
            var copy = new FileInfo(System.IO.Path.Combine(target, System.IO.Path.GetRelativePath(source, file)));
            copy.Directory!.Create();
            File.Copy(file, copy.FullName);
            copy.LastWriteTimeUtc = File.GetLastWriteTimeUtc(file);
        }
    }

    public string[] ReadLog() => File.Exists(LogPath) ? File.ReadAllLines(LogPath) : [];

    public void Dispose() => home.Delete(recursive: true);
}
