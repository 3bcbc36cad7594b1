/*
 * Checks that a DataNode keeps its keys in insertion order through overwriting, removal and adding
 * again, and that wrong use throws. The same steps run on a small and a large node, since the two
 * find their keys differently.
 */
using Emberhold.Framework.Data;
using Xunit;

namespace Emberhold.Framework.Tests.Data;

public class DataNodeTests
{
    /// <summary>Covers both the linear search of small nodes and the index of large ones.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(40)]
    public void PreservesInsertionOrderAcrossRemovals(int count)
    {
        var node = new DataNode();
        for (var i = 0; i < count; i++)
            node.Add($"k{i}", i);
        // Overwriting keeps k0 in first place, whereas k1, removed and set again, moves to the
        // end. With three entries the order becomes k0, k2, k1.
        node["k0"] = "changed";
        Assert.True(node.Remove("k1"));
        Assert.False(node.Remove("k1"));
        node["k1"] = "back";

        Assert.Equal([0, .. Enumerable.Range(2, count - 2), 1], node.Keys.Select(key => int.Parse(key[1..])));
        Assert.Equal("changed", node["k0"]);
        Assert.Equal("back", node["k1"]);
        Assert.Equal(count - 1, node[$"k{count - 1}"]);
        // Add refuses an existing key where the indexer would overwrite it; both exceptions must
        // name the key.
        Assert.Contains("k0", Assert.Throws<ArgumentException>(() => node.Add("k0", 1)).Message);
        Assert.Contains("other", Assert.Throws<KeyNotFoundException>(() => node["other"]).Message);
    }

    [Fact]
    public void ModifyingDuringEnumerationThrows() =>
        Assert.Throws<InvalidOperationException>(() =>
        {
            // Two entries, so the loop has to advance once more after the first removal, and that
            // step must throw.
            var node = new DataNode { ["a"] = 1, ["b"] = 2 };
            foreach (var (key, _) in node)
                node.Remove(key);
        });
}
