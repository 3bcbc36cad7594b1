using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Players;

/// <summary>
/// A gameplay variant (A/B test), assigned to players who meet the requirement when it is first offered.
/// </summary>
public sealed class VersionDescription(string id, DataNode node) : Description(id)
{
    /// <summary>If false, the variant is disabled for all players, including those already assigned.</summary>
    public bool Active { get; } = node.GetBool("active");

    [DslEntityScope(EntityScope.Player)]
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");
}

/// <summary>The gameplay variants assigned to a player. Each is evaluated once and the result is permanent.</summary>
public sealed class VersionsModel(Descriptions<VersionDescription> descriptions, SavedFields saved) : IModel
{
    readonly HashSet<string> active = saved.StringSet("active").Value;
    readonly HashSet<string> offered = saved.StringSet("offered").Value;

    /// <summary>Raised with the id of a newly assigned variant.</summary>
    public event Action<string>? Activated;

    public void Offer(IEntity player, VersionDescription version)
    {
        if (offered.Contains(version.Id))
            return;
        var isMet = version.Requirement.Check(player);
        offered.Add(version.Id);
        SavedFields.MarkChanged();
        if (isMet && active.Add(version.Id))
            Activated?.Invoke(version.Id);
    }

    public bool Check(string version) => descriptions[version].Active && active.Contains(version);

    public void Serialize(ISerializeWriter writer) => saved.Write(writer);
}

[DslEntityScope(EntityScope.Player)]
public sealed class VersionRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "versions")]
    readonly string version = node.GetString("version");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Get<VersionsModel>("versions").Check(version);
}

sealed class VersionRequirementTypes : TypeTable<IRequirement>
{
    public VersionRequirementTypes() => Add<VersionRequirement>("version");
}
