using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules.Randoms;
using Xunit;

namespace Emberhold.Game.Tests.Model;

public sealed class EntityTests : IDisposable
{
    readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void PartsAreFoundByNameAndType()
    {
        var camp = new TestEntity("camp", game.Context);
        var tent = camp.Add("tent", new TestEntity("tent", game.Context));
        Assert.Same(tent, camp.Get<TestEntity>("tent"));
        Assert.Throws<ArgumentException>(() => camp.Add("tent", tent));
        Assert.Throws<KeyNotFoundException>(() => camp.Get<IEntity>("fire"));
        Assert.Null(camp.TryGet<IEntity>("fire"));
        Assert.Throws<InvalidCastException>(() => camp.TryGet<RandomModels>("tent"));
        Assert.Same(camp, camp.Exchange("tent", camp));
        Assert.Same(camp, camp.Get<IEntity>("tent"));
    }

    [Fact]
    public void ContextArgumentsTrackTheCurrentPlayer()
    {
        foreach (var id in (string[])["first", "second"])
        {
            game.Context.Player = new TestEntity(id, game.Context);
            Assert.Equal(id, game.Context.Arguments.GetEntity("player")!.Id);
            Assert.Same(game.Context.Arguments, game.Context.Arguments);
        }
        game.Context.Player = null;
        Assert.Throws<InvalidOperationException>(() => game.Context.Arguments);
    }
}
