using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Items;

/// <summary>
/// Applies an effect to the character. Cannot be used while an effect that excludes it is running, or to heal at full health.
/// On the world map, where effects stand still, it heals at once.
/// </summary>
public sealed class EffectInventoryItemBehaviour(DataNode node) : InventoryItemBehaviour(node), IInventoryItemBehaviour
{
    [DslField(type: "effects", Required = true), DslEntityScope(EntityScope.Character)]
    readonly string effect = node.GetString("effect");

    public override bool Check(ItemUse use)
    {
        var health = use.Character.Stat<LimitedResource>(StatIds.Health);
        return base.Check(use)
            && !use.Character.IsDead
            && (use.Location is null || !IsAtWork(use.Character))
            && (
                health.GetAmount() < health.Maximum
                || !GetRestoredStats((Player)use.Player).Any(static restored => restored.Stat == StatIds.Health)
            );
    }

    public bool IsAtWork(CharacterModel character) =>
        character.Effects.Excludes(character.Context.References.Effects[effect]);

    public override void Use(ItemUse use)
    {
        if (use.Location is not null)
            use.Character.AddEffect(effect, default);
        else
            foreach (var (stat, amount) in GetRestoredStats((Player)use.Player))
                use.Character.Stat(stat).Add(amount);
    }

    /// <summary>The sum of all ticks.</summary>
    public IEnumerable<(string Stat, double Amount)> GetRestoredStats(Player player) =>
        player.Context.References.Effects[effect]
            is TickEffectDescription { TickReward: StatReward restored, TicksInc: > 0 } ticks
            ? [(restored.Stat, restored.Amount.Generate(player) * Math.Ceiling((double)ticks.Ticks / ticks.TicksInc))]
            : [];
}
