using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players.Resources;

/// <summary>A price that is calculated from the entity's state.</summary>
public interface IPriceBuilder : IRule
{
    double Generate(IEntity entity, IArguments arguments);

    void Pay(IEntity entity, IArguments arguments);
}

/// <summary>Charges a function of how much of the resource the entity has.</summary>
public sealed class ResourcePriceBuilder(DataNode node) : IPriceBuilder
{
    [DslField(type: "resources")]
    readonly string resource = node.GetString("resource");

    public string Type { get; } = node.GetString("type");

    public ICalculator Calculator { get; } = node.GetDescription<ICalculator>("calculator");

    public double Generate(IEntity entity, IArguments arguments) =>
        Calculator.Number(entity.Resource(resource).GetAmount());

    public void Pay(IEntity entity, IArguments arguments) =>
        entity.Resource(resource).Add(-Generate(entity, arguments));
}

sealed class PriceBuilderTypes : TypeTable<IPriceBuilder>
{
    public PriceBuilderTypes() => Add<ResourcePriceBuilder>("resource");
}
