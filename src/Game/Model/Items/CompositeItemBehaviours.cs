using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;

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

    public bool IsAtWork(CharacterModel character) => behaviours.Exists(behaviour => behaviour.IsAtWork(character));

    public IEnumerable<(string Stat, double Amount)> GetRestoredStats(Player player) =>
        behaviours.SelectMany(behaviour => behaviour.GetRestoredStats(player));
}
