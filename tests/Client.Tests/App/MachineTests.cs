/*
 * Pins two hardware judgements: whether a graphics card's name proves it weak, and which
 * performance code follows from processor count and shader level.
 */
using Emberhold.Client.App;
using Xunit;

namespace Emberhold.Client.Tests.App;

public class MachineTests
{
    /// <summary>
    /// A name without a usable series number, be it missing or too large for an integer, proves
    /// nothing and gives false.
    /// </summary>
    [Theory]
    [InlineData("Mali-T880", true)]
    [InlineData("Mali-G52 MC2", true)]
    [InlineData("Mali-G57", false)]
    [InlineData("Mali-400 MP", false)]
    [InlineData("Adreno (TM) 506", true)]
    [InlineData("Adreno (TM) 610", true)]
    [InlineData("Adreno (TM) 612", false)]
    [InlineData("Adreno", false)]
    [InlineData("PowerVR Rogue GE8320", true)]
    [InlineData("AMD Radeon RX 580 Series", false)]
    [InlineData("Mali 99999999999999999999", false)]
    [InlineData("", false)]
    public void RecognisesWeakGpusByName(string device, bool isWeak) =>
        Assert.Equal(isWeak, GpuSeries.IsProvenWeak(device));

    /// <summary>
    /// Processors and shader level rise together, so the rows fix only the combined code.
    /// </summary>
    [Theory]
    [InlineData(1, 20, 1)]
    [InlineData(2, 30, 6)]
    [InlineData(4, 39, 12)]
    [InlineData(8, 45, 19)]
    [InlineData(12, 50, 25)]
    public void PerfCodeCombinesCpuAndGpuClass(int processors, int shaderLevel, int code) =>
        Assert.Equal(code, new GameSystemInfo(4000, processors, shaderLevel).DevicePerfCode);
}
