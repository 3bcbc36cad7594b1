using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Items.Rules;

/// <summary>A price in items, taken from the bag first and then from the equipment.</summary>
public sealed class InventoryStacksPrice(DataNode node) : Price(node)
{
    [DslField("stacks", "inventory_stacks")]
    public IReadOnlyDictionary<string, int> Stacks { get; } = node.GetIntDictionary("stacks");

    readonly IAmount modifier = node.GetAmount("modifier", 1);

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var payer = entity.CarrierFor(Type);
        var factor = modifier.Generate(entity, arguments);
        foreach (var (id, amount) in Stacks)
            if (payer.OwnedAmount(id) < Needed(amount, factor))
                return false;
        return true;
    }

    public override Action? Pay(IEntity entity, IArguments arguments)
    {
        var payer = entity.CarrierFor(Type);
        var factor = modifier.Generate(entity, arguments);
        Action? refund = null;
        foreach (var (id, amount) in Stacks)
        {
            var needed = Needed(amount, factor);
            var fromBag = Math.Min(payer.Bag().StackAmount(id), needed);
            refund += payer.Bag().Take(id, fromBag);
            refund += payer.Equipment().Take(id, needed - fromBag);
        }
        return refund;
    }

    static int Needed(int amount, double factor) => Math.Floor(factor * amount).ToInt();
}
