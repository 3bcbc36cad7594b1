using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Emberhold.Platform.Drawing;

/// <summary>Per-view uniforms, matching the "Frame" block in common.glsl. Colours are linear.</summary>
[StructLayout(LayoutKind.Sequential)]
struct FrameBlock
{
    public const int MaxLights = 8;

    public Matrix4x4 ViewProjection;
    public Matrix4x4 Unproject;
    public Matrix4x4 ShadowMatrix;

    /// <summary>w: time in seconds.</summary>
    public Vector4 Eye;

    /// <summary>Direction towards the sun; w: fraction of sunlight left in shadow.</summary>
    public Vector4 SunDirection;
    public Vector4 SunColor;
    public Vector4 AmbientAbove;
    public Vector4 AmbientBelow;
    public Vector4 SkyHigh;

    /// <summary>w: stars.</summary>
    public Vector4 SkyLow;
    public Vector4 SunGlow;
    public Vector4 FogColor;

    /// <summary>Visibility = distance * x + y; height fog = height * z + w.</summary>
    public Vector4 Fog;

    /// <summary>x: height fog density; y: soft shadow width in UV units.</summary>
    public Vector4 Parameters;
    public Vector4 Wind;

    /// <summary>w: 1 / range².</summary>
    public Lights LightPositions;
    public Lights LightColors;

    [InlineArray(MaxLights)]
    public struct Lights
    {
        Vector4 first;
    }
}
