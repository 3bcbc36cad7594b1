using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core.Data;
using Xunit;

namespace Emberhold.Game.Tests.Core.Data;

public sealed class FactoryBuilderTests : IDisposable
{
    interface IShape;

    sealed class Dot : IShape;

    class Box : IShape
    {
        public Box(DataNode node) => Size = node.GetInt("size");

        public Box(string id, DataNode? node) => Name = $"{id}{node?.Count}";

        public Box(string id, int size) => Name = $"{id}*{size}";

        public int Size { get; }

        public string? Name { get; }
    }

    sealed class BoxAgain(DataNode node) : Box(node);

    sealed class Shapes : TypeTable<IShape>
    {
        public Shapes()
        {
            Add<Dot>("");
            Add<Box>("box", "crate");
        }
    }

    sealed class MoreShapes : TypeTable<IShape>
    {
        public MoreShapes() => Add<BoxAgain>("crate");
    }

    interface ISize;

    sealed class Small : ISize;

    sealed class Large : ISize;

    class Sized<TSize> : IShape
        where TSize : ISize;

    sealed class SmallDisc : Sized<Small>;

    sealed class LargeDisc : Sized<Small>;

    sealed class Discs : TypeTable<IShape, ISize>
    {
        public Discs()
        {
            Add<SmallDisc>("small", "tiny");
            Add<LargeDisc, Large>("large");
            AddRecord<Large>("huge");
        }
    }

    sealed class DotsWithoutSize : TypeTable<IShape, ISize>
    {
        public DotsWithoutSize() => Add<Dot>("dot");
    }

    readonly FactoryBuilder factory = new([new Shapes()]);
    readonly List<string> errors = [];

    public FactoryBuilderTests() => Log.Written += OnLog;

    public void Dispose() => Log.Written -= OnLog;

    void OnLog(LogLevel level, string text) => errors.Add(text);

    [Fact]
    public void BuildSelectsConstructorByArguments()
    {
        Assert.IsType<Dot>(factory.Build<IShape>(""));
        Assert.Equal(3, ((Box)factory.Build<IShape>("box", new DataNode { ["size"] = 3 })).Size);
        Assert.Equal("a1", ((Box)factory.Build<IShape>("crate", "a", new DataNode { ["size"] = 3 })).Name);
        Assert.Equal("a", ((Box)factory.Build<IShape>("box", "a", null)).Name);
        Assert.Equal("a*7", ((Box)factory.Build<IShape>("box", "a", 7)).Name);
        Assert.Empty(errors);
    }

    [Fact]
    public void UnknownKeyThrowsWithoutLogging()
    {
        Assert.Contains("'disc'", Assert.Throws<KeyNotFoundException>(() => factory.Build<IShape>("disc")).Message);
        Assert.Throws<KeyNotFoundException>(() => factory.Build<IDisposable>(""));
        Assert.Empty(errors);
    }

    [Fact]
    public void ConstructorFailureIsLoggedOnceAndRethrown()
    {
        var node = new DataNode { ["size"] = "wide" };
        Assert.Throws<FormatException>(() => factory.Build<IShape>("box", node));
        Assert.Contains("Build key 'box'. Failed to create", Assert.Single(errors));

        errors.Clear();
        Assert.Throws<MissingMethodException>(() => factory.Build<IShape>("", "id", node));
        Assert.Contains(
            "Build key '' of type 'IShape'(Dot) with params count '2' with types: 'String, DataNode, '",
            Assert.Single(errors)
        );
    }

    [Fact]
    public void ConflictingKeyThrows()
    {
        Assert.True(factory.With(new Shapes()).HasVariant<IShape>("crate"));
        Assert.Contains("\"crate\"", Assert.Throws<ArgumentException>(() => factory.With(new MoreShapes())).Message);
    }

    [Fact]
    public void RecordClassFollowsFromTheBaseClassUnlessNamed()
    {
        var factory = this.factory.With(new Discs());
        Assert.IsType<SmallDisc>(factory.Build<IShape>("tiny"));
        Assert.IsType<Small>(factory.Build<ISize>("tiny"));
        Assert.IsType<LargeDisc>(factory.Build<IShape>("large"));
        Assert.IsType<Large>(factory.Build<ISize>("large"));
        Assert.IsType<Large>(factory.Build<ISize>("huge"));
        Assert.False(factory.HasVariant<IShape>("huge"));
        Assert.Throws<ArgumentException>(() => new DotsWithoutSize());
    }

    [Fact]
    public void HasVariantMatchesRegisteredKeys()
    {
        Assert.True(factory.HasVariant<IShape>(""));
        Assert.False(factory.HasVariant<IShape>("disc"));
        Assert.False(factory.HasVariant<IShape>(null));
        Assert.False(factory.HasVariant<IDisposable>(""));
    }
}
