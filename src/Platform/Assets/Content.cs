using Emberhold.Framework.Diagnostics;

namespace Emberhold.Platform.Assets;

/// <summary>The files that come with the game: static data, texts, curves, shader sources, pictures. Named without their ending.</summary>
public static class Content
{
    /// <summary>Beside the program, or in the source tree that it was built in.</summary>
    public static string Folder { get; } = Locate();

    /// <summary>None when there is no such file, or the path could lead out of the folder; the log tells.</summary>
    public static string? ReadText(string path, string ending) =>
        FindFile(path, ending) is { } file ? File.ReadAllText(file) : null;

    /// <summary>The same for what is no text.</summary>
    public static byte[]? ReadBytes(string path, string ending) =>
        FindFile(path, ending) is { } file ? File.ReadAllBytes(file) : null;

    /// <summary>The files with this ending anywhere below a folder, as paths that <see cref="ReadText"/> takes, sorted.</summary>
    public static string[] List(string folder, string ending)
    {
        var full = Path.Combine(Folder, folder);
        if (!AssetPath.IsValid(folder) || !Directory.Exists(full))
            return [];
        var files = Directory.GetFiles(full, $"*{ending}", SearchOption.AllDirectories);
        for (var i = 0; i < files.Length; i++)
            files[i] = Path.GetRelativePath(Folder, files[i])[..^ending.Length].Replace('\\', '/');
        Array.Sort(files, StringComparer.Ordinal);
        return files;
    }

    static string? FindFile(string path, string ending)
    {
        var file = Path.Combine(Folder, path + ending);
        if (AssetPath.IsValid(path) && File.Exists(file))
            return file;
        Log.Warning($"There is no file '{path}{ending}' in {Folder}");
        return null;
    }

    static string Locate()
    {
        var beside = Path.Combine(AppContext.BaseDirectory, "content");
        if (Directory.Exists(beside))
            return beside;
        for (var above = new DirectoryInfo(AppContext.BaseDirectory); above is not null; above = above.Parent)
            if (File.Exists(Path.Combine(above.FullName, "Emberhold.slnx")))
                return Path.Combine(above.FullName, "content");
        return beside;
    }
}
