using System.Numerics;
using System.Runtime.InteropServices;

namespace Emberhold.Platform.Noise;

public enum NoiseType
{
    Billow,
    Checker,
    Perlin,
    RiggedMultifractal,
    Voronoi,
}

/// <summary>
/// Fractal gradient noise, identical on every machine. The base frequency is one cycle per metre; scale the position
/// for broader features.
/// </summary>
public sealed unsafe partial class CoherentNoise
{
    /// <summary>Allocation size, several times that of the library's largest class.</summary>
    const int Size = 1024;

    const int StandardQuality = 1;

    const string Library = "libnoise.so.0";

    readonly void* module = NativeMemory.AllocZeroed(Size);
    readonly delegate* unmanaged<void*, double, double, double, double> valueAt;

    /// <param name="name">Mangled C++ class name.</param>
    CoherentNoise(string name)
    {
        var library = NativeLibrary.Load(Library);
        var construct = (delegate* unmanaged<void*, void>)
            NativeLibrary.GetExport(library, $"_ZN5noise6module{name}C1Ev");
        valueAt = (delegate* unmanaged<void*, double, double, double, double>)
            NativeLibrary.GetExport(library, $"_ZNK5noise6module{name}8GetValueEddd");
        construct(module);
    }

    /// <summary>Smooth, rolling noise.</summary>
    public static CoherentNoise Perlin { get; } = new("6Perlin");

    /// <summary>Rounded bumps with narrow valleys.</summary>
    public static CoherentNoise Billow { get; } = new("6Billow");

    /// <summary>Sharp ridges.</summary>
    public static CoherentNoise Ridged { get; } = new("11RidgedMulti");

    static CoherentNoise Checker { get; } = new("12Checkerboard");

    static CoherentNoise Voronoi { get; } = new("7Voronoi");

    /// <summary>Returns noise of a kind with the library's defaults; an unknown kind gives ridges.</summary>
    public static CoherentNoise GetNoise(NoiseType type) =>
        type switch
        {
            NoiseType.Billow => Billow,
            NoiseType.Checker => Checker,
            NoiseType.Perlin => Perlin,
            NoiseType.Voronoi => Voronoi,
            _ => Ridged,
        };

    /// <summary>Returns roughly -1 to 1; peaks may slightly exceed that.</summary>
    public float At(Vector3 position) => (float)valueAt(module, position.X, position.Y, position.Z);

    /// <summary>Single-octave noise from 0 to 1, for flicker and sway with time as one coordinate.</summary>
    public static float Sway(float x, float y) =>
        Math.Clamp((float)GradientNoise(x, y, 0, 0, StandardQuality) / 2 + 0.5f, 0, 1);

    [LibraryImport(Library, EntryPoint = "_ZN5noise23GradientCoherentNoise3DEdddiNS_12NoiseQualityE")]
    internal static partial double GradientNoise(double x, double y, double z, int seed, int quality);
}
