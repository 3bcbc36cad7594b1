using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Xunit;

namespace Emberhold.Game.Tests.Core.Data;

public class DescriptionTests
{
    abstract class Tree(string id, DataNode node) : TypedDescription(id, node);

    sealed class Spruce(string id, DataNode node) : Tree(id, node)
    {
        public int Height { get; } = node.GetInt("height");
    }

    sealed class Birch(string id, DataNode node) : Tree(id, node);

    sealed class Trees : TypeTable<Tree>
    {
        public Trees()
        {
            Add<Spruce>("", "spruce");
            Add<Birch>("birch");
        }
    }

    public DescriptionTests()
    {
        FactoryManager.Init();
        FactoryManager.Factory = FactoryManager.Factory.With(new Trees());
    }

    [Fact]
    public void FamilyPreservesDataOrder()
    {
        var family = JsonReader.ReadNode("""{"b": {"height": 3}, "a": {"type": "birch"}, "c": {"type": "spruce"}}""");
        var trees = Description.CreateTypedDescriptions<Tree>(family);
        Assert.Equal(["b", "a", "c"], trees.Keys);
        Assert.Equal(["", "birch", "spruce"], trees.Values.Select(tree => tree.Type));
        Assert.Equal(3, trees.Get<Spruce>("b").Height);
        Assert.Throws<InvalidCastException>(() => trees.Get<Birch>("b"));
        Assert.Throws<KeyNotFoundException>(() => trees.Get<Tree>("d"));
        Assert.Equal(3, Description.CreateInjectedDescriptions<Tree, Spruce>(family).Get<Spruce>("b").Height);
    }

    [Theory]
    [InlineData("""{"a": {"type": "oak"}}""")]
    [InlineData("""{"a": 1}""")]
    [InlineData("""{"a": {"height": "tall"}}""")]
    public void InvalidRecordFailsTheFamily(string family) =>
        Assert.ThrowsAny<Exception>(() => Description.CreateTypedDescriptions<Tree>(JsonReader.ReadNode(family)));
}
