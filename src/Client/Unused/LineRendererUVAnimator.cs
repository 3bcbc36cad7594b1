/*
 * Advances a texture offset each frame and writes it, negated, to the line's material.
 */
using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Scrolls a line's texture along the line.</summary>
public sealed class LineRendererUVAnimator(LineRenderer line) : Component, IUpdate
{
    static readonly int TextureTransformId = ShaderValues.Id("_MainTex_ST");

    float offset;

    /// <summary>Texture lengths per second.</summary>
    public float SpeedModifier { get; init; } = 2;

    public void Update()
    {
        // The remainder keeps the offset small however long this runs: 0.9 plus a step of 0.2
        // becomes 0.1.
        offset = (offset + World.Time.Delta * SpeedModifier) % 1;
        line.OwnMaterial().Values.Set(TextureTransformId, new Vector4(1, 1, -offset, 0));
    }
}
