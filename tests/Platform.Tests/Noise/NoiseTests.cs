using System.Numerics;
using Emberhold.Platform.Noise;
using Xunit;

namespace Emberhold.Platform.Tests.Noise;

public class NoiseTests
{
    // Gradient noise is zero at lattice points in all six octaves, which leaves only the constant terms weighted 1,
    // 1/2, 1/4 and so on.
    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 0.5f - 1.96875f)]
    [InlineData(2, 1.96875f * 1.25f - 1)]
    public void NoiseHasKnownLatticeValuesAndIsContinuous(int kind, float whole)
    {
        var noise = new[] { CoherentNoise.Perlin, CoherentNoise.Billow, CoherentNoise.Ridged }[kind];
        Assert.Equal(whole, noise.At(new Vector3(3, -7, 12)), 1e-5f);
        var (lowest, highest, steepest) = (0f, 0f, 0f);
        var before = noise.At(Vector3.Zero);
        for (var x = 0f; x < 200; x += 1 / 256f)
        {
            var value = noise.At(new Vector3(x, 0.3f, x * 0.41f));
            (lowest, highest) = (MathF.Min(lowest, value), MathF.Max(highest, value));
            steepest = x == 0 ? 0 : MathF.Max(steepest, MathF.Abs(value - before));
            before = value;
        }
        Assert.InRange(highest - lowest, 1, 3.5f);
        Assert.InRange(steepest, 0.001f, 0.15f);
    }

    [Theory]
    [InlineData(NoiseType.Checker)]
    [InlineData(NoiseType.Voronoi)]
    public void CellNoiseIsConstantWithinACell(NoiseType type)
    {
        var noise = CoherentNoise.GetNoise(type);
        Assert.Equal(noise.At(new Vector3(0.2f)), noise.At(new Vector3(0.21f)));
        Assert.NotEqual(noise.At(new Vector3(0.2f)), noise.At(new Vector3(1.2f, 0.2f, 0.2f)));
    }

    [Fact]
    public void SwayIsContinuousAndCoversItsRange()
    {
        var (lowest, highest, steepest) = (1f, 0f, 0f);
        for (var time = 0f; time < 300; time += 1 / 64f)
        {
            var value = CoherentNoise.Sway(time, 0.5f);
            (lowest, highest) = (MathF.Min(lowest, value), MathF.Max(highest, value));
            steepest = MathF.Max(steepest, MathF.Abs(CoherentNoise.Sway(time + 1 / 64f, 0.5f) - value));
        }
        Assert.InRange(lowest, 0, 0.25f);
        Assert.InRange(highest, 0.75f, 1);
        Assert.InRange(steepest, 0.001f, 0.04f);
        Assert.Equal(0.5f, CoherentNoise.Sway(7, -3), 1e-5f);
    }
}
