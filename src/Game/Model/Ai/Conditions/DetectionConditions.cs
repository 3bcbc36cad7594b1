using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Ai.Nodes;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Ai.Conditions;

public sealed class DetectTargetNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    [DslEntityScope(EntityScope.Character), DslGivesArgument("source", "target")]
    public IRequirement DetectRequirement { get; } = node.GetDescription<IRequirement>("detect_requirement");

    /// <summary>True to detect only the listed avatars, false to detect everyone else.</summary>
    public bool Inclusive { get; } = node.GetBool("inclusive");

    [DslField(type: "avatars")]
    public HashSet<string> Avatars { get; } = node.GetHashSetList("avatars");
}

/// <summary>Passes if a living character is in sight. The requirement is checked on the owner.</summary>
public sealed class DetectTargetNodeCondition(DetectTargetNodeConditionDescription description)
    : BehaviourNodeCondition<DetectTargetNodeConditionDescription>(description)
{
    readonly Arguments arguments = new();

    public override bool Check(Agent npc)
    {
        foreach (var other in npc.Everyone)
            if (
                other != npc.Owner
                && !other.IsDead
                && Description.Avatars.Contains(other.AvatarDescription.Id) == Description.Inclusive
                && Description.DetectRequirement.Check(npc.Owner, arguments.Between(npc.Owner, other))
                && !WeaponStrike.IsBlocked(other.Position, npc.Position)
            )
                return true;
        return false;
    }
}

public sealed class DetectResourceBehaviourNodeConditionDescription(DataNode node)
    : BehaviourNodeConditionDescription(node)
{
    [DslField(type: "resource_objects")]
    public HashSet<string> Resources { get; } = node.GetHashSetList("resources");
}

public sealed class DetectResourceBehaviourNodeCondition(DetectResourceBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<DetectResourceBehaviourNodeConditionDescription>(description)
{
    public override bool Check(Agent npc)
    {
        foreach (var resource in npc.Location.ResourceObjects)
            if (resource.Amount > 0 && Description.Resources.Contains(resource.Description.Id))
                return true;
        return false;
    }
}

public sealed class HaveTargetBehaviourNodeCondition(SimpleBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<SimpleBehaviourNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Target is not null;
}

public sealed class HaveTargetIsPlayerBehaviourNodeCondition(SimpleBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<SimpleBehaviourNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Owner.TargetPlayer;
}

public sealed class LastHitAvatarNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    [DslField(type: "avatars")]
    public string Avatar { get; } = node.GetString("avatar");
}

public sealed class LastHitAvatarNodeCondition(LastHitAvatarNodeConditionDescription description)
    : BehaviourNodeCondition<LastHitAvatarNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Owner.LastHitCharacter?.AvatarDescription.Id == Description.Avatar;
}

public sealed class PlayerIsAliveBehaviourNodeCondition(SimpleBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<SimpleBehaviourNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => !npc.PlayerCharacter.IsDead;
}
