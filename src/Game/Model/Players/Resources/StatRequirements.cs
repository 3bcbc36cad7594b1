using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Players.Resources;

/// <summary>Met if the character's stat is at least the amount.</summary>
public sealed class CharacterStatsRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "stats")]
    readonly string stat = node.GetString("stat");

    readonly double amount = node.GetDouble("amount");

    public override bool Check(IEntity entity, IArguments arguments) => entity.Stat(stat).GetAmount() >= amount;
}
