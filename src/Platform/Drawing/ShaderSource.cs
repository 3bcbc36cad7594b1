using System.Text;
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Assets;

namespace Emberhold.Platform.Drawing;

/// <summary>
/// Shader source with vertex and fragment stages in one file. Supports "#pragma keywords" and "#include".
/// </summary>
sealed class ShaderSource
{
    /// <summary>Magenta fallback for shaders that fail to load.</summary>
    public const string Missing = "missing";

    static readonly Dictionary<string, ShaderSource> Loaded = [];

    readonly string text;

    ShaderSource(string name, string text)
    {
        Name = name;
        this.text = text;
        foreach (var line in text.Split('\n'))
            if (line.StartsWith("#pragma keywords"))
                foreach (var keyword in line.Split(' ', StringSplitOptions.RemoveEmptyEntries).Skip(2))
                    Keywords |= Keywords.Of(keyword);
    }

    public string Name { get; }

    /// <summary>Keywords that this shader declares.</summary>
    public Keywords Keywords { get; }

    /// <summary>
    /// Loads and caches a shader. An unknown name is logged once and falls back to <see cref="Missing"/>.
    /// </summary>
    public static ShaderSource Load(string name)
    {
        lock (Loaded)
        {
            if (Loaded.TryGetValue(name, out var source))
                return source;
            if (Read(name) is { } text)
                source = new ShaderSource(name, text);
            else
            {
                Log.Error($"Unknown shader {name}");
                source =
                    name == Missing ? throw new FileNotFoundException("The shader folder is missing") : Load(Missing);
            }
            return Loaded[name] = source;
        }
    }

    public string Write(string part, Keywords keywords)
    {
        var whole = new StringBuilder("#version 330 core\n#define ").Append(part).Append('\n');
        foreach (var keyword in keywords.Names())
            whole.Append("#define ").Append(keyword).Append('\n');
        return whole.Append(text).ToString();
    }

    static string? Read(string name)
    {
        if (Content.ReadText($"shaders/{name}", ".glsl") is not { } text)
            return null;
        var lines = text.Split('\n');
        for (var i = 0; i < lines.Length; i++)
            if (lines[i].StartsWith("#include "))
                lines[i] = Include(lines[i][9..].Trim()) ?? throw new InvalidDataException($"{name}: {lines[i]}");
        return string.Join('\n', lines);
    }

    /// <summary>A name with a folder is that of a whole shader.</summary>
    static string? Include(string name) => Read(name.Contains('/') ? name : $"include/{name}");
}
