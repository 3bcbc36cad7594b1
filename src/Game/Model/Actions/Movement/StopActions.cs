/*
 * Turns the character to the conveyor and ends stealth in OnInit, then completes in OnStart, so
 * the action takes no time itself and the character's Default state is left untouched.
 */
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Actions.Movement;

/// <summary>Turns the character to a conveyor. The view runs the belt.</summary>
public sealed class ConveyorLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    protected override void OnInit()
    {
        FaceTarget();
        Deactivate(StateIds.Stealth);
    }

    protected override void OnStart() => Complete();
}
