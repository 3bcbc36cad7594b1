/*
 * Advances the wind's phases on each fixed step and publishes them with the gust as shader values;
 * the gust also goes to World.Graphics.Wind. OnAwake calls SyncFrequencies and then a step of zero
 * seconds, so the values are set before any time has passed. Later changes to the target
 * frequencies are approached gradually.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Vegetation;

/// <summary>Animates the wind: gusts for the renderer, and wave parameters as global shader values.</summary>
public sealed class FoliageController : Component, IFixedStep
{
    const float MaxFrequencyStep = 0.05f;

    float windTime;
    float bendingTime;
    float grassTime;
    float jitterFrequency;

    /// <summary>Direction in xyz, strength in w.</summary>
    public Vector4 Wind { get; set; } = new(0.85f, 0.075f, 0.4f, 1);

    /// <summary>Takes the direction from the object's forward axis.</summary>
    public bool SyncWindDir { get; init; }

    public float WindFrequency { get; set; } = 0.25f;

    /// <summary>Follows <see cref="WindFrequency"/> in small steps, so that the phase does not jump.</summary>
    public float CurrentWindFrequency { get; private set; }

    public float WaveSizeFoliageShader { get; init; } = 10;

    public float LeafTurbulenceFoliageShader { get; init; } = 4;

    public float WindJitterScaleForGrassshader { get; init; } = 0.15f;

    public float WindMultiplierForGrassshader { get; init; } = 1;

    public float WindJitterFrequencyForGrassshader { get; set; } = 0.25f;

    public float WaveSizeForGrassshader { get; init; } = 1;

    public float DetailDistanceForGrassShader { get; init; } = 40;

    public Color GrassTint { get; init; } = new(0.5f, 0.5f, 0.5f);

    /// <summary>
    /// Restarts the phases from zero and takes over both target frequencies at once, without the
    /// gradual approach.
    /// </summary>
    public void SyncFrequencies()
    {
        windTime = bendingTime = grassTime = 0;
        (CurrentWindFrequency, jitterFrequency) = (WindFrequency, WindJitterFrequencyForGrassshader);
    }

    public void FixedStep(float seconds)
    {
        var values = World.Graphics.Values;
        if (SyncWindDir)
            Wind = new Vector4(Transform.Forward, Wind.W);
        // Adding up increments keeps the phase continuous when the frequency changes: at 0.25 a
        // second adds 0.5.
        windTime += CurrentWindFrequency * seconds * 2;
        bendingTime += seconds;
        grassTime += jitterFrequency * seconds;
        var turbulence = CurrentWindFrequency * LeafTurbulenceFoliageShader + 1;
        // The limit applies per step and is not scaled by seconds, so going from 0.25 to 0.5 takes
        // about five steps.
        CurrentWindFrequency = CurrentWindFrequency.MoveTowards(WindFrequency, MaxFrequencyStep);
        jitterFrequency = jitterFrequency.MoveTowards(WindJitterFrequencyForGrassshader, MaxFrequencyStep);

        var wave = MathF.Sin(windTime);
        // Both wave terms lie between 0 and 1, so the sum runs from 8 to at most 10 and the result
        // from 1 to at most 1.25 times the strength.
        var oscillation =
            (SmoothTriangleWave(wave) + MathF.Pow(SmoothTriangleWave(0.8f * wave), 2) + 8) * 0.125f * Wind.W;
        // Only x and z swing with the oscillation; y and w are just scaled by the multiplier.
        var gust = Wind * new Vector4(oscillation, 1, oscillation, 1) * WindMultiplierForGrassshader;
        values.Set("_Wind", Wind);
        values.Set("_TimeFrequency", new Vector4(windTime, bendingTime, turbulence * 0.375f, turbulence * 0.193f));
        values.Set("_WaveSize", 0.5f / WaveSizeFoliageShader);
        values.Set("_WindJitterScale", WindJitterScaleForGrassshader);
        values.Set("_GrassWind", gust);
        values.Set(
            "_WaveAndDistance",
            new Vector4(grassTime * 0.1f, WaveSizeForGrassshader, Wind.W, DetailDistanceForGrassShader)
        );
        values.Set("_WavingTint", GrassTint);
        World.Graphics.Wind = gust.AsVector3();
    }

    protected override void OnAwake()
    {
        SyncFrequencies();
        FixedStep(0);
    }

    /// <summary>
    /// Repeats with period 1 and stays within 0 and 1: x = 0 gives 0, 0.25 gives 0.5, 0.5 gives 1
    /// and 1 gives 0 again. The cubic rounds off the peaks and troughs.
    /// </summary>
    static float SmoothTriangleWave(float x)
    {
        var t = MathF.Abs(2 * (x + 0.5f - MathF.Floor(x + 0.5f)) - 1);
        return t * t * (3 - 2 * t);
    }
}
