using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players.Resources;

public sealed class ResourcePrice(DataNode node) : Price(node)
{
    [DslField("resource", "resources")]
    public string ResourceId { get; } = node.GetString("resource");

    public int Amount { get; } = node.GetInt("amount");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Resource(ResourceId).GetAmount() >= Amount;

    public override Action? Pay(IEntity entity, IArguments arguments)
    {
        var resource = entity.Resource(ResourceId);
        resource.Add(-Amount);
        return () => resource.Add(Amount);
    }
}

/// <summary>A resource price whose amount is re-evaluated on payment.</summary>
public sealed class ResourceAmountPrice(DataNode node) : Price(node)
{
    [DslField("resource", "resources")]
    public string ResourceId { get; } = node.GetString("resource");

    public IAmount Amount { get; } = node.GetAmount("amount");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var resource = entity.Resource(ResourceId);
        return Amount.Generate(entity, arguments) <= resource.GetAmount();
    }

    public override Action? Pay(IEntity entity, IArguments arguments)
    {
        var resource = entity.Resource(ResourceId);
        var amount = Amount.Generate(entity, arguments);
        resource.Add(-amount);
        return () => resource.Add(amount);
    }
}
