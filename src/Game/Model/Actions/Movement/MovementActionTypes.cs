using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actions.Movement;

sealed class MovementActionDescriptionTypes : TypeTable<LocationActionDescriptionBase>
{
    public MovementActionDescriptionTypes()
    {
        Add<MoveLocationActionDescription>("move");
        Add<SimpleLocationActionDescription>(
            "move_path",
            "follow_target",
            "follow_bounced_target",
            "conveyor",
            "character_stop_move"
        );
        Add<SimplePathLocationActionDescription>(
            "set_use_target_path",
            "bounds_path",
            "target_avatar_path",
            "set_point_path",
            "set_character_path",
            "set_wall_building_path"
        );
        Add<IndentPointPathLocationActionDescription>("indent_point");
    }
}

sealed class MovementActionTypes : TypeTable<ILocationAction>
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
        Add<StopCharacterMoveLocationAction>("character_stop_move");
    }
}
