using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.ModelViews.Buttons;

/// <summary>A state of a button that picks by priority instead of by list order.</summary>
public abstract class PriorityButtonModelState(string id, DataNode node) : ButtonModelState(id, node)
{
    public int Priority { get; } = node.GetInt("priority");
}

/// <summary>Always applies, and acts on the use target if there is one.</summary>
public class UseDefaultButtonModelState(string id, DataNode node) : PriorityButtonModelState(id, node)
{
    public override bool Check(BattleContext context, CharacterModel character) => true;

    public override ILocationObject? GetTarget(CharacterModel character) => character.UseTarget.Item;
}

/// <summary>Applies to a use target that has no selection checkers, or that one of them accepts.</summary>
public sealed class UseTargetButtonModelState(string id, DataNode node) : UseDefaultButtonModelState(id, node)
{
    public override bool Check(BattleContext context, CharacterModel character)
    {
        if (GetTarget(character) is not { } target)
            return false;
        var checkerIds = context.GetDescription(target).UseSelectCheckersId;
        foreach (var checkerId in checkerIds)
            if (
                context
                    .References.LocationObjectCheckers[checkerId]
                    .Check(context, character, target, EmptyReasoner.Default)
            )
                return true;
        return checkerIds.Count == 0;
    }
}

/// <summary>Applies to the listed buildings once the location's siege has begun.</summary>
public sealed class UseSiegeButtonModelState(string id, DataNode node) : UseDefaultButtonModelState(id, node)
{
    [DslField(type: "location_objects")]
    readonly HashSet<string> siegeObjects = node.GetHashSetList("siege_objects");

    public override bool Check(BattleContext context, CharacterModel character) =>
        CheckTarget(context, GetTarget(character));

    public bool CheckTarget(BattleContext context, ILocationObject? target) =>
        target is not null && siegeObjects.Contains(target.LocationObjectId) && context.LocationModel.IsSiege;
}

/// <summary>Applies once the need to relieve oneself is critical.</summary>
public class UseDefecateNormalButtonModelState(string id, DataNode node) : UseDefaultButtonModelState(id, node)
{
    protected const string Need = "defecate";

    [DslField(type: "sprites")]
    public string Icon { get; } = node.GetString("icon");

    public override bool Check(BattleContext context, CharacterModel character) =>
        character.Stats[Need].GetAmount() >= character.CriticalAmount(Need);
}

/// <summary>Applies once the need to relieve oneself is at its maximum, and ignores the use target.</summary>
public sealed class UseDefecateCriticalButtonModelState(string id, DataNode node)
    : UseDefecateNormalButtonModelState(id, node)
{
    public override bool Check(BattleContext context, CharacterModel character) =>
        character.Stats[Need].IsNeedAtMaximum();

    public override ILocationObject? GetTarget(CharacterModel character) => null;
}

/// <summary>Applies while the character drives.</summary>
public sealed class SpeedLimitModelState(string id, DataNode node) : UseDefaultButtonModelState(id, node)
{
    public override bool Check(BattleContext context, CharacterModel character) => character.States["drive"].Activated;
}
