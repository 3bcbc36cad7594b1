using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules;

public abstract class Price(DataNode node) : IPrice
{
    public string Type { get; } = node.GetString("type");

    public abstract bool Check(IEntity entity, IArguments arguments);

    public abstract Action? Pay(IEntity entity, IArguments arguments);
}

public sealed class FreePrice(DataNode node) : Price(node)
{
    public override bool Check(IEntity entity, IArguments arguments) => true;

    public override Action? Pay(IEntity entity, IArguments arguments) => null;
}

public sealed class ImpossiblePrice(DataNode node) : Price(node)
{
    public override bool Check(IEntity entity, IArguments arguments) => false;

    public override Action? Pay(IEntity entity, IArguments arguments) =>
        throw new InvalidOperationException("An impossible price cannot be paid.");
}

/// <summary>Several prices paid in order. The check short-circuits on the first unaffordable one.</summary>
public sealed class CompositePrice(DataNode node) : Price(node)
{
    public List<IPrice> Prices { get; } = node.GetDescriptionList<IPrice>("prices");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        foreach (var price in Prices)
            if (!price.Check(entity, arguments))
                return false;
        return true;
    }

    public override Action? Pay(IEntity entity, IArguments arguments)
    {
        Action? refund = null;
        foreach (var price in Prices)
            refund += price.Pay(entity, arguments);
        return refund;
    }
}

/// <summary>A price paid by the entity in the named argument; unaffordable if the argument is absent.</summary>
public sealed class EntityPrice(DataNode node) : Price(node)
{
    readonly string entityId = node.GetString("entity_id");

    [DslEntityScope(EntityScope.None)]
    public IPrice Price { get; } = node.GetDescription<IPrice>("price");

    public override bool Check(IEntity entity, IArguments arguments) =>
        arguments.ContainsKey(entityId) && Price.Check(arguments.GetEntity(entityId)!, arguments);

    public override Action? Pay(IEntity entity, IArguments arguments) =>
        arguments.ContainsKey(entityId) ? Price.Pay(arguments.GetEntity(entityId)!, arguments) : null;
}
