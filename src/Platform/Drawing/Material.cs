using Emberhold.Framework.Numbers;

namespace Emberhold.Platform.Drawing;

/// <summary>How a surface mixes with what is behind it.</summary>
public enum Blend
{
    /// <summary>Hides it.</summary>
    Solid,

    /// <summary>Lets it through by its opacity; drawn after all solid things, the farthest first.</summary>
    Clear,

    /// <summary>Adds its light to it: fire, sparks, beams.</summary>
    Glow,
}

public enum Sides
{
    Front,
    Back,
    Both,
}

/// <summary>
/// What a surface looks like: a shader by name, its values and switches. Shared by all that use it;
/// <see cref="Renderer.OwnMaterial"/> makes a private one.
/// </summary>
public sealed class Material(string shader, string name = "")
{
    static readonly int ColorId = ShaderValues.Id("_Color");
    static readonly int MainTextureId = ShaderValues.Id("_MainTex");
    static readonly int GlowId = ShaderValues.Id("_EmitValue");
    static int lastId;

    Dictionary<string, string>? tags;

    /// <summary>Never changes and is never used twice.</summary>
    public int Id { get; } = Interlocked.Increment(ref lastId);

    public string Name { get; set; } = name;

    /// <summary>The name of a file among the shaders.</summary>
    public string Shader
    {
        get;
        set
        {
            field = value;
            Source = null;
        }
    } = shader;

    internal ShaderSource? Source { get; set; }

    public ShaderValues Values { get; } = new();

    public Blend Blend { get; set; }

    public Sides Shows { get; set; } = Sides.Front;

    /// <summary>Hidden by what stands before it.</summary>
    public bool TestsDepth { get; set; } = true;

    /// <summary>
    /// Seen only where something drawn before hides it: the outline of a hero behind a tree. Its <see cref="Order"/> lies
    /// between that of the trees and that of the hero, who would shine through himself otherwise.
    /// </summary>
    public bool IsOutline { get; set; }

    /// <summary>Lower ones are drawn earlier, within solid and within clear things.</summary>
    public int Order { get; set; }

    public Color Color
    {
        get => Values.TryGet(ColorId, out var color, out _) ? (Color)color : Color.White;
        set => Values.Set(ColorId, value);
    }

    public Texture? Texture
    {
        get => Values.GetTexture(MainTextureId);
        set => Values.Set(MainTextureId, value);
    }

    /// <summary>How much of its own colour it shines with, whatever the light.</summary>
    public float Glow
    {
        get => Values.GetFloat(GlowId);
        set => Values.Set(GlowId, value);
    }

    internal Keywords Keywords { get; private set; }

    /// <summary>Switches a part of the shader on or off.</summary>
    public void SetKeyword(string keyword, bool on) => Keywords = Keywords.With(keyword, on);

    public bool HasKeyword(string keyword) => Keywords.Has(keyword);

    /// <summary>What a camera that draws only marked things asks for.</summary>
    public void SetTag(string tag, string value) => (tags ??= [])[tag] = value;

    public string? GetTag(string tag) => tags?.GetValueOrDefault(tag);

    /// <summary>Another one that looks the same and can be changed alone.</summary>
    public Material Copy()
    {
        var copy = new Material(Shader, Name)
        {
            Blend = Blend,
            Shows = Shows,
            TestsDepth = TestsDepth,
            IsOutline = IsOutline,
            Order = Order,
            Keywords = Keywords,
            tags = tags is null ? null : new Dictionary<string, string>(tags),
        };
        copy.Values.CopyFrom(Values);
        return copy;
    }
}
