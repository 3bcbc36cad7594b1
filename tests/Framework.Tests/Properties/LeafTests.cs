/*
 * Checks each kind of leaf property through its snapshot, delta and binary form, then its events
 * and a failed write. The Leaves table supplies a prepared leaf with the expected texts, and
 * RecordingStream turns values into text that shows their exact type. One theory takes the same
 * leaf through writing, reset, reading back and an empty stream, so its steps depend on their
 * order.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Tests.Values;
using Emberhold.Framework.Values;
using Xunit;

namespace Emberhold.Framework.Tests.Properties;

public class LeafTests
{
    static readonly ReplicationSettings Settings = new();

    // Leaf, snapshot, delta, bytes, value after reading null, value after reading an empty stream.
    public static TheoryData<IProperty, string, string, string, string, string> Leaves =>
        new()
        {
            { Set(new BoolProperty("", true), false), "false", "false", "C2", "true", "true" },
            { Set(new ByteProperty("", 5), (byte)7), "byte 7", "byte 7", "07", "byte 5", "byte 5" },
            { Set(new ShortProperty("", 5), (short)7), "short 7", "short 7", "0007", "short 5", "short 0" },
            { Set(new IntProperty("", 5), 7), "int 7", "int 7", "00000007", "int 5", "int 0" },
            { Set(new IntProperty("", 5), 5), "null", "int 5", "00000005", "int 5", "int 0" },
            { Set(new LongProperty("", 5), 7L), "long 7", "long 7", "0000000000000007", "long 5", "long 0" },
            { Set(new FloatProperty("", 5), 1f), "float 1", "float 1", "3F800000", "float 5", "float 0" },
            { new FloatProperty("", float.NaN), "null", "float NaN", "FFC00000", "float NaN", "float 0" },
            { Set(new DoubleProperty("", 5), 1d), "double 1", "double 1", "3FF0000000000000", "double 5", "double 0" },
            { Set(new StringProperty(""), "a"), "text 'a'", "text 'a'", "C30000000161", "text absent", "text absent" },
            { new StringProperty(""), "null", "text absent", "C2", "text absent", "text absent" },
            {
                Set(new ByteArrayProperty(""), [1]),
                "bytes 01",
                "bytes 01",
                "C30000000101",
                "bytes absent",
                "bytes absent"
            },
            { Set(new ByteArrayProperty(""), []), "bytes ", "bytes ", "C300000000", "bytes absent", "bytes absent" },
            {
                Set(new ValueProperty(""), new AtomValue("a")),
                "atom a",
                "atom a",
                "C30000000161",
                "text absent",
                "text absent"
            },
            { new ValueProperty(""), "null", "text absent", "C2", "text absent", "text absent" },
        };

    /// <summary>
    /// A snapshot holds null when the value equals the leaf's default, as for the int set to 5 with
    /// default 5, while the delta still holds 5. NaN counts as equal to a NaN default. In the
    /// bytes, C2 stands for an absent text or array and C3 precedes a length, which keeps an empty
    /// array (C300000000) apart from an absent one.
    /// </summary>
    [Theory]
    [MemberData(nameof(Leaves))]
    public void SerializesSnapshotAndDelta(
        IProperty leaf,
        string snapshot,
        string change,
        string bytes,
        string fromNull,
        string fromEmptyStream
    )
    {
        Assert.Equal(snapshot, RecordingStream.Of(leaf.To(Settings)));
        Assert.Equal(change, RecordingStream.Of(leaf.Diff(Settings)));
        var stream = new BinaryWriteStream();
        // A leaf returns true even when nothing was assigned, as in the NaN row; leaving out
        // unchanged leaves is up to the parent's mask.
        Assert.True(leaf.DiffBinary(Settings, stream));
        Assert.Equal(bytes, Convert.ToHexString(stream.ToArray()));

        // Null restores the default, which also makes sure that the next read really brings the
        // value back.
        leaf.From(new NullValue());
        Assert.Equal(fromNull, RecordingStream.Of(leaf.Diff(Settings)));
        leaf.FromBinary(Settings, new BinaryReadStream(stream.ToArray()));
        // The binary form doesn't keep the atom type: atom "a" returns as the byte 61. For other
        // rows the replacement finds nothing.
        Assert.Equal(change.Replace("atom a", "bytes 61"), RecordingStream.Of(leaf.Diff(Settings)));
        // On an empty stream bool and byte fall back to their defaults, but the wider numbers
        // become 0.
        leaf.UpdateBinary(Settings, new BinaryReadStream([]));
        Assert.Equal(fromEmptyStream, RecordingStream.Of(leaf.Diff(Settings)));
    }

    [Fact]
    public void ChangedIsRaisedOncePerCycleAndNotForRemoteUpdates()
    {
        var events = new List<string>();
        var leaf = new IntProperty("a", 5);
        leaf.Changed += sender => events.Add($"{sender.Id} changed");
        leaf.Updated += (old, now) => events.Add($"{old} to {now}");

        // These two assignments belong to one cycle and together raise Changed once.
        leaf.Value = 5;
        leaf.Value = 6;
        // Ending the cycle lets the last assignment raise Changed again.
        leaf.CompleteChanges();
        // Updated is raised even if the incoming value is the same, hence "6 to 6".
        leaf.From(new LongValue(6));
        // "x" is no number, so the leaf returns to its default 5.
        leaf.Update(new StringValue("x"));
        Assert.False(leaf.IsChanged);
        leaf.Value = 7;

        Assert.Equal(["a changed", "6 to 6", "6 to 5", "a changed"], events);
    }

    [Fact]
    public void UnsupportedValueThrowsWithoutWriting()
    {
        var stream = new BinaryWriteStream();
        var leaf = Set(new ValueProperty("a"), new IntValue(1));
        // The type has to be rejected before the first byte, or the stream would keep half a
        // value.
        Assert.Throws<InvalidCastException>(() => leaf.ToBinary(Settings, stream));
        Assert.Empty(stream.ToArray());
    }

    /// <summary>
    /// Returns the leaf so that a table row can create and assign it in one expression.
    /// </summary>
    static PrimitiveProperty<T> Set<T>(PrimitiveProperty<T> leaf, T value)
    {
        leaf.Value = value;
        return leaf;
    }
}
