/*
 * Maps the action ids used in data to the movement classes that run them, with several ids sharing
 * one class where the behaviour is the same.
 */
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actions.Movement;

sealed class MovementActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public MovementActionTypes()
    {
        Add<MoveLocationAction>("move");
        Add<MovePathLocationAction>("move_path");
        Add<BoundsPathLocationAction>("set_use_target_path", "bounds_path");
        Add<TargetAvatarPathLocationAction>("target_avatar_path");
        Add<SetUsePointPathLocationAction>("set_point_path");
        Add<IndentPointPathLocationAction>("indent_point");
        Add<FollowTargetLocationAction>("follow_target", "follow_bounced_target");
        Add<ConveyorLocationAction>("conveyor");
        // These two ids are registered with a description type only; no action class is named for
        // them.
        AddRecord<SimplePathLocationActionDescription>("set_character_path", "set_wall_building_path");
    }
}
