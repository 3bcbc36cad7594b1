using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Movement;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Play;

/// <summary>Turns the movement d-pad into the player's move actions.</summary>
public sealed class SingleDpadProducer(BattleController battle) : AbstractDpadProducer
{
    readonly DpadModelView dpad = battle.Manager.ModelView.DpadModelView;
    MoveLocationAction? move;

    public Vector3 CurrentDirection { get; private set; }

    /// <summary>Yaw in degrees. It keeps its value when the d-pad is released.</summary>
    public float CurrentAngle { get; private set; }

    bool IsBusy => battle.Character.States["busy"].Activated;

    public override void Add(Vector2 direction, float speed)
    {
        CurrentDirection = ToWorld(direction);
        CurrentAngle = Angles.YawOf(CurrentDirection);
        FillModelDirections(speed);
        var isMoving = move is { CurrentStatus: LocationActionStatus.Running };
        if (IsBusy || (isMoving && !move!.IsStopping))
            return;
        battle.BattleContext.AddAction(
            isMoving ? "cancel_character_move_action" : "cancel_character_action",
            battle.Character
        );
        move = (MoveLocationAction)battle.BattleContext.BuildAction("move", battle.Character);
        battle.Location.Actions.AddAction(move);
    }

    public override void Reset()
    {
        CurrentDirection = Vector3.Zero;
        if (!IsBusy)
            battle.PlayerView.AnimatorController.StopActionStance();
    }

    public override void Stop()
    {
        CurrentDirection = Vector3.Zero;
        FillModelDirections(0);
        battle.BattleContext.AddAction("stop_moving", battle.Character);
    }

    public void SetDirection(Vector3 direction) => CurrentDirection = direction;

    void FillModelDirections(float speed)
    {
        dpad.SetDpadDirection(CurrentDirection);
        dpad.SetDpadAngle(CurrentAngle);
        dpad.SetDpadSpeed(speed);
    }
}
