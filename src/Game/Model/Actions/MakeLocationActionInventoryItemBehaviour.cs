using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Locations;

namespace Emberhold.Game.Model.Actions;

/// <summary>Starts a location action for the character. The item can only be used inside a running location.</summary>
public sealed class MakeLocationActionInventoryItemBehaviour(DataNode node) : InventoryItemBehaviour(node)
{
    [DslField(type: "location_actions", Required = true)]
    readonly string action = node.GetString("action");

    public LocationActionDescriptionBase ActionDescription => References.Instance.LocationActions[action];

    public override bool Check(ItemUse use) =>
        use.Location is LocationModel { Actions.IsRunning: true } && base.Check(use);

    public override void Use(ItemUse use) =>
        ((LocationModel)use.Location!).BattleContext.AddAction(action, use.Character);
}

sealed class LocationActionItemBehaviourTypes : TypeTable<IInventoryItemBehaviour>
{
    public LocationActionItemBehaviourTypes() => Add<MakeLocationActionInventoryItemBehaviour>("make_location_action");
}
