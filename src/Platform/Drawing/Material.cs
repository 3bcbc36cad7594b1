using Emberhold.Framework.Numbers;

namespace Emberhold.Platform.Drawing;

/// <summary>Blend mode.</summary>
public enum Blend
{
    /// <summary>Opaque.</summary>
    Opaque,

    /// <summary>Alpha-blended; drawn after opaque geometry, back to front.</summary>
    Transparent,

    /// <summary>Additive: fire, sparks, beams.</summary>
    Additive,
}

public enum Sides
{
    Front,
    Back,
    Both,
}

/// <summary>
/// A shader name with its values and keywords. Shared between renderers; <see cref="Renderer.OwnMaterial"/> makes a
/// private copy.
/// </summary>
public sealed class Material(string shader, string name = "")
{
    static readonly int ColorId = ShaderValues.Id("_Color");
    static readonly int MainTextureId = ShaderValues.Id("_MainTex");
    static readonly int GlowId = ShaderValues.Id("_EmitValue");
    static int lastId;

    Dictionary<string, string>? tags;

    /// <summary>Unique and stable.</summary>
    public int Id { get; } = Interlocked.Increment(ref lastId);

    public string Name { get; set; } = name;

    /// <summary>File name in the shader folder.</summary>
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

    public Sides VisibleSides { get; set; } = Sides.Front;

    public bool TestsDepth { get; set; } = true;

    /// <summary>
    /// Draws only where occluded, as a silhouette. Its <see cref="Order"/> must lie between the occluders' and the
    /// character's, or the character shows through itself.
    /// </summary>
    public bool IsOutline { get; set; }

    /// <summary>Lower values draw first, within the opaque and the transparent pass.</summary>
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

    /// <summary>Emission, as a multiple of the albedo.</summary>
    public float Glow
    {
        get => Values.GetFloat(GlowId);
        set => Values.Set(GlowId, value);
    }

    internal Keywords Keywords { get; private set; }

    public void SetKeyword(string keyword, bool on) => Keywords = Keywords.With(keyword, on);

    public bool HasKeyword(string keyword) => Keywords.Has(keyword);

    /// <summary>Tags select materials for cameras with a replacement shader.</summary>
    public void SetTag(string tag, string value) => (tags ??= [])[tag] = value;

    public void RemoveTag(string tag) => tags?.Remove(tag);

    public string? GetTag(string tag) => tags?.GetValueOrDefault(tag);

    public Material Copy()
    {
        var copy = new Material(Shader, Name)
        {
            Blend = Blend,
            VisibleSides = VisibleSides,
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
