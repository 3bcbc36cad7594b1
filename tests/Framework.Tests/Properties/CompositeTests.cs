/*
 * Exercises a composite property and its children as one replicated tree. A leaf write marks the
 * composite changed, the binary delta carries a bit mask followed by the marked children, and
 * CompleteChanges ends the cycle by clearing the marks. The tests build the same small Tree,
 * compare its snapshot, delta and bytes, and finally let two trees exchange deltas until they
 * agree.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Xunit;

namespace Emberhold.Framework.Tests.Properties;

public class CompositeTests
{
    static readonly ReplicationSettings Settings = new();

    [Fact]
    public void SnapshotHasAllChildrenAndDeltaOnlyMaskedOnes()
    {
        var tree = new Tree();
        tree.A.Value = 7;
        tree.C.Value = "xy";

        Assert.Equal("[7,null,\"xy\",[null]]", tree.Root.To(Settings).ToString());
        Assert.Equal("[7,False,\"xy\",[0]]", tree.Root.Diff(Settings).ToString());
        // Mask 05 has bits 0 and 2 set, for A and C. Then come the four bytes of 7, and C3 for a
        // present string, its length 2 and the bytes of "xy".
        Assert.Equal("0500000007C3000000027879", Changes(tree.Root, true));
        tree.Root.CompleteChanges();
        // With no change left, DiffBinary returns false but still writes the mask byte.
        Assert.Equal("00", Changes(tree.Root, false));
        Assert.False(tree.A.IsChanged);
    }

    [Fact]
    public void EmptyCompositeWritesNothing()
    {
        var empty = new ArrayProperty("empty");
        Assert.Equal("null", empty.To(Settings).ToString());
        Assert.Equal("[]", empty.Diff(Settings).ToString());
        // Without children the mask has no bytes either.
        Assert.Equal("", Changes(empty, false));
    }

    [Fact]
    public void ShortListResetsRemainingChildrenButIsInvalidAsDelta()
    {
        var tree = new Tree();
        tree.Root.From(new ListValue([new IntValue(1), new BoolValue(true), new StringValue("a")]));
        Assert.Equal("[1,True,\"a\",[0]]", tree.Root.Diff(Settings).ToString());

        var updates = 0;
        tree.Root.Updated += () => updates++;
        // From treats the list as a full state: items missing at the end put their children back
        // to defaults, and the root raises Updated once for the whole read.
        tree.Root.From(new ListValue([new IntValue(2)]));
        Assert.Equal("[2,False,null,[0]]", tree.Root.Diff(Settings).ToString());
        Assert.Equal(1, updates);
        // Update has no such fallback, and a failed call must not raise Updated.
        Assert.Throws<ArgumentOutOfRangeException>(() => tree.Root.Update(new ListValue([new IntValue(3)])));
        Assert.Throws<InvalidCastException>(() => tree.Root.Update(new NullValue()));
        Assert.Equal(1, updates);
    }

    [Fact]
    public void AddingChangedChildMarksParentChanged()
    {
        // The child changes before it has a parent, so AddProperty itself has to take over the
        // mark.
        var child = new IntProperty("a", 0) { Value = 1 };
        var root = new ArrayProperty("root");
        root.AddProperty(child);
        Assert.True(root.IsChanged);
        Assert.Equal("0100000001", Changes(root, true));
    }

    [Fact]
    public void ConcurrentWritesToDifferentLeavesConverge()
    {
        // The fixed seed makes a failing sequence repeatable.
        var random = new Random(1);
        Tree[] sides = [new(), new()];
        for (var cycle = 0; cycle < 500; cycle++)
        {
            // Each side owns some of the leaves, and both write before exchanging deltas.
            foreach (var (side, tree) in sides.Index())
                for (var write = random.Next(4); write > 0; write--)
                    tree.Write(side, random);

            // Side 1 receives a delta while its own writes are still unsent; these must survive,
            // or its own delta would lose them.
            for (var side = 0; side < 2; side++)
            {
                var (from, to) = (sides[side].Root, sides[1 - side].Root);
                var stream = new BinaryWriteStream();
                from.DiffBinary(Settings, stream);
                to.UpdateBinary(Settings, new BinaryReadStream(stream.ToArray()));
            }

            Assert.Equal(sides[0].Root.Diff(Settings).ToString(), sides[1].Root.Diff(Settings).ToString());
            // Marks are cleared after both directions are done, so the next cycle sends new writes
            // only.
            foreach (var tree in sides)
                tree.Root.CompleteChanges();
        }
    }

    static string Changes(IProperty property, bool isChanged)
    {
        var stream = new BinaryWriteStream();
        Assert.Equal(isChanged, property.DiffBinary(Settings, stream));
        return Convert.ToHexString(stream.ToArray());
    }

    sealed class Tree
    {
        public ArrayProperty Root { get; } = new("root");
        public IntProperty A { get; } = new("a", 0);
        public BoolProperty B { get; } = new("b", false);
        public StringProperty C { get; } = new("c");
        public LongProperty Deep { get; } = new("deep", 0);

        public Tree()
        {
            Root.AddProperty(A);
            Root.AddProperty(B);
            Root.AddProperty(C);
            // AddProperty returns the added child, so Deep lands inside "below" and not in the
            // root.
            Root.AddProperty(new ArrayProperty("below")).AddProperty(Deep);
        }

        /// <summary>
        /// Side 0 writes A and Deep, side 1 writes B and C. With no leaf shared, the order of the
        /// two deltas can't decide the result.
        /// </summary>
        public void Write(int side, Random random)
        {
            switch (side, random.Next(2))
            {
                case (0, 0):
                    A.Value = random.Next();
                    break;
                case (0, 1):
                    Deep.Value = random.NextInt64();
                    break;
                case (1, 0):
                    B.Value = random.Next(2) == 0;
                    break;
                default:
                    C.Value = random.Next(3) == 0 ? null : $"{random.Next()}";
                    break;
            }
        }
    }
}
