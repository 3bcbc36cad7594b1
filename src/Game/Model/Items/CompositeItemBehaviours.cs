using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Game.Model.Items;

/// <summary>Runs all behaviours in order; usable only if all of them are.</summary>
public class CompositeInventoryItemBehaviour(DataNode node) : InventoryItemBehaviour(node), IInventoryItemBehaviour
{
    protected List<IInventoryItemBehaviour> Behaviours { get; } =
        node.GetDescriptionList<IInventoryItemBehaviour>("behaviours");

    public sealed override bool Check(ItemUse use) => CheckBehaviours(use) && base.Check(use);

    public override void Use(ItemUse use) => Behaviours.ForEach(behaviour => behaviour.Use(use));

    public bool IsAtWork(CharacterModel character) => Behaviours.Exists(behaviour => behaviour.IsAtWork(character));

    public IEnumerable<(string Stat, double Amount)> GetRestoredStats(Player player) =>
        Behaviours.SelectMany(behaviour => behaviour.GetRestoredStats(player));

    protected virtual bool CheckBehaviours(ItemUse use) => Behaviours.TrueForAll(behaviour => behaviour.Check(use));
}

/// <summary>Runs each behaviour whose check passes when its turn comes; usable if one of them is.</summary>
public sealed class NotStrictCompositeInventoryItemBehaviour(DataNode node) : CompositeInventoryItemBehaviour(node)
{
    public override void Use(ItemUse use)
    {
        foreach (var behaviour in Behaviours)
            if (behaviour.Check(use))
                behaviour.Use(use);
    }

    protected override bool CheckBehaviours(ItemUse use) => Behaviours.Exists(behaviour => behaviour.Check(use));
}
