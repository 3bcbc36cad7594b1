using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations;

/// <summary>An attack from which the player has to seek shelter or flee. Guidance then follows no task.</summary>
public sealed class LocationAttackDescription(DataNode node)
{
    /// <summary>Passes during the attack, and before it if the player needs time to get to safety.</summary>
    [DslEntityScope(EntityScope.Location)]
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    /// <summary>The guidance that is shown meanwhile; empty for none.</summary>
    [DslField(type: "errand_guides")]
    public string Guide { get; } = node.GetString("guide");

    /// <summary>The task to which that guidance belongs. Optional.</summary>
    [DslField(type: "quests")]
    public string Quest { get; } = node.GetString("quest");

    /// <summary>Passes while the attack is announced. Optional.</summary>
    [DslEntityScope(EntityScope.Location)]
    public IRequirement? Approach { get; } =
        node.ContainsKey("approach") ? node.GetDescription<IRequirement>("approach") : null;

    /// <summary>The only tasks that are guided while it is announced. They then do not lead out of the place.</summary>
    [DslField(type: "quests")]
    public List<string> Preparations { get; } = node.GetStringList("preparations");
}
