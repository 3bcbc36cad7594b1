/*
 * Supplies the rules by which data decides whether an action involving a vehicle may happen. A
 * checker looks at the owner of an action, its target or both, and TransportCheckerTypes ties each
 * class to the ids that data uses. Several test just one side, so a rule about both sides has to
 * combine checkers.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Checkers;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Vehicles;

/// <summary>Passes if the item fits into the vehicle's paint or fuel cell.</summary>
public sealed class TransportEmptySlotRequirement(DataNode node) : InventoryEmptySlotRequirement(node)
{
    /// <summary>
    /// The key is the one under which TransportModel registers its paint and fuel cells; the cargo
    /// has another key and is not considered.
    /// </summary>
    protected override IInventories GetInventories(IEntity entity) => entity.Get<IInventories>("slots");
}

public sealed class TransportIntactChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => !args.TargetAs<TransportModel>().IsBroken();
}

public sealed class TransportFuelledChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.TargetAs<TransportModel>().HasFuel();
}

/// <summary>
/// Tests only that a character acts; the target is not looked at.
/// </summary>
public sealed class CharacterToTransportChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.Owner is CharacterModel;
}

/// <summary>
/// Tests only that a vehicle acts, which is why one class can serve both a character and a building
/// as the target.
/// </summary>
public sealed class TransportToCharacterChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.Owner is TransportModel;
}

public sealed class StaticObjectToTransportChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.Target is TransportModel;
}

public sealed class DriverIsPlayerCharacterLocationCharacter(string id, DataNode node)
    : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// The cast needs a vehicle as the owner and throws InvalidCastException for any other, so data
    /// has to use this only where a vehicle acts.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) => ((TransportModel)args.Owner).Driver == args.Player.Character;
}

/// <summary>
/// Fails for a character who is already stunned, so one is not pushed again while down, and for one
/// tagged "stun_resist".
/// </summary>
public sealed class TransportToCharacterPushChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) =>
        args is { Owner: TransportModel, Target: CharacterModel target }
        && !target.States[StateIds.Stun].Activated
        && !target.AvatarDescription.Tags.Contains("stun_resist");
}

sealed class TransportCheckerTypes : TypeTable<ILocationObjectChecker>
{
    /// <summary>
    /// The strings are what data refers to, so renaming one breaks the descriptions that use it,
    /// while renaming a class does not.
    /// </summary>
    public TransportCheckerTypes()
    {
        Add<TransportIntactChecker>("transport_intact");
        Add<TransportFuelledChecker>("transport_fuelled");
        Add<CharacterToTransportChecker>("character_to_transport");
        Add<TransportToCharacterChecker>("transport_to_character", "transport_to_building");
        Add<StaticObjectToTransportChecker>("static_object_to_transport");
        Add<DriverIsPlayerCharacterLocationCharacter>("driver_is_player_character");
        Add<TransportToCharacterPushChecker>("transport_to_character_push");
    }
}
