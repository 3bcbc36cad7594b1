using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions.Scripted;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Locations;

namespace Emberhold.Game.Model.Actions;

/// <summary>Starts a location action for the character. The item can only be used inside a running location.</summary>
public sealed class MakeLocationActionInventoryItemBehaviour(DataNode node) : InventoryItemBehaviour(node)
{
    [DslField(type: "location_actions", Required = true)]
    readonly string action = node.GetString("action");

    /// <summary>Using the item while its action runs ends the action instead of starting another.</summary>
    readonly bool endsOnReuse = node.GetBool("ends_on_reuse");

    public LocationActionDescriptionBase ActionDescription => References.Instance.LocationActions[action];

    public override bool Check(ItemUse use) =>
        use.Location is LocationModel { Actions.IsRunning: true } && CanPlace(use) && base.Check(use);

    public override void Use(ItemUse use)
    {
        var location = (LocationModel)use.Location!;
        if (endsOnReuse && location.Actions.Current.Any(IsRunning))
            location.BattleContext.CancelActions(use.Character);
        else
            location.BattleContext.AddAction(action, use.Character);

        bool IsRunning(ILocationAction running) =>
            running is ICharacterLocationAction { Character: var character }
            && character == use.Character
            && running.GetDescription() == ActionDescription;
    }

    /// <summary>An item that is put down is taken from what the character carries, so one in a chest does not do.</summary>
    bool CanPlace(ItemUse use) =>
        ActionDescription is not PlaceItemLocationActionDescription { CompleteActionId: var id }
        || use.Player.Context.References.Actions[id].Price.Check(use.Player, use.Arguments);
}

sealed class LocationActionItemBehaviourTypes : TypeTable<IInventoryItemBehaviour>
{
    public LocationActionItemBehaviourTypes() => Add<MakeLocationActionInventoryItemBehaviour>("make_location_action");
}
