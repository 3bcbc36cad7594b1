using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules.Randoms;

namespace Emberhold.Game.Model.Items;

/// <summary>Runs all behaviours in order; usable only if all of them are.</summary>
public sealed class CompositeInventoryItemBehaviour(DataNode node)
    : InventoryItemBehaviour(node),
        IInventoryItemBehaviour
{
    readonly List<IInventoryItemBehaviour> behaviours = node.GetDescriptionList<IInventoryItemBehaviour>("behaviours");

    public override bool Check(ItemUse use) =>
        behaviours.TrueForAll(behaviour => behaviour.Check(use)) && base.Check(use);

    public override void Use(ItemUse use) => behaviours.ForEach(behaviour => behaviour.Use(use));

    public IEnumerable<(string Stat, double Amount)> GetRestoredStats(Player player) =>
        behaviours.SelectMany(behaviour => behaviour.GetRestoredStats(player));
}

/// <summary>Runs each behaviour whose check passes when its turn comes.</summary>
public sealed class NotStrictCompositeInventoryItemBehaviour(DataNode node) : InventoryItemBehaviour(node)
{
    readonly List<IInventoryItemBehaviour> behaviours = node.GetDescriptionList<IInventoryItemBehaviour>("behaviours");

    public override bool Check(ItemUse use) => base.Check(use) && behaviours.Exists(behaviour => behaviour.Check(use));

    public override void Use(ItemUse use)
    {
        foreach (var behaviour in behaviours)
            if (behaviour.Check(use))
                behaviour.Use(use);
    }
}

public sealed class WeightInventoryItemBehaviour(DataNode node)
{
    public float Weight { get; } = node.GetFloat("weight");

    public IInventoryItemBehaviour Behaviour { get; } = node.GetDescription<IInventoryItemBehaviour>("behaviour");
}

/// <summary>Runs one behaviour, picked at random by weight.</summary>
public sealed class CompositeRandomInventoryItemBehaviour(DataNode node) : InventoryItemBehaviour(node)
{
    readonly List<WeightInventoryItemBehaviour> behaviours = node.GetNodeList("behaviours")
        .ConvertAll(behaviour => new WeightInventoryItemBehaviour(behaviour));

    public override void Use(ItemUse use) =>
        behaviours[Weights.Pick(behaviours, behaviour => behaviour.Weight, RandomSource.World.Value)]
            .Behaviour.Use(use);
}
