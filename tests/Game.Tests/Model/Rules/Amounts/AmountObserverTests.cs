using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;
using Xunit;

namespace Emberhold.Game.Tests.Model.Rules.Amounts;

public sealed class AmountObserverTests : IDisposable
{
    readonly TestGame game = new(
        """{"amounts": {"wood": {"type": "stock"}}}""",
        new StockTypes(),
        new StockObserverTypes()
    );
    readonly List<double> log = [];

    public void Dispose() => game.Dispose();

    [Fact]
    public void NotifiesWhenAnOperandChanges()
    {
        var amount = Description.BuildTypedDescription<IAmount>(
            JsonReader.ReadNode(
                """
                {"type": "sum", "amounts": [
                    {"type": "single", "amount": 100},
                    {"type": "negative", "amount": {"type": "external", "id": "wood"}},
                    {"type": "mult", "first": {"type": "stock"}, "second": {"type": "single", "amount": 3}}
                ]}
                """
            )
        );
        Stock.Set(5);
        var observer = amount.Observe(game.Player);
        observer.Changed += (_, value) => log.Add(value);
        Stock.Set(6);
        observer.Attach();
        Assert.Equal(112, observer.Get());
        Assert.Empty(log);

        Stock.Set(7);
        Assert.Equal([114, 114], log);
        observer.Detach();
        Stock.Set(8);
        Assert.Equal(2, log.Count);
        Assert.Equal(116, observer.Get());
    }

    [Fact]
    public void APlainNumberCanBeObserved() => Assert.Equal(1, new SimpleAmount(1).Observe(game.Player).Get());

    /// <summary>An amount whose value the test sets.</summary>
    public sealed class Stock(DataNode node) : Amount(node)
    {
        static double stock;

        public static event Action? Changed;

        public static void Set(double value)
        {
            stock = value;
            Changed?.Invoke();
        }

        public override double Generate(IEntity entity, IArguments arguments) => stock;
    }

    public sealed class StockObserver(IEntity entity, Stock amount) : AmountObserver(entity, amount)
    {
        public override void Attach() => Stock.Changed += CallChanged;

        public override void Detach() => Stock.Changed -= CallChanged;
    }

    sealed class StockTypes : TypeTable<IAmount>
    {
        public StockTypes() => Add<Stock>("stock");
    }

    sealed class StockObserverTypes : TypeTable<IAmountObserver>
    {
        public StockObserverTypes() => Add<StockObserver>("stock");
    }
}
