using System.Numerics;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.CharacterStates;
using Emberhold.Game.Model.Actions.Movement;
using Emberhold.Game.Model.Actions.Perks;
using Emberhold.Game.Model.Actions.Views;

namespace Emberhold.Client.Scene.Actions;

/// <summary>Direct control. The action only holds a direction; this view moves the body and so the model.</summary>
sealed class MoveLocationActionView : CharacterActionView<MoveLocationAction>
{
    const float BlockedDistanceSquared = 1e-5f;

    protected override void OnInit()
    {
        AnimatorController.SetTool(null);
        Character.UpdateCurrentWeapon();
        ObserveUpdate(Update);
        UntilEnd.Add(Character.UpdateSpeed);
    }

    void Update(double deltaTime)
    {
        Action.UpdateDpadSpeed();
        Model.SetRotation(new Vector3(0, Action.Angle, 0), sendEvent: true);
        Character.UpdateSpeed();
        if (Action.IsStartPhase)
            return;
        var from = Model.Position;
        Character.Move(Action.Direction * Model.GetSpeed());
        if (Vector3.DistanceSquared(from, Model.Position) < BlockedDistanceSquared)
            Model.ClearDpadSpeed();
    }
}

/// <summary>Walking along a path or after a target; the action moves the model.</summary>
sealed class MovePathLocationActionView : CharacterActionView<ICharacterLocationAction>
{
    protected override void OnInit()
    {
        AnimatorController.SetTool(null);
        Character.UpdateCurrentWeapon();
        FollowSpeed();
        UntilEnd.Add(() =>
        {
            Model.ClearDpadSpeed();
            Character.UpdateSpeed();
        });
    }
}

sealed class CharacterRollLocationActionView : CharacterActionView<CharacterRollLocationAction>
{
    protected override void OnInit()
    {
        AnimatorController.Roll();
        ObserveUpdate(Update);
        UntilEnd.Add(Character.UpdateSpeed);
    }

    void Update(double deltaTime)
    {
        Character.Move(Action.Shift);
        Model.SetRotation(new Vector3(0, Action.CurrentRotation, 0), sendEvent: true);
        Model.SetDpadSpeed(1, isSmoothed: false);
        Character.UpdateSpeed();
    }
}

sealed class CharacterLeaveLocationActionView : CharacterActionView<CharacterLeaveLocationAction>
{
    protected override void OnActionComplete() => Character.DropCharacterFromLocation();
}

sealed class MovementViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public MovementViewTypes()
    {
        Add<MoveLocationActionView>("move");
        Add<MovePathLocationActionView>("move_path", "follow_target", "follow_bounced_target");
        Add<CharacterRollLocationActionView>("character_roll");
        Add<CharacterLeaveLocationActionView>("character_leave_location");
    }
}
