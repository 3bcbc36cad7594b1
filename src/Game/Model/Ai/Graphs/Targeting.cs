/*
 * Chooses the character an NPC should turn to, following a profile read from data. SelectTarget
 * takes candidates from the profile's source, drops those that a filter rejects, and keeps the one
 * with the highest score, with the tie breaker settling near-equal scores. DetectTarget calls it
 * and stores the result. Sources, filters and scorers are found by type name through the tables at
 * the end. TargetEntityResolver is separate: it turns an entity choice in a graph into the entity
 * itself.
 */
using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Ai.Nodes;

namespace Emberhold.Game.Model.Ai.Graphs;

/// <summary>Target selection of a behaviour graph: the source of candidates and their ranking.</summary>
public sealed class TargetProfileDescription(string id, DataNode node) : Description(id)
{
    /// <summary>
    /// Null if the data names no type; a profile without a source or a scorer selects nobody.
    /// </summary>
    public ITargetCandidateSource? CandidateSource { get; } =
        BuildTypedOrNull<ITargetCandidateSource>(node.TryGetNode("candidate_source"));

    public ITargetScorer? Scorer { get; } = BuildTypedOrNull<ITargetScorer>(node.TryGetNode("scorer"));

    /// <summary>
    /// Entries without a type become null and are dropped by OfType, so they restrict nothing.
    /// </summary>
    public List<ITargetFilter> Filters { get; } =
    [.. node.GetNodeList("filters").Select(BuildTypedOrNull<ITargetFilter>).OfType<ITargetFilter>()];

    /// <summary>
    /// Case is ignored, and a missing or unknown name falls back to First.
    /// </summary>
    public TargetTieBreaker TieBreaker { get; } =
        Enum.TryParse(node.GetString("tie_breaker"), true, out TargetTieBreaker parsed)
            ? parsed
            : TargetTieBreaker.First;

    /// <summary>
    /// Only an empty type means "not configured". A type that is given but unknown still goes to
    /// BuildTypedDescription.
    /// </summary>
    static T? BuildTypedOrNull<T>(DataNode node)
        where T : class => node.GetString("type") == "" ? null : BuildTypedDescription<T>(node);
}

public enum TargetTieBreaker
{
    First,
    Random,
}

public static class TargetingService
{
    /// <summary>
    /// Scores no further apart than this count as tied. Closest2DTargetScorer returns squared
    /// distances, so there the margin applies to squares.
    /// </summary>
    const float TieEpsilon = 0.0001f;

    public static CharacterModel? SelectTarget(Agent npc, TargetProfileDescription profile)
    {
        if (profile is not { CandidateSource: { } source, Scorer: { } scorer })
            return null;
        CharacterModel? chosen = null;
        // Has no meaning until a candidate is chosen, hence the null test below. Scores may all be
        // negative, as those of Closest2DTargetScorer are, and comparing them with this zero would
        // reject them.
        var best = 0f;
        foreach (var candidate in source.Acquire(npc))
        {
            if (!PassFilters(profile.Filters, npc, candidate))
                continue;
            var score = scorer.Score(npc, candidate);
            // A clear lead replaces both values, while a tie may replace only the candidate. The
            // best score then stays put, so a run of slightly lower scores cannot drag it down.
            // After a first score of -9, a -4 takes over, and another -4 is a tie.
            if (chosen is null || score > best + TieEpsilon)
                (chosen, best) = (candidate, score);
            else if (Math.Abs(score - best) <= TieEpsilon && ShouldReplaceOnTie(profile.TieBreaker))
                chosen = candidate;
        }
        return chosen;
    }

    static bool PassFilters(List<ITargetFilter> filters, Agent npc, CharacterModel candidate)
    {
        // Each filter must pass and the first refusal ends the check; an empty list lets everyone
        // through.
        foreach (var filter in filters)
            if (!filter.Pass(npc, candidate))
                return false;
        return true;
    }

    /// <summary>
    /// First keeps the earliest of the tied candidates and draws no random number. Random draws
    /// once for each later candidate that ties.
    /// </summary>
    static bool ShouldReplaceOnTie(TargetTieBreaker tieBreaker) =>
        tieBreaker == TargetTieBreaker.Random && RandomSource.World.Value >= 0.5f;
}

public abstract class TargetingRule(DataNode node) : ITyped
{
    public string Type { get; } = node.GetString("type");
}

public interface ITargetCandidateSource
{
    IEnumerable<CharacterModel> Acquire(Agent npc);
}

public sealed class PlayerCandidateSource(DataNode node) : TargetingRule(node), ITargetCandidateSource
{
    public IEnumerable<CharacterModel> Acquire(Agent npc) => [npc.PlayerCharacter];
}

public sealed class LocationCharactersCandidateSource(DataNode node) : TargetingRule(node), ITargetCandidateSource
{
    readonly bool includePlayer = node.GetBool("include_player");

    /// <summary>
    /// The player character comes last, so with the First tie breaker a tied character of the
    /// location is preferred.
    /// </summary>
    public IEnumerable<CharacterModel> Acquire(Agent npc) =>
        includePlayer ? npc.Location.Characters.Append(npc.PlayerCharacter) : npc.Location.Characters;
}

public interface ITargetFilter
{
    bool Pass(Agent npc, CharacterModel candidate);
}

public sealed class AliveTargetFilter(DataNode node) : TargetingRule(node), ITargetFilter
{
    public bool Pass(Agent npc, CharacterModel candidate) => !candidate.IsDead;
}

public sealed class AvatarGroupTargetFilter(DataNode node) : TargetingRule(node), ITargetFilter
{
    [DslField("avatar_group", "external_behaviour_avatars")]
    readonly string groupId = node.GetString("avatar_group");

    readonly bool inclusive = node.GetBool("inclusive", true);

    /// <summary>
    /// An unknown group rejects everyone, whichever way the flag is set. In a known group,
    /// inclusive keeps its members and the opposite keeps those outside it.
    /// </summary>
    public bool Pass(Agent npc, CharacterModel candidate) =>
        npc.References.ExternalBehaviorAvatars.TryGetValue(groupId, out var group)
        && group.Contains(candidate.AvatarDescription.Id) == inclusive;
}

public sealed class RequirementTargetFilter(DataNode node) : TargetingRule(node), ITargetFilter
{
    [DslField(type: "requirements")]
    readonly string requirementId = node.GetString("requirement_id");

    /// <summary>
    /// The arguments are made for each candidate, as they describe the relation between the owner
    /// and that one character.
    /// </summary>
    public bool Pass(Agent npc, CharacterModel candidate) =>
        npc.References.Requirements.TryGetValue(requirementId, out var requirement)
        && requirement.Check(candidate, npc.CreateArguments().Between(npc.Owner, candidate));
}

public interface ITargetScorer
{
    /// <summary>Higher is better.</summary>
    float Score(Agent npc, CharacterModel candidate);
}

public sealed class Closest2DTargetScorer(DataNode node) : TargetingRule(node), ITargetScorer
{
    /// <summary>
    /// Negated so that nearer means higher. Squares rank the same as distances and need no root:
    /// offsets of 3 and 4 along the two ground axes score -25, which beats -36 for a distance of 6.
    /// </summary>
    public float Score(Agent npc, CharacterModel candidate) =>
        -(candidate.Position - npc.Position).OnGround().LengthSquared();
}

/// <summary>The character that a graph node applies to.</summary>
public enum TargetEntityType
{
    Player,
    Location,
    Character,
    Target,
    PlayerCharacter,
}

public static class TargetEntityResolver
{
    /// <summary>
    /// Player and any undefined value give the player entity, which is not the same as its
    /// character. The target argument is used only for Target and may come back as null.
    /// </summary>
    public static IEntity? Resolve(Agent npc, TargetEntityType type, CharacterModel? target) =>
        type switch
        {
            TargetEntityType.Location => npc.Location,
            TargetEntityType.Character => npc.Owner,
            TargetEntityType.Target => target,
            TargetEntityType.PlayerCharacter => npc.PlayerCharacter,
            _ => npc.Player,
        };
}

sealed class TargetCandidateSourceTypes : TypeTable<ITargetCandidateSource>
{
    public TargetCandidateSourceTypes()
    {
        Add<PlayerCandidateSource>("player");
        Add<LocationCharactersCandidateSource>("location_characters");
    }
}

/// <summary>
/// Links filter type names in profile data to classes; a new filter needs an entry here.
/// </summary>
sealed class TargetFilterTypes : TypeTable<ITargetFilter>
{
    public TargetFilterTypes()
    {
        Add<AliveTargetFilter>("alive");
        Add<AvatarGroupTargetFilter>("avatar_group");
        Add<RequirementTargetFilter>("requirement");
    }
}

sealed class TargetScorerTypes : TypeTable<ITargetScorer>
{
    public TargetScorerTypes() => Add<Closest2DTargetScorer>("closest_2d");
}
