/*
 * Checks the CRC-32 of the customary digits "123456789" and of empty input, which is 0.
 */
using Emberhold.Framework.Codecs;
using Xunit;

namespace Emberhold.Framework.Tests.Codecs;

public class Crc32Tests
{
    [Fact]
    public void MatchesStandardCheckValue()
    {
        Assert.Equal(0xCBF43926, Crc32.Compute("123456789"u8));
        Assert.Equal(0, Crc32.Compute([]));
    }
}
