using Emberhold.Framework.Diagnostics;

namespace Emberhold.Platform.Assets;

/// <summary>
/// Files shipped with the game: static data, texts, curves, shaders and images. Paths have no extension.
/// </summary>
public static class Content
{
    /// <summary>Next to the executable, or in the source tree it was built from.</summary>
    public static string Folder { get; } = Locate();

    /// <summary>Returns null and logs a warning if the file is missing or the path is invalid.</summary>
    public static string? ReadText(string path, string extension) =>
        FindFile(path, extension) is { } file ? File.ReadAllText(file) : null;

    /// <summary>Binary counterpart of <see cref="ReadText"/>.</summary>
    public static byte[]? ReadBytes(string path, string extension) =>
        FindFile(path, extension) is { } file ? File.ReadAllBytes(file) : null;

    /// <summary>Lists files with this extension recursively, sorted, as paths for <see cref="ReadText"/>.</summary>
    public static string[] List(string folder, string extension)
    {
        var full = Path.Combine(Folder, folder);
        if (!AssetPath.IsValid(folder) || !Directory.Exists(full))
            return [];
        var files = Directory.GetFiles(full, $"*{extension}", SearchOption.AllDirectories);
        for (var i = 0; i < files.Length; i++)
            files[i] = Path.GetRelativePath(Folder, files[i])[..^extension.Length].Replace('\\', '/');
        Array.Sort(files, StringComparer.Ordinal);
        return files;
    }

    static string? FindFile(string path, string extension)
    {
        var file = Path.Combine(Folder, path + extension);
        if (AssetPath.IsValid(path) && File.Exists(file))
            return file;
        Log.Warning($"There is no file '{path}{extension}' in {Folder}");
        return null;
    }

    static string Locate()
    {
        var local = Path.Combine(AppContext.BaseDirectory, "content");
        if (Directory.Exists(local))
            return local;
        for (
            var directory = new DirectoryInfo(AppContext.BaseDirectory);
            directory is not null;
            directory = directory.Parent
        )
            if (File.Exists(Path.Combine(directory.FullName, "Emberhold.slnx")))
                return Path.Combine(directory.FullName, "content");
        return local;
    }
}
