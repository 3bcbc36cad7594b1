/*
 * Checks that MD5 and CRC-32 come out the same for a text and for a file holding it, and match
 * known digests.
 */
using Emberhold.Framework.Files;
using Xunit;

namespace Emberhold.Framework.Tests.Files;

public sealed class HashCalculatorTests : IDisposable
{
    readonly string path = Path.GetTempFileName();

    public void Dispose() => File.Delete(path);

    [Theory]
    [InlineData("123456789", "255c53cd02b1ada258a80ce31b4f609b", 0xCBF43926)]
    [InlineData("Fl\u00efnt", "a39f1517d555a6928425c19ea66e771c", 0x2ECB7A27u)]
    public void TextAndItsFileGiveTheStandardDigests(string text, string md5, uint crc)
    {
        // WriteAllText writes UTF-8 without a byte order mark. The second text has 5 characters
        // but 6 bytes, so hashing it in another encoding would give different digests.
        File.WriteAllText(path, text);
        Assert.Equal(md5, Convert.ToHexStringLower(HashCalculator.CalculateMd5Hash(text)));
        Assert.Equal(md5, Convert.ToHexStringLower(HashCalculator.CalculateFileMd5Hash(path)));
        Assert.Equal((crc, crc), (HashCalculator.Crc32(text), HashCalculator.Crc32File(path)));
    }
}
