using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.LocationObjects;
using Emberhold.Game.ModelViews;

namespace Emberhold.Game.Model.Characters;

// What a character has in mind: at whom it aims, places it knows, to whom it belongs, numbers of its behaviour.
public sealed partial class CharacterModel
{
    OrderedDictionary<string, Vector3> pointsOfInterest;
    OrderedDictionary<string, double> behaviourVariables;
    List<string> parties;
    OrderedDictionary<string, string> triggerAssociations;

    /// <summary>Whom it is about to attack.</summary>
    public Selection<ILocationObject> EnemyTarget { get; } = new();

    /// <summary>What it is about to use.</summary>
    public Selection<ILocationObject> UseTarget { get; } = new();

    public Selection<ILocationObject> CurrentTarget { get; } = new();

    /// <summary>Its behaviour is after the player.</summary>
    public bool TargetPlayer { get; private set; }

    /// <summary>The <see cref="ILocationObject.UId"/> of whatever else its behaviour is after.</summary>
    public string? TargetIndex { get; private set; }

    /// <summary>The groups to which it belongs.</summary>
    public IReadOnlyList<string> Parties => parties;

    public void SetPlayerTarget() => (TargetPlayer, TargetIndex) = (true, null);

    public void SetTarget(string uid) => (TargetPlayer, TargetIndex) = (false, uid);

    public void ClearTarget() => (TargetPlayer, TargetIndex) = (false, null);

    public void SetParties(string party) => parties.Add(party);

    /// <summary>A number of its behaviour; nothing below 0 is kept.</summary>
    public void SetVar(string key, double value) => behaviourVariables[key] = Math.Max(value, 0);

    public double GetVar(string key) => behaviourVariables.GetValueOrDefault(key);

    public void ClearVars() => behaviourVariables.Clear();

    public bool CheckPointOfInterest(string key) => pointsOfInterest.ContainsKey(key);

    /// <summary>The point, which has to be known.</summary>
    public Vector3 GetPointOfInterest(string key) => pointsOfInterest[key];

    public void SetPointOfInterest(string key, Vector3 position) => pointsOfInterest[key] = position;

    public void RemovePointOfInterest(string key) => pointsOfInterest.Remove(key);

    /// <summary>Gives names of its own to triggers of the location.</summary>
    public void SetTriggerAssociations(OrderedDictionary<string, string> associations) =>
        triggerAssociations = associations;

    /// <summary>The trigger that the character means by the key.</summary>
    public string GetTrigger(string key) => triggerAssociations.GetValueOrDefault(key, key);

    [MemberNotNull(nameof(pointsOfInterest), nameof(triggerAssociations), nameof(parties), nameof(behaviourVariables))]
    void ReadMemory(DataNode saved)
    {
        pointsOfInterest = saved.TryGetNode("points_of_interest").ToMap(static (points, id) => points.GetVector3(id));
        triggerAssociations = saved.TryGetDictionary("triggers");
        parties = saved.GetStringList("parties");
        behaviourVariables = saved
            .TryGetNode("behaviour_vars")
            .ToMap(static (variables, id) => variables.GetDouble(id));
    }

    void WriteMemory(ISerializeWriter writer)
    {
        writer.WriteKeyValue("points_of_interest", pointsOfInterest);
        writer.WriteKeyValue("triggers", triggerAssociations);
        writer.WriteKeyValue("behaviour", Behaviour.Description.Id);
        writer.WriteKeyValue("parties", parties);
        writer.WriteKeyValue("behaviour_vars", behaviourVariables);
    }
}
