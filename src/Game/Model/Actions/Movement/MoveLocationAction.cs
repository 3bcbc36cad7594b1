using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Actions.Movement;

public sealed class MoveLocationActionDescription(string id, DataNode node) : LocationActionDescriptionBase(id, node)
{
    /// <summary>
    /// Ticks that a standing character turns in place before it moves. A long tick counts as several of 1/30 s, so at a low frame
    /// rate the character moves at once.
    /// </summary>
    public int StartMoveFrames { get; } = node.GetInt("start_move_frames", 2);

    /// <summary>
    /// Ticks over which the speed falls to 0 after the d-pad is released. A long tick counts as several here too.
    /// </summary>
    public int StopMoveFrames { get; } = node.GetInt("stop_move_frames", 5);
}

/// <summary>Follows the d-pad while it is held. The view does the actual moving on every OnUpdate.</summary>
public sealed class MoveLocationAction(
    MoveLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<MoveLocationActionDescription>(description, context, owner, target)
{
    int startMoveFrames;
    int stopMoveFrames;

    public Vector3 Direction { get; private set; }

    /// <summary>D-pad deflection, 0 to 1.</summary>
    public float NormalizedSpeed { get; private set; }

    /// <summary>Yaw in degrees.</summary>
    public float Angle { get; private set; }

    public bool IsStopping { get; private set; }

    /// <summary>True while the character only turns.</summary>
    public bool IsStartPhase => startMoveFrames > 0;

    public override void Update(double deltaTime)
    {
        if (!IsStopping)
            ReadDpad();
        var skippedFrames = Math.Max(0, (int)Math.Round(deltaTime * 30) - 1);
        startMoveFrames -= skippedFrames;
        if (IsStopping)
            stopMoveFrames -= skippedFrames;
        CallOnUpdate(deltaTime);
        startMoveFrames--;
        if (IsStopping && stopMoveFrames-- < 0)
            Halt();
    }

    /// <summary>Applies this tick's speed to the character. Called by the view.</summary>
    public void UpdateDpadSpeed()
    {
        var speed = NormalizedSpeed;
        if (IsStopping && Description.StopMoveFrames != 0)
            speed = speed * stopMoveFrames / Description.StopMoveFrames;
        Character.SetDpadSpeed(Math.Max(0, speed), isSmoothed: false);
    }

    protected override void OnInit()
    {
        // Leaving auto mode cancels the character's actions, so it must happen before this one subscribes.
        Deactivate(StateIds.Auto);
        Observe(Character.States[StateIds.CancelAction], Halt);
        CompleteOnChange(StateIds.CancelMoveAction);
        Observe(Character.States[StateIds.StopMoving], BeginStopping);
        ReadDpad();
        IsStopping = Direction.LengthSquared() < 1e-10f;
        stopMoveFrames = Description.StopMoveFrames;
        startMoveFrames = Character.CurrentDpadSpeed == 0 ? Description.StartMoveFrames : 0;
        Deactivate(StateIds.Default);
        Activate(StateIds.ManualMove);
    }

    protected override void Completed()
    {
        Activate(StateIds.Default);
        Deactivate(StateIds.ManualMove);
    }

    void ReadDpad()
    {
        var dpad = Context.ManagerModelView.DpadModelView;
        (Direction, NormalizedSpeed, Angle) = (dpad.Direction, dpad.Speed, dpad.Rotation);
    }

    void BeginStopping()
    {
        IsStopping = true;
        Deactivate(StateIds.ManualMove);
    }

    void Halt()
    {
        Character.ClearDpadSpeed();
        Complete();
    }
}
