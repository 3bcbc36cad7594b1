using System.Text;
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Assets;

namespace Emberhold.Platform.Drawing;

/// <summary>
/// The text of a shader from the game's shader folder, vertex and fragment part in one file. It names its switches in a
/// line "#pragma keywords"; "#include" puts another file in its place.
/// </summary>
sealed class ShaderSource
{
    /// <summary>Stands in for a shader that cannot be used, in a colour that nobody overlooks.</summary>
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

    /// <summary>Those that make a difference to it.</summary>
    public Keywords Keywords { get; }

    /// <summary>A name that is no shader is said once, and <see cref="Missing"/> takes its place.</summary>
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
                Log.Error($"No shader is called {name}");
                source = name == Missing ? throw new FileNotFoundException("The shaders are gone") : Load(Missing);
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
                lines[i] = Read(lines[i][9..].Trim()) ?? throw new InvalidDataException($"{name}: {lines[i]}");
        return string.Join('\n', lines);
    }
}
