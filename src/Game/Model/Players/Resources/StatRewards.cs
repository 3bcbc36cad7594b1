using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players.Resources;

/// <summary>Adds to a stat, clamping the result at 0.</summary>
public class StatReward(DataNode node) : Reward(node)
{
    [DslField("resource", "stats")]
    public string Stat { get; } = node.GetString("resource");

    public IAmount Amount { get; } = node.GetAmount("amount", 0);

    public sealed override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        Change(entity.Stat(Stat), Amount.Generate(entity, arguments));
        return EmptyResult();
    }

    protected virtual void Change(IResource stat, double amount) =>
        stat.SetAmount(Math.Max(stat.GetAmount() + amount, 0));
}

public sealed class SetStatReward(DataNode node) : StatReward(node)
{
    protected override void Change(IResource stat, double amount) => stat.SetAmount(amount);
}

/// <summary>Adds a new stat to the entity.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class AddStatReward(DataNode node) : Reward(node)
{
    readonly string statId = node.GetString("stat_id");
    readonly DataNode statDescription = node.GetNode("stat_description");
    readonly DataNode statInitNode = node.GetNode("stat_init_node");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var description = Description.BuildTypedDescription<IResourceDescription>(statId, statDescription);
        entity.Get<IResourceCollection>("stats").AddItem(statId, ResourceCollection.Build(description, statInitNode));
        return EmptyRewardResult.Instance;
    }
}

/// <summary>Fully heals the player's character unless it is dead.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class FullHealthReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var health = entity.CharacterEntity().Stat<LimitedResource>(StatIds.Health);
        if (health.GetAmount() > 0)
            health.SetAmount(health.Maximum);
        return EmptyResult();
    }
}
