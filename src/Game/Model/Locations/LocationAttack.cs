using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations;

/// <summary>An attack that the player has to withstand in a location. Guidance then leads nowhere else.</summary>
public sealed class LocationAttackDescription(DataNode node)
{
    /// <summary>Passes during the attack.</summary>
    [DslEntityScope(EntityScope.Location)]
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    /// <summary>Passes shortly before it, while guidance leads into the hut.</summary>
    [DslEntityScope(EntityScope.Player)]
    public IRequirement WarningRequirement { get; } =
        node.ContainsKey("warning_requirement")
            ? node.GetDescription<IRequirement>("warning_requirement")
            : Rules.Requirement.FalseRequirement;

    /// <summary>The task that guidance follows meanwhile.</summary>
    [DslField(type: "quests")]
    public string WarningQuest { get; } = node.GetString("warning_quest");
}
