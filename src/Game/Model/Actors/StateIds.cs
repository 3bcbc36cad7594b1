namespace Emberhold.Game.Model.Actors;

/// <summary>Ids of the character states that code switches or tests.</summary>
public static class StateIds
{
    /// <summary>Active while the character is idle and free for a new action.</summary>
    public const string Default = "default";

    /// <summary>Active during an action that blocks other input.</summary>
    public const string Busy = "busy";

    public const string SoftLock = "soft_lock";
    public const string Stealth = "player_stealth";
    public const string Auto = "auto";
    public const string Using = "using";
    public const string Attacking = "attacking";

    /// <summary>Active while an NPC attacks.</summary>
    public const string Fighting = "fighting";

    public const string ManualMove = "manual_move";
    public const string Rolling = "rolling";
    public const string SpeedUp = "speed_up";
    public const string Freezing = "freezing";

    /// <summary>Active beside a burning fire.</summary>
    public const string Warming = "warming";

    /// <summary>Active under the closed roof of a base.</summary>
    public const string Sheltered = "sheltered";

    public const string Stun = "stun";
    public const string StunResist = "stun_resist";
    public const string Defecating = "defecating";
    public const string HasTarget = "has_target";
    public const string HasRobbedPlayer = "has_robbed_player";
    public const string ReadyToThrow = "ready_to_throw";
    public const string SneakThrow = "sneak_throw";
    public const string LeaveLocation = "leave_location";

    // Active while the use or attack button is held.
    public const string Pressed = "pressed";
    public const string AttackPressed = "attack_pressed";

    // Trigger states: activating one only raises its Changed event.
    public const string CancelAction = "cancel_action";
    public const string CancelMoveAction = "cancel_move_action";
    public const string StartQuickDpadAction = "start_quick_dpad_action";
    public const string StopMoving = "stop_moving";
    public const string DisableActions = "disable_actions";
}

/// <summary>Ids of the character's stats that code reads.</summary>
public static class StatIds
{
    public const string Health = "health";
    public const string Hunger = "hunger";
    public const string Thirst = "thirst";
    public const string Defecate = "defecate";
    public const string Cleanliness = "cleanliness";
}
