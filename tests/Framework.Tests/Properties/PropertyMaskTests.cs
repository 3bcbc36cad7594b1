/*
 * Tests the bit mask that tells a receiver which children a delta contains. Children are
 * registered under an index, Set and Unset switch their bits, and Write and Read carry the bits
 * across a stream. Reading returns the marked children, while GetIndexes reports the raw
 * positions.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Properties;
using Xunit;

namespace Emberhold.Framework.Tests.Properties;

public class PropertyMaskTests
{
    [Fact]
    public void UnsetClearsOnlyItsOwnBit()
    {
        var mask = Mask(70, out var children);
        // Indexes 65 and 66 lie past the first 64 bits, so clearing one shows that its neighbour
        // and bit 1 stay.
        foreach (var index in (int[])[1, 65, 66])
            mask.Set(children[index]);
        mask.Unset(children[65]);
        Assert.Equal([1, 66], mask.GetIndexes());
        Assert.Equal([children[1], children[66]], children.Where(mask.GetState));
    }

    /// <summary>
    /// Up to 64 children take 1, 2, 4 or 8 bytes, the smallest that fits; beyond that, 8 bytes are
    /// followed by the same choice for the rest. With 70 children, bit 69 is bit 5 of the ninth
    /// byte, hence 20.
    /// </summary>
    [Theory]
    [InlineData(0, "")]
    [InlineData(3, "05")]
    [InlineData(8, "81")]
    [InlineData(9, "0101")]
    [InlineData(16, "8001")]
    [InlineData(17, "00010001")]
    [InlineData(32, "80000001")]
    [InlineData(33, "0000000100000001")]
    [InlineData(64, "8000000000000001")]
    [InlineData(70, "000000000000000120")]
    [InlineData(80, "00000000000000018000")]
    [InlineData(96, "000000000000000180000000")]
    [InlineData(128, "00000000000000018000000000000000")]
    public void EncodedLengthDependsOnChildCount(int size, string hex)
    {
        // The first and the last child changed.
        var mask = Mask(size, out var children);
        if (size > 0)
        {
            mask.Set(children[0]);
            mask.Set(children[^1]);
        }

        var stream = new BinaryWriteStream();
        mask.Write(stream);
        Assert.Equal(hex, Convert.ToHexString(stream.ToArray()));

        // This replaces children with those of the receiving mask, which are the ones Read must
        // return.
        var received = Mask(size, out children).Read(new BinaryReadStream(stream.ToArray()));
        Assert.Equal(size == 0 ? [] : [children[0], children[^1]], received);
    }

    [Fact]
    public void IndexesIncludeEmptySlotsButNotBitsBeyondSize()
    {
        var mask = new PropertyMask(10);
        var child = new IntProperty("a", 0);
        mask.AddProperty(child, 3);
        // FC88 has bits 3, 7 and 10 to 15 set. Bit 7 has no child and the last six exceed size 10.
        Assert.Equal([child], mask.Read(new BinaryReadStream([0xFC, 0x88])));
        Assert.Equal([3, 7], mask.GetIndexes());

        mask.Clear();
        Assert.Empty(mask.GetIndexes());
    }

    [Fact]
    public void RejectsNegativeIndexAndDuplicateId()
    {
        var mask = new PropertyMask();
        Assert.Equal(
            "index < 0",
            Assert.Throws<ArgumentException>(() => mask.AddProperty(new IntProperty("a", 0), -1)).Message
        );
        mask.AddProperty(new IntProperty("a", 0), 0);
        Assert.Throws<ArgumentException>(() => mask.AddProperty(new IntProperty("a", 0), 1));
    }

    /// <summary>
    /// Ids are the index as text, since a mask rejects duplicates.
    /// </summary>
    static PropertyMask Mask(int size, out IProperty[] children)
    {
        var mask = new PropertyMask();
        children = [.. Enumerable.Range(0, size).Select(i => new IntProperty($"{i}", 0))];
        for (var i = 0; i < size; i++)
            mask.AddProperty(children[i], i);
        return mask;
    }
}
