using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Scrolls an image's texture endlessly. The image needs a material with the <see cref="Shader"/> shader.</summary>
public sealed class ParalaxEffect(Image image) : Component, IStart, IUpdate
{
    public const string Shader = "widget_scroll";

    static readonly int TextureTransformId = ShaderValues.Id("_MainTex_ST");

    /// <summary>Seconds per texture width.</summary>
    public float Period { get; init; } = 50;

    /// <summary>From 0 down to -1, in texture widths.</summary>
    public float Offset { get; private set; }

    // Other images may share the material.
    public void Start() => image.Material = image.Material?.Copy();

    public void Update()
    {
        Offset = (Offset - World.Time.Delta / Period) % 1;
        image.Material?.Values.Set(TextureTransformId, new Vector4(1, 1, Offset, 0));
    }
}
