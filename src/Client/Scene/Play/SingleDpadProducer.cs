using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Movement;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Play;

/// <summary>
/// Turns the movement d-pad into the player's move actions. In the danger zone of a blow, moving comes before a held attack key, work
/// and stealth, and ends a stun.
/// </summary>
public sealed class SingleDpadProducer(BattleController battle) : AbstractDpadProducer
{
    /// <summary>Largest angle in degrees between the movement and an enemy at which a held attack key stops the player to strike.</summary>
    const float MaxStrikeAngle = 60;

    /// <summary>Metres. With a weapon that reaches farther, the player could not get off dangerous ground towards an enemy.</summary>
    const float MaxStrikeDistance = 3;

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
        var isInDanger = DangerZones.Contain(battle.BattleContext, battle.Character, battle.Character.Position);
        if (isInDanger)
        {
            battle.Character.States.Deactivate(StateIds.Stealth);
            battle.Character.States.Deactivate(StateIds.Stun);
            if (IsBusy)
                battle.Character.States.Activate(StateIds.DisableActions);
        }
        if (!IsBusy && !isInDanger && IsRunningAtEnemyInReach())
        {
            if (isMoving)
                battle.BattleContext.AddAction("cancel_character_move_action", battle.Character);
            return;
        }
        if (IsBusy || (isMoving && !move!.IsStopping))
            return;
        dpad.IsStartingMove = true;
        battle.BattleContext.AddAction(
            isMoving ? "cancel_character_move_action" : "cancel_character_action",
            battle.Character
        );
        dpad.IsStartingMove = false;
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

    bool IsRunningAtEnemyInReach()
    {
        var character = battle.Character;
        return character.States[StateIds.AttackPressed].Activated
            && character.EnemyTarget.Item is CharacterModel { IsDead: false } enemy
            && AttackRangeCheck.IsTargetInRange(
                character.Position,
                enemy.Position,
                enemy.Bounds,
                Math.Min(character.GetAttackRange(), MaxStrikeDistance)
            )
            && Angles.Between(CurrentDirection, (enemy.Position - character.Position).OnGround()) <= MaxStrikeAngle
            && WeaponStrike.CanHit(battle.BattleContext, character, enemy);
    }

    void FillModelDirections(float speed)
    {
        dpad.SetDpadDirection(CurrentDirection);
        dpad.SetDpadAngle(CurrentAngle);
        dpad.SetDpadSpeed(speed);
    }
}
