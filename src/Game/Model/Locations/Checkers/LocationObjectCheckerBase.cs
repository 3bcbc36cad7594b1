using System.Runtime.CompilerServices;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Locations.Checkers;

/// <summary>The inputs of one check. The typed accessors throw if the data pairs a checker with the wrong object.</summary>
public readonly record struct CheckArgs(
    BattleContext Context,
    ILocationObject Owner,
    ILocationObject? Target,
    IReasoner Reasoner
)
{
    public Player Player => Context.Player;

    public LocationModel Location => Context.LocationModel;

    public CharacterModel Character => (CharacterModel)Owner;

    public ILocationObject RequiredTarget => TargetAs<ILocationObject>();

    public CharacterModel TargetCharacter => TargetAs<CharacterModel>();

    public T TargetAs<T>()
        where T : class =>
        Target as T
        ?? throw new InvalidCastException($"The target '{Target?.LocationObjectId}' is not a {typeof(T).Name}.");

    public bool IsOwnerIn(string stateId) => Owner.GetStates()[stateId].Activated;

    /// <summary>Runs another checker with the same inputs.</summary>
    public bool Check(string checkerId) =>
        Context.References.LocationObjectCheckers[checkerId].Check(Context, Owner, Target, Reasoner);

    /// <summary>Returns true if one of the checkers passes or the list is empty.</summary>
    public bool CheckAny(List<string> checkerIds)
    {
        foreach (var id in checkerIds)
            if (Check(id))
                return true;
        return checkerIds.Count == 0;
    }
}

public abstract class LocationObjectCheckerBase(string id, DataNode node)
    : TypedDescription(id, node),
        ILocationObjectChecker
{
    /// <summary>Shown when the check fails; empty for nothing.</summary>
    [DslField(type: "terms")]
    readonly string speech = node.GetString("speech");

    public bool Check(BattleContext context, ILocationObject owner, ILocationObject? target, IReasoner reasoner)
    {
        // Turns a cycle among checker records into a catchable exception instead of a stack overflow.
        RuntimeHelpers.EnsureSufficientExecutionStack();
        var args = new CheckArgs(context, owner, target, reasoner);
        if (OnCheck(args))
            return true;
        if (speech != "")
            AddSpeech(args, speech);
        return false;
    }

    protected abstract bool OnCheck(in CheckArgs args);

    protected virtual void AddSpeech(in CheckArgs args, string term) => args.Reasoner.AddNotification(term);
}
