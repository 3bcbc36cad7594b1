using System.Numerics;
using Emberhold.Game.Model.Locations;
using Emberhold.Platform.Noise;

namespace Emberhold.Client.Scene.Locations.Terrain;

/// <summary>
/// The three noise fields of a location. A (ridged) and B (billow) colour the ground and rank placement points; C (Perlin)
/// shapes swamps.
/// </summary>
public sealed class LocationControllerGeneratorNoise(LocationModel location)
{
    /// <summary>Both roughly 0 to 1.</summary>
    public (float A, float B) GetRiggedBillowValue(Vector3 position)
    {
        var a = GetRiggedValue(position);
        var b = (CoherentNoise.Billow.At(location.NoiseShiftB + position * location.NoiseScaleB) + 1) / 2 * (1 - a);
        return (a, b);
    }

    /// <summary>A alone, at half the cost.</summary>
    public float GetRiggedValue(Vector3 position) =>
        (CoherentNoise.Ridged.At(location.NoiseShiftA + position * location.NoiseScaleA) + 1) / 2;

    /// <summary>Roughly -4 to 4.</summary>
    public float GetSwampValue(Vector3 position) =>
        CoherentNoise.Perlin.At(location.NoiseShiftC + position * location.NoiseScaleC) * 4;
}
