using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.ModelViews;
using Xunit;

namespace Emberhold.Game.Tests.Model;

public class EntityTests
{
    readonly EntityContext context = new(new GameManagerModelView(), new TsNow(0, 0));

    [Fact]
    public void PartsAreFoundByNameAndType()
    {
        var camp = new Camp("camp", context);
        var tent = camp.Add("tent", new Camp("tent", context));
        Assert.Same(tent, camp.Get<Camp>("tent"));
        Assert.Throws<ArgumentException>(() => camp.Add("tent", tent));
        Assert.Throws<KeyNotFoundException>(() => camp.Get<Camp>("fire"));
        Assert.Null(camp.TryGet<Camp>("fire"));
        Assert.Throws<InvalidCastException>(() => camp.TryGet<Other>("tent"));
        Assert.Same(camp, camp.Exchange("tent", camp));
        Assert.Same(camp, camp.Get<Camp>("tent"));
    }

    [Fact]
    public void TheArgumentsOfAllKnowThePresentPlayer()
    {
        Assert.Throws<InvalidOperationException>(() => context.Arguments);
        foreach (var id in (string[])["first", "second"])
        {
            context.Player = new Camp(id, context);
            Assert.Equal(id, context.Arguments.GetEntity("player")!.Id);
            Assert.Same(context.Arguments, context.Arguments);
        }
    }

    sealed class Camp(string id, EntityContext context) : Entity(id, context)
    {
        public T Add<T>(string key, T part)
            where T : class, IModel => AddProperty(key, part);

        public T Exchange<T>(string key, T part)
            where T : class, IModel => ExchangeProperty(key, part);

        public override void Serialize(ISerializeWriter writer) => writer.WriteValue(Id);
    }

    abstract class Other : IModel
    {
        public abstract bool IsSerializable { get; }

        public abstract void Serialize(ISerializeWriter writer);
    }
}
