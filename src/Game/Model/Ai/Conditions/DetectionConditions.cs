using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Ai.Nodes;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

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

public class DetectEnemyRadiusConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    [DslField(type: "avatars")]
    public HashSet<string> Enemies { get; } = node.GetHashSetList("enemies");

    public float Radius { get; } = node.GetFloat("radius");
}

/// <summary>Passes if a listed avatar is near, dead or alive, even behind a wall.</summary>
public class DetectEnemyRadiusCondition(DetectEnemyRadiusConditionDescription description)
    : BehaviourNodeCondition<DetectEnemyRadiusConditionDescription>(description)
{
    public override bool Check(Agent npc)
    {
        foreach (var other in npc.Everyone)
            if (
                Vector3.Distance(npc.Position, other.Position) <= Description.Radius
                && Description.Enemies.Contains(other.AvatarDescription.Id)
                && CheckAngle(npc.Owner, other)
            )
                return true;
        return false;
    }

    protected virtual bool CheckAngle(CharacterModel owner, CharacterModel other) => true;
}

public sealed class DetectEnemyConeConditionDescription(DataNode node) : DetectEnemyRadiusConditionDescription(node)
{
    /// <summary>Full cone angle in degrees.</summary>
    public float Angle { get; } = node.GetFloat("angle");
}

public sealed class DetectEnemyConeCondition(DetectEnemyConeConditionDescription description)
    : DetectEnemyRadiusCondition(description)
{
    protected override bool CheckAngle(CharacterModel owner, CharacterModel other) =>
        owner.Position == other.Position
        || Angles.Between(owner.Forward, other.Position - owner.Position) <= description.Angle / 2;
}

public sealed class DetectFurnitureBehaviourNodeConditionDescription(DataNode node)
    : BehaviourNodeConditionDescription(node)
{
    public HashSet<string> Buildings { get; } = node.GetHashSetList("buildings");
}

public sealed class DetectFurnitureBehaviourNodeCondition(DetectFurnitureBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<DetectFurnitureBehaviourNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) =>
        npc
            .Location.Builder.GetBuildings()
            .Exists(building => !building.IsBroken && Description.Buildings.Contains(building.Description.Id));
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

public sealed class LocationHaveAvatarNodeConditionDescription(DataNode node) : BehaviourNodeConditionDescription(node)
{
    [DslField(type: "avatars")]
    public string AvatarId { get; } = node.GetString("avatar_id");
}

public sealed class LocationHaveAvatarNodeCondition(LocationHaveAvatarNodeConditionDescription description)
    : BehaviourNodeCondition<LocationHaveAvatarNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => npc.Location.FindCharacter(Description.AvatarId) is not null;
}

public sealed class PlayerIsAliveBehaviourNodeCondition(SimpleBehaviourNodeConditionDescription description)
    : BehaviourNodeCondition<SimpleBehaviourNodeConditionDescription>(description)
{
    public override bool Check(Agent npc) => !npc.PlayerCharacter.IsDead;
}
