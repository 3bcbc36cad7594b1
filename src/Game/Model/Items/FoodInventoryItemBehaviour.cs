using Emberhold.Framework.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Items;

/// <summary>Restores health and reduces needs. Cannot be used if it would have no effect.</summary>
public sealed class FoodInventoryItemBehaviour(DataNode node) : InventoryItemBehaviour(node), IInventoryItemBehaviour
{
    readonly IAmount health = node.GetAmount("health", 0);

    // Subtracted from the corresponding needs.
    readonly int hunger = node.GetInt("hunger");
    readonly int thirst = node.GetInt("thirst");
    readonly int cold = node.GetInt("cold");

    /// <summary>Added to the corresponding need.</summary>
    readonly int defecate = node.GetInt("defecate");

    public override bool Check(ItemUse use)
    {
        if (!base.Check(use) || use.Character.IsDead)
            return false;
        var healing = health.Generate(use.Player, use.Arguments);
        var healthStat = use.Character.Stat<LimitedResource>(StatIds.Health);
        return defecate > 0
            || healing < 0
            || healing > 0 && healthStat.GetAmount() < healthStat.Maximum
            || HasEffect("cold", cold)
            || HasEffect("hunger", hunger)
            || HasEffect("thirst", thirst);

        // Items that increase a need are always usable.
        bool HasEffect(string need, int amount) => amount < 0 || amount > 0 && use.Character.Stat(need).GetAmount() > 0;
    }

    public IEnumerable<(string Stat, double Amount)> GetRestoredStats(Player player) =>
        [("health", health.Generate(player)), ("hunger", hunger), ("thirst", thirst), ("cold", cold)];

    public override void Use(ItemUse use)
    {
        if (!use.Character.IsDead)
        {
            var healing = health.Generate(use.Player);
            // Before the change, which a death is handled inside.
            if (healing < 0)
                use.Character.BlameAilment("food_poisoning");
            use.Character.Stat(StatIds.Health).Add(healing);
            use.Character.CheckAndMakeDrop();
        }
        use.Character.Stat(StatIds.Hunger).Add(-hunger);
        use.Character.Stat(StatIds.Thirst).Add(-thirst);
        use.Character.Stat("cold").Add(-cold);
        use.Character.Stat(StatIds.Defecate).Add(defecate);
    }
}
