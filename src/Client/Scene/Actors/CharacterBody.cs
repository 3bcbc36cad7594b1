using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors;

/// <summary>Places, moves and turns a character's body, and writes into the model where collisions let it go.</summary>
sealed class CharacterBody(CharacterController view)
{
    const float SpeedLerpRate = 10;
    const float RotationLerpRate = 10;
    const float BackingSpeed = 3.5f;

    /// <summary>Bodies below this height float in a swamp, whose opaque water would hide them.</summary>
    const float FloatingHeight = 0.8f;

    /// <summary>Lowest position of a floating body. The water is at 0.</summary>
    const float FloatingY = -0.1f;

    static readonly Vector3 StartOffset = new(0, 0.2f, 0);

    readonly float cadenceRatio = LocomotionCadence.ResolveRatio(
        view.Model.AvatarDescription.MoveSpeed,
        view.AvatarView.AnimationMoveSpeed
    );
    Quaternion targetRotation = Quaternion.Identity;
    float targetSpeed;
    float speedModifier = 1;

    public bool IsPlaced { get; private set; }

    public float Speed { get; private set; }

    CharacterModel Model => view.Model;

    Transform Transform => view.Transform;

    public void TurnTo(Quaternion rotation) => targetRotation = rotation;

    /// <summary>Puts the body on the ground at the model's position.</summary>
    public void SetStartPosition()
    {
        Teleport(Model.Position + StartOffset);
        Transform.LocalRotation = targetRotation = Angles.ToRotation(Model.Rotation);
        IsPlaced = true;
    }

    /// <summary>Moves the body for one frame, sliding along obstacles, and writes the result into the model.</summary>
    public void Move(Vector3 velocity)
    {
        if (view.IsDead || !IsPlaced || view.CharacterContainer.CharacterMove is not { } mover)
            return;
        mover.Enabled = true;
        mover.Walk(velocity);
        Model.SetPosition(ValidatedPosition(), sendEvent: false, strictConfirm: false);
    }

    /// <summary>Keeps the muzzle at the surface of the target: colliders are round, but animals are long.</summary>
    public void BackOutOf(CharacterController target)
    {
        var offset = (Transform.Position - target.Transform.Position).OnGround();
        var distance = view.CharacterContainer.MuzzleDistance + target.CharacterContainer.EnemyMarckController.Radius;
        if (distance - offset.Length() is > 0 and var overlap)
            Move(offset.Normalized() * Math.Min(BackingSpeed, overlap / view.World.Time.Delta));
    }

    public void SetRotation(Quaternion rotation)
    {
        Transform.LocalRotation = rotation;
        targetRotation = Angles.FromYaw(Angles.FromRotation(rotation).Y);
    }

    /// <summary>Reads the model's speed again; action views call it while the speed changes.</summary>
    public void UpdateSpeed()
    {
        targetSpeed = Model.CurrentDpadSpeed;
        speedModifier = (float)Model.Stats["move_speed_modifier"].GetAmount();
    }

    public void SmoothMotion(float seconds)
    {
        Transform.LocalRotation = Quaternion.Lerp(
            Transform.LocalRotation,
            targetRotation,
            Math.Min(seconds * RotationLerpRate, 1)
        );
        Speed =
            Model.IsDpadSpeedSmoothed && Speed < targetSpeed
                ? targetSpeed
                : float.Lerp(Speed, targetSpeed, Math.Min(seconds * SpeedLerpRate, 1));
        view.AnimatorController.SetMoveSpeed(Speed);
        view.AnimatorController.SetBootsSpeed(
            LocomotionCadence.ResolveBootsSpeed(
                speedModifier,
                cadenceRatio,
                LocomotionCadence.IsVisualLocomotion(targetSpeed, Speed)
            )
        );
    }

    public void OnChangePosition(Vector3 oldPosition, Vector3 newPosition, bool sync, bool strictConfirm)
    {
        if (sync && IsPlaced && view.CharacterContainer.CharacterMove is { } mover)
        {
            if (strictConfirm)
                Teleport(newPosition);
            else
            {
                mover.Move(newPosition - Transform.Position);
                Model.SyncPositionFromTransform(ValidatedPosition());
            }
        }
        UpdateBounds();
        if (!IsPlaced)
            return;
        view.LocationController.RoadsSystem?.Paint(Transform);
        view.LocationController.Footprints?.Follow(Transform);
        view.BattleController.Location.HysteresisZone.Process(
            view.BattleController.Character,
            Model,
            Model.Position,
            oldPosition
        );
    }

    /// <summary>Until it is placed the body is parked far away, so only its size counts.</summary>
    public void UpdateBounds() =>
        Model.Bounds = IsPlaced ? view.GetBounds() : view.GetBounds() with { Center = Model.Position.OnGround() };

    void Teleport(Vector3 position)
    {
        Transform.Position = GroundProjectionHelper.TryProject(position, out var grounded) ? grounded : position;
        Model.SyncPositionFromTransform(ValidatedPosition());
        Model.Bounds = view.GetBounds();
    }

    /// <summary>
    /// Positions are saved, so a body that left the terrain or lost its coordinates is put back first. Lifts small animals to the
    /// surface of a swamp.
    /// </summary>
    Vector3 ValidatedPosition()
    {
        var location = view.LocationController.Description;
        var limit = new Vector3(location.ChunksCountX, 1, location.ChunksCountZ) * location.ChunkScale / 2;
        var position = Transform.Position;
        var valid = float.IsFinite(position.LengthSquared()) ? Vector3.Clamp(position, -limit, limit) : Vector3.Zero;
        if (valid != position)
            Transform.Position = GroundProjectionHelper.TryProject(valid, out var grounded)
                ? grounded
                : valid with
                {
                    Y = 0,
                };
        if (Transform.Position.Y < FloatingY && view.CharacterContainer.CharacterMove?.Height < FloatingHeight)
            Transform.Position = Transform.Position with { Y = FloatingY };
        return Transform.Position;
    }
}
