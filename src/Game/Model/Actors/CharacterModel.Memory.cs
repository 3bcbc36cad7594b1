using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Ai.Graphs;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Actors;

// AI blackboard: targets, points of interest, parties and behaviour variables.
public sealed partial class CharacterModel
{
    OrderedDictionary<string, Vector3> pointsOfInterest;
    OrderedDictionary<string, double> behaviourVariables;
    List<string> parties;
    OrderedDictionary<string, string> triggerAssociations;

    /// <summary>The selected attack target.</summary>
    public Selection<ILocationObject> EnemyTarget { get; } = new();

    /// <summary>The selected use target.</summary>
    public Selection<ILocationObject> UseTarget { get; } = new();

    public Selection<ILocationObject> CurrentTarget { get; } = new();

    /// <summary>True if the behaviour targets the player.</summary>
    public bool TargetPlayer { get; private set; }

    /// <summary>The index of the behaviour's target among the location's characters, if it is not the player.</summary>
    public string? TargetIndex { get; private set; }

    /// <summary>Ids of the parties the character belongs to.</summary>
    public IReadOnlyList<string> Parties => parties;

    /// <summary>Whether it fights. A target is not enough: an enemy that has given up still watches the player.</summary>
    public bool IsAttacking => States[StateIds.Fighting].Activated;

    public void SetPlayerTarget() => (TargetPlayer, TargetIndex) = (true, null);

    public void SetTarget(string index) => (TargetPlayer, TargetIndex) = (false, index);

    public void ClearTarget() => (TargetPlayer, TargetIndex) = (false, null);

    public void SetParties(string party)
    {
        if (!parties.Contains(party))
            parties.Add(party);
    }

    /// <summary>Sets a behaviour variable, clamped to a finite number of at least 0.</summary>
    public void SetVar(string key, double value) =>
        behaviourVariables[key] = value > 0 ? Math.Min(value, float.MaxValue) : 0;

    public double GetVar(string key) => behaviourVariables.GetValueOrDefault(key);

    public void ClearVars() => behaviourVariables.Clear();

    /// <summary>
    /// Ends its fight and resets its behaviour when the player leaves. The location may stay in memory, where a character left fighting
    /// would still count as hunting the player on the next visit.
    /// </summary>
    public void EndVisit()
    {
        States.Deactivate(StateIds.Fighting);
        ClearTarget();
        ClearVars();
        Behaviour.Reset();
    }

    public bool CheckPointOfInterest(string key) => pointsOfInterest.ContainsKey(key);

    /// <summary>Throws if the point is not set.</summary>
    public Vector3 GetPointOfInterest(string key) => pointsOfInterest[key];

    public void SetPointOfInterest(string key, Vector3 position) => pointsOfInterest[key] = position;

    public void RemovePointOfInterest(string key) => pointsOfInterest.Remove(key);

    /// <summary>Sets the character's aliases for location triggers.</summary>
    public void SetTriggerAssociations(OrderedDictionary<string, string> associations) =>
        triggerAssociations = associations;

    /// <summary>Resolves a trigger alias; an unknown key is returned unchanged.</summary>
    public string GetTrigger(string key) => triggerAssociations.GetValueOrDefault(key, key);

    [MemberNotNull(nameof(pointsOfInterest), nameof(triggerAssociations), nameof(parties), nameof(behaviourVariables))]
    void ReadMemory()
    {
        pointsOfInterest = Saved.VectorMap("points_of_interest").Value;
        triggerAssociations = Saved
            .Map("triggers", static (values, id) => values.GetString(id), static (to, value) => to.WriteValue(value))
            .Of(() => triggerAssociations);
        Saved.String("behaviour").Of(() => Behaviour.Description.Id);
        parties = Saved.StringList("parties").Value;
        behaviourVariables = Saved
            .Map(
                "behaviour_vars",
                static (values, id) => values.GetDouble(id),
                static (to, value) => to.WriteValue(value)
            )
            .Value;
        Saved.Add(
            "ai_bb",
            writer =>
                IBehaviourBlackboardSync
                    .GetFromBehaviour(Behaviour)
                    ?.SerializeBlackboard(writer.WriteKey("ai_bb"), BlackboardDescription.BlackboardScope.Character)
        );
    }
}
