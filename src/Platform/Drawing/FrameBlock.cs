using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Emberhold.Platform.Drawing;

/// <summary>What all shaders know about the picture being drawn; laid out like the block "Frame" in their common part.
/// Colours are light here: the square of what they look like.</summary>
[StructLayout(LayoutKind.Sequential)]
struct FrameBlock
{
    public const int MostLights = 8;

    public Matrix4x4 ViewProjection;
    public Matrix4x4 Unproject;
    public Matrix4x4 ShadowMatrix;

    /// <summary>w: seconds, for all that sways and flows.</summary>
    public Vector4 Eye;

    /// <summary>Towards the sun; w: share of its light that shadows leave.</summary>
    public Vector4 SunDirection;
    public Vector4 SunColor;
    public Vector4 AmbientAbove;
    public Vector4 AmbientBelow;
    public Vector4 SkyHigh;

    /// <summary>w: stars.</summary>
    public Vector4 SkyLow;
    public Vector4 SunGlow;
    public Vector4 FogColor;

    /// <summary>Share of what is seen = distance * x + y; mist = height * z + w.</summary>
    public Vector4 Fog;

    /// <summary>x: mist at the floor; y: width of soft shadow edges, as a share of the map.</summary>
    public Vector4 Numbers;
    public Vector4 Wind;

    /// <summary>w: 1 / range².</summary>
    public Lights LightPositions;
    public Lights LightColors;

    [InlineArray(MostLights)]
    public struct Lights
    {
        Vector4 first;
    }
}
