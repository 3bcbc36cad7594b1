using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Items.Traders;

public abstract class PlayerTraderReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        Award(entity.Trader(), entity, arguments);
        return EmptyResult();
    }

    protected abstract void Award(PlayerTraderModel model, IEntity entity, IArguments arguments);
}

/// <summary>Summons a trader and selects its recipe.</summary>
public sealed class TraderReward(DataNode node) : PlayerTraderReward(node)
{
    [DslField(type: "traders")]
    readonly string trader = node.GetString("trader");

    protected override void Award(PlayerTraderModel model, IEntity entity, IArguments arguments)
    {
        var description = entity.Context.References.Traders[trader];
        model.SetTrader(description);
        description.RecipeReward.Award(entity, arguments);
    }
}

public sealed class TraderRecipeReward(DataNode node) : PlayerTraderReward(node)
{
    [DslField(type: "trader_recipes")]
    readonly string recipe = node.GetString("recipe");

    protected override void Award(PlayerTraderModel model, IEntity entity, IArguments arguments)
    {
        var description = entity.Context.References.TraderRecipes[recipe];
        model.SetRecipeId(recipe);
        description.SetPriceReward.Award(entity, arguments);
        description.SetRewardReward.Award(entity, arguments);
    }
}

[DslEntityScope(EntityScope.Player)]
public sealed class TraderRecipePriceReward(DataNode node) : PlayerTraderReward(node)
{
    readonly List<DynamicPrice> stacks = node.GetDescriptionList<DynamicPrice>("stacks");

    protected override void Award(PlayerTraderModel model, IEntity entity, IArguments arguments) =>
        model.SetRecipePrice(stacks.ConvertAll(stack => stack.GenerateItem(entity, arguments)));
}

[DslEntityScope(EntityScope.Player)]
public sealed class TraderRecipeRewardReward(DataNode node) : PlayerTraderReward(node)
{
    readonly DynamicPrice price = node.GetDescription<DynamicPrice>("price");

    protected override void Award(PlayerTraderModel model, IEntity entity, IArguments arguments) =>
        model.SetRecipeReward(price.GenerateItem(entity, arguments));
}

/// <summary>Met while a trader is present.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class TraderRequirement(DataNode node) : Requirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments) => entity.Trader().Trader is not null;
}

sealed class TraderRewardTypes : TypeTable<IReward>
{
    public TraderRewardTypes()
    {
        Add<TraderReward>("trader");
        Add<TraderRecipeReward>("trader_recipe");
        Add<TraderRecipePriceReward>("trader_recipe_price");
        Add<TraderRecipeRewardReward>("trader_recipe_reward");
    }
}

sealed class TraderRequirementTypes : TypeTable<IRequirement>
{
    public TraderRequirementTypes() => Add<TraderRequirement>("trader");
}
