using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Actors;

// Position, rotation and movement speed.
public sealed partial class CharacterModel
{
    // Body parts are indexed from 0; these are the other attachment points.
    public const int RightHandPart = -1;
    public const int LeftHandPart = -2;
    public const int MuzzlePart = -3;

    /// <summary>Largest angle in degrees at which a character faces a target.</summary>
    public const float FacingHalfAngle = 45;

    // Swamp depth in metres at which the slowdown starts.
    const float SwampDryOffset = 0.05f;

    readonly Vector3Property position;
    readonly Vector3Property rotation;
    readonly Vector3Property speed;
    readonly BoundsProperty bounds;
    readonly HashSet<ILocationObject> bushes = [];
    IState inSwamp;
    SpeedModifierState heavyload;
    SpeedModifierState stealth;
    ColdState cold;
    ColdState freezing;
    float maximumMoveBlend;
    int speedTraps;
    float slowSpeed;

    /// <summary>Raised on every <see cref="SetPosition"/>.</summary>
    public event CharacterPositionHandler? OnChangePosition;

    public event Action<Vector3>? OnChangeRotation;

    /// <summary>Raised when the result of <see cref="GetMaximumMoveBlend"/> changes.</summary>
    public event Action? MoveBlendChanged;

    public event CharacterModelHandler? BushChanged;

    public Vector3 Position => position.Value;

    /// <summary>Euler angles in degrees.</summary>
    public Vector3 Rotation => rotation.Value;

    /// <summary>The facing direction.</summary>
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(Rotation));

    /// <summary>World bounds of the body, set by the view.</summary>
    public Bounds Bounds
    {
        get => bounds.Value;
        set => bounds.Value = value;
    }

    /// <summary>Corners of the path being followed.</summary>
    public NonSerializableProperty<Vector3[]> Path { get; }

    public ActualProperty<bool> IsAiDriven { get; }

    /// <summary>World position of a body part, provided by the view while one is attached.</summary>
    public UpdateParamProperty<Vector3, int> PartPosition { get; } = new(default);

    public UpdateParamProperty<Vector3, int> PartRotation { get; } = new(default);

    /// <summary>True once the character has been given its spawn position.</summary>
    public bool InitedPosition { get; private set; }

    /// <summary>Current speed as a fraction of full speed, 0 to 1.</summary>
    public float CurrentDpadSpeed { get; private set; }

    /// <summary>
    /// True if <see cref="CurrentDpadSpeed"/> is already smoothed, so the view must not smooth it again.
    /// </summary>
    public bool IsDpadSpeedSmoothed { get; private set; }

    public float CurrentSpeed { get; private set; }

    /// <summary>The bushes the character is standing in.</summary>
    public IReadOnlySet<ILocationObject> Bushes => bushes;

    public bool InBushes => bushes.Count > 0;

    /// <summary>True while visible to the player.</summary>
    public bool Visible { get; set; }

    public override void Place(Vector3 position, Vector3 rotation) => Move(position, rotation);

    public void Move(Vector3 position, Vector3 rotation)
    {
        SetPosition(position, true, false);
        SetRotation(rotation, true);
    }

    public void SetPosition(Vector3 value, bool sendEvent, bool strictConfirm)
    {
        var old = Position;
        position.Value = value;
        OnChangePosition?.Invoke(old, value, sendEvent, strictConfirm);
    }

    public void SetRotation(Vector3 value, bool sendEvent)
    {
        rotation.Value = value;
        if (sendEvent)
            OnChangeRotation?.Invoke(value);
    }

    /// <summary>Returns the position of a body part, or a point at chest height if there is no view.</summary>
    public Vector3 GetPartPosition(int part) =>
        PartPosition.HasUpdater ? PartPosition.GetValue(part) : Position + Vector3.UnitY;

    /// <summary>Turns the character towards a point. Does nothing if it stands there, as at the point of a target that is gone.</summary>
    public void Face(Vector3 point)
    {
        if (point.GroundDistance(Position) > 0)
            SetRotation(new Vector3(0, Angles.YawOf(point - Position), 0), true);
    }

    /// <summary>Returns the degrees, 0..180, between a direction and the one that the character faces.</summary>
    public float GetAngleTo(Vector3 direction) => Math.Abs(Angles.Difference(Rotation.Y, Angles.YawOf(direction)));

    public bool IsFacing(Vector3 point) => GetAngleTo(point - Position) <= FacingHalfAngle;

    /// <summary>Stores the view's actual position without raising <see cref="OnChangePosition"/>.</summary>
    public void SyncPositionFromTransform(Vector3 value) => position.Value = value;

    public void InitPosition() => InitedPosition = true;

    public void SetSpeedProperty(Vector3 value) => speed.Value = value;

    /// <summary>Sets the velocity to this speed along the facing direction.</summary>
    public void ChangeSpeed(float value)
    {
        CurrentSpeed = value;
        speed.Value = Forward * value;
    }

    public void SetDpadSpeed(float blend, bool isSmoothed)
    {
        IsDpadSpeedSmoothed = isSmoothed;
        CurrentDpadSpeed = Math.Min(blend, GetMaximumMoveBlend());
    }

    public void ClearDpadSpeed() => (CurrentDpadSpeed, IsDpadSpeedSmoothed) = (0, false);

    /// <summary>Returns the current speed in metres per second.</summary>
    public float GetSpeed() =>
        CurrentDpadSpeed * (AvatarDescription.MoveSpeed * (float)Stats["move_speed_modifier"].GetAmount());

    /// <summary>Returns the speed limit as a fraction of full speed.</summary>
    public float GetMaximumMoveBlend()
    {
        if (Stats["root_effect_count"].GetAmount() > 0)
            return 0;
        var blend = (float)Stats["maximum_move_blend"].GetAmount();
        if (speedTraps > 0)
            blend *= slowSpeed;
        if (inSwamp.Activated)
            blend *= 1 + 1.5f * Math.Min(Position.Y + SwampDryOffset, 0);
        if (heavyload.Activated)
            blend *= heavyload.Description.SpeedModifier;
        if (cold.Activated)
            blend *= cold.Description.MoveSpeedModifier;
        if (freezing.Activated)
            blend *= freezing.Description.MoveSpeedModifier;
        if (stealth.Activated)
            blend *= stealth.Description.SpeedModifier + (float)Stats["stealth_speed_modifier"].GetAmount();
        return IsDefecateMaximum() ? blend * 0.275f : blend;
    }

    /// <summary>Enters a slowing trap. With overlapping traps, the most recent factor applies.</summary>
    public void IncSpeedTrapState(float slowFactor)
    {
        slowSpeed = slowFactor;
        speedTraps++;
        OnMaximumMoveBlendChanged();
    }

    public void DecSpeedTrapState()
    {
        // Traps of an unloaded location can still report exits.
        speedTraps = Math.Max(speedTraps - 1, 0);
        OnMaximumMoveBlendChanged();
    }

    /// <summary>Resets the trap count on leaving a location, without raising events.</summary>
    public void ClearSpeedTrapState()
    {
        speedTraps = 0;
        maximumMoveBlend = GetMaximumMoveBlend();
    }

    public void AppendToBush(ILocationObject bush)
    {
        bushes.Add(bush);
        BushChanged?.Invoke(this);
    }

    public void RemoveFromBush(ILocationObject bush)
    {
        bushes.Remove(bush);
        BushChanged?.Invoke(this);
    }

    [MemberNotNull(nameof(inSwamp), nameof(heavyload), nameof(stealth), nameof(cold), nameof(freezing))]
    void BindSpeed()
    {
        inSwamp = States["in_swamp"];
        heavyload = (SpeedModifierState)States["heavyload"];
        stealth = (SpeedModifierState)States["player_stealth"];
        cold = (ColdState)States["cold"];
        freezing = (ColdState)States["freezing"];
        maximumMoveBlend = GetMaximumMoveBlend();
        foreach (var state in (ReadOnlySpan<IState>)[heavyload, cold, freezing, stealth])
            state.Changed += _ => OnMaximumMoveBlendChanged();
        foreach (
            var stat in (ReadOnlySpan<string>)["maximum_move_blend", "root_effect_count", "stealth_speed_modifier"]
        )
            Stats[stat].AmountChanged += (_, _, _) => OnMaximumMoveBlendChanged();
        Stats[StatIds.Defecate].AmountChanged += (_, _, _) =>
        {
            if (IsDefecateMaximum())
                States.Activate("cancel_action");
            OnMaximumMoveBlendChanged();
        };
    }

    void OnMaximumMoveBlendChanged()
    {
        var blend = GetMaximumMoveBlend();
        if (blend == maximumMoveBlend)
            return;
        maximumMoveBlend = blend;
        MoveBlendChanged?.Invoke();
    }

    public bool IsDefecateMaximum() =>
        Stats[StatIds.Defecate] is ConsumableResource defecate && defecate.GetAmount() >= defecate.Maximum;
}
