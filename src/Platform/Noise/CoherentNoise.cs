using System.Numerics;
using System.Runtime.InteropServices;

namespace Emberhold.Platform.Noise;

/// <summary>
/// Chance that changes gently from place to place and is the same on every machine: what ground, grass and woods follow.
/// Each metre has its own hills, with ever smaller ones on them; whoever wants wider ones scales the place.
/// </summary>
public sealed unsafe partial class CoherentNoise
{
    /// <summary>Several times what the largest of the library's classes takes.</summary>
    const int Size = 1024;

    const int StandardQuality = 1;

    const string Library = "libnoise.so.0";

    readonly void* module = NativeMemory.AllocZeroed(Size);
    readonly delegate* unmanaged<void*, double, double, double, double> valueAt;

    /// <param name="name">Of a class in the library, as compilers write it.</param>
    CoherentNoise(string name)
    {
        var library = NativeLibrary.Load(Library);
        var construct = (delegate* unmanaged<void*, void>)
            NativeLibrary.GetExport(library, $"_ZN5noise6module{name}C1Ev");
        valueAt = (delegate* unmanaged<void*, double, double, double, double>)
            NativeLibrary.GetExport(library, $"_ZNK5noise6module{name}8GetValueEddd");
        construct(module);
    }

    /// <summary>Rolling country.</summary>
    public static CoherentNoise Perlin { get; } = new("6Perlin");

    /// <summary>Round bumps with narrow valleys between them.</summary>
    public static CoherentNoise Billow { get; } = new("6Billow");

    /// <summary>Sharp crests.</summary>
    public static CoherentNoise Ridged { get; } = new("11RidgedMulti");

    /// <summary>From -1 to 1, now and then a little beyond.</summary>
    public float At(Vector3 place) => (float)valueAt(module, place.X, place.Y, place.Z);

    /// <summary>From 0 to 1 without small hills: for what trembles and sways, with the time as one of the numbers.</summary>
    public static float Sway(float x, float y) =>
        Math.Clamp((float)GradientNoise(x, y, 0, 0, StandardQuality) / 2 + 0.5f, 0, 1);

    [LibraryImport(Library, EntryPoint = "_ZN5noise23GradientCoherentNoise3DEdddiNS_12NoiseQualityE")]
    internal static partial double GradientNoise(double x, double y, double z, int seed, int quality);
}
