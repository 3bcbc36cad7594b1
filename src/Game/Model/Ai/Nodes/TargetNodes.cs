using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Rules;
using static Emberhold.Game.Model.Ai.Nodes.EBehaviourTreeNodeResult;

namespace Emberhold.Game.Model.Ai.Nodes;

public class DetectTargetTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    [DslEntityScope(EntityScope.Character), DslGivesArgument("source", "target")]
    public IRequirement DetectRequirement { get; } = node.GetDescription<IRequirement>("detect_requirement");

    /// <summary>True to detect only the group's members, false to detect everyone else.</summary>
    public bool Inclusive { get; } = node.GetBool("inclusive");

    [DslField(type: "external_behaviour_avatars")]
    public string Avatars { get; } = node.GetString("avatars");

    /// <summary>True to detect also those in the player's line of sight.</summary>
    public bool SharesPlayerSight { get; } = node.GetBool("shares_player_sight");

    public bool CheckAvatar(Agent npc, CharacterModel candidate) =>
        (Avatars != "" && npc.References.ExternalBehaviorAvatars[Avatars].Contains(candidate.AvatarDescription.Id))
        == Inclusive;
}

/// <summary>Targets the nearest visible character that passes a requirement.</summary>
public sealed class DetectTargetTreeNode(DetectTargetTreeNodeDescription description)
    : BehaviourTreeNode<DetectTargetTreeNodeDescription>(description)
{
    readonly Arguments arguments = new();

    public override EBehaviourTreeNodeResult Run(Agent npc) =>
        npc.TrySetTarget(npc.FindNearest(this, static (self, agent, candidate) => self.CheckTarget(agent, candidate)))
            ? SUCCESS
            : FAIL;

    bool CheckTarget(Agent npc, CharacterModel candidate) =>
        Description.CheckAvatar(npc, candidate)
        && Description.DetectRequirement.Check(candidate, arguments.Between(npc.Owner, candidate))
        && (
            npc.CanSee(candidate)
            || Description.SharesPlayerSight
                && !WeaponStrike.IsBlocked(npc.PlayerCharacter.Position, candidate.Position)
        );
}

public sealed class DetectTargetRadiusTreeNodeDescription(DataNode node) : DetectTargetTreeNodeDescription(node)
{
    /// <summary>The squared distance.</summary>
    public float DetectRadius { get; } = node.GetFloat("detect_radius");
}

/// <summary>Targets the nearest living character in a radius, even through walls.</summary>
public sealed class DetectTargetRadiusTreeNode(DetectTargetRadiusTreeNodeDescription description)
    : BehaviourTreeNode<DetectTargetRadiusTreeNodeDescription>(description)
{
    public override EBehaviourTreeNodeResult Run(Agent npc) =>
        npc.TrySetTarget(npc.FindNearest(Description, CheckTarget)) ? SUCCESS : FAIL;

    static bool CheckTarget(DetectTargetRadiusTreeNodeDescription filter, Agent npc, CharacterModel candidate) =>
        !candidate.IsDead
        && npc.SquaredDistanceTo(candidate) <= filter.DetectRadius
        && filter.CheckAvatar(npc, candidate);
}

public sealed class SetTargetPlayerTreeNode(EmptyTreeNodeDescription description)
    : InstantTreeNode<EmptyTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Owner.SetPlayerTarget();
}

public sealed class HearPlayerTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    /// <summary>Metres within which the owner would chase the player.</summary>
    public float ChaseRadius { get; } = node.GetFloat("chase_radius");
}

/// <summary>
/// Targets the player, even through walls, right after they have made a noise within earshot, unless enough others do so already.
/// </summary>
public sealed class HearPlayerTreeNode(HearPlayerTreeNodeDescription description)
    : BehaviourTreeNode<HearPlayerTreeNodeDescription>(description)
{
    /// <summary>Seconds, which cover several steps of a behaviour.</summary>
    const double Duration = 0.5;

    const int MaxAttackers = 3;

    public override EBehaviourTreeNodeResult Run(Agent npc)
    {
        if (
            npc.Location.LastPlayerNoise is not { } noise
            || npc.Now - noise.Ts > Duration
            || Vector3.Distance(npc.Position, noise.Position) > noise.Radius
            || npc.PlayerCharacter.IsDead
            || !npc.PlayerCharacter.IsWithin(Description.ChaseRadius, npc.Owner)
            || npc.Location.Characters.Count(static other =>
                other is { IsDead: false, Attitude: Attitude.Aggressive, TargetPlayer: true }
            ) >= MaxAttackers
        )
            return FAIL;
        npc.Owner.SetPlayerTarget();
        return SUCCESS;
    }
}

public sealed class ClearTargetBehaviourTreeNode(EmptyTreeNodeDescription description)
    : InstantTreeNode<EmptyTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Owner.ClearTarget();
}

public sealed class SetLastHitTargetTreeNode(EmptyTreeNodeDescription description)
    : BehaviourTreeNode<EmptyTreeNodeDescription>(description)
{
    public override EBehaviourTreeNodeResult Run(Agent npc) =>
        npc.TrySetTarget(npc.Owner.LastHitCharacter) ? SUCCESS : FAIL;
}

public sealed class ClearLastHitAvatarTreeNode(EmptyTreeNodeDescription description)
    : InstantTreeNode<EmptyTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Owner.SetLastHitCharacter(null);
}

public sealed class AddToPartyTreeNodeDescription(DataNode node) : BehaviourTreeNodeDescription(node)
{
    public string Party { get; } = node.GetString("party");
}

public sealed class AddToPartyTreeNode(AddToPartyTreeNodeDescription description)
    : InstantTreeNode<AddToPartyTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc) => npc.Location.AddToParty(Description.Party, npc.Owner);
}

/// <summary>Copies the owner's target, or its lack of one, to its party mates.</summary>
public sealed class SharePartyTargetTreeNode(EmptyTreeNodeDescription description)
    : InstantTreeNode<EmptyTreeNodeDescription>(description)
{
    protected override void Apply(Agent npc)
    {
        foreach (var party in npc.Owner.Parties)
        foreach (var member in npc.Location.GetParty(party))
            if (npc.Owner.TargetPlayer)
                member.SetPlayerTarget();
            else
                member.SetTarget(npc.Owner.TargetIndex ?? "");
    }
}

static class DetectionArguments
{
    /// <summary>Sets the "source" and "target" that detector requirements read.</summary>
    public static Arguments Between(this Arguments arguments, CharacterModel source, IEntity target)
    {
        arguments["source"] = source;
        arguments["target"] = target;
        return arguments;
    }
}
