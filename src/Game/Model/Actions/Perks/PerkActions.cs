/*
 * Runs the perk actions: slot cooldown, sneaking, dodge roll, speed-up, healing over time and
 * camera zoom. The first two do their work in OnInit and complete in OnStart; the others set up
 * states or observers in OnInit and count time in Update. A perk change ends the speed-up and the
 * healing, but only sends the zoom into its return. Roll and zoom publish values and then call
 * CallOnUpdate, so listeners read the state of the current tick.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Animation;

namespace Emberhold.Game.Model.Actions.Perks;

public sealed class PerkUseLocationActionDescription(string id, DataNode node) : LocationActionDescriptionBase(id, node)
{
    [DslField(type: "player_perk_slots")]
    public string SlotId { get; } = node.GetString("slot_id");
}

/// <summary>Starts a perk slot's cooldown without checking it.</summary>
public sealed class PerkUseLocationAction(
    PerkUseLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<PerkUseLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Description.SlotId must name a slot of the player in Context, whose cooldown is started even
    /// if the owner is another character.
    /// </summary>
    protected override void OnInit() => Context.Player.PerkSlots[Description.SlotId].UsePerk();

    protected override void OnStart() => Complete();
}

public sealed class CharacterSneakLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField(type: "actions")]
    public string StealthActionOnId { get; } = node.GetString("stealth_action_on_id");

    [DslField(type: "actions")]
    public string StealthActionOffId { get; } = node.GetString("stealth_action_off_id");
}

/// <summary>Toggles sneaking.</summary>
public sealed class CharacterSneakLocationAction(
    CharacterSneakLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<CharacterSneakLocationActionDescription>(description, context, owner, target)
{
    protected override void OnInit()
    {
        // The current state decides the direction, so the same action id switches sneaking on and
        // off.
        if (IsActive(StateIds.Stealth))
            Deactivate(StateIds.Stealth);
        else
            Activate(StateIds.Stealth);
    }

    protected override void OnStart() => Complete();
}

public sealed class CharacterRollLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>Duration of the roll in seconds.</summary>
    public float Delay { get; } = node.GetFloat("delay");

    public string ActivateActionId { get; } = node.GetString("activate_action_id");

    public string DeactivateActionId { get; } = node.GetString("deactivate_action_id");
}

/// <summary>A dodge roll that the d-pad can steer. The view moves the character on every OnUpdate.</summary>
public sealed class CharacterRollLocationAction(
    CharacterRollLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<CharacterRollLocationActionDescription>(description, context, owner, target)
{
    readonly Curve speedCurve = context.References.CurveReferences["CharacterRollMoveSpeed"];
    /// <summary>
    /// Taken once in OnInit; a change to the speed modifier during the roll has no effect on it.
    /// </summary>
    float baseSpeed;
    /// <summary>
    /// The share of the roll that has passed. It is not clamped, so the last tick can go beyond 1.
    /// </summary>
    float progress;

    /// <summary>Velocity in metres per second.</summary>
    public Vector3 Shift { get; private set; }

    /// <summary>Yaw in degrees.</summary>
    public float CurrentRotation { get; private set; }

    DpadModelView Dpad => Context.ManagerModelView.DpadModelView;

    /// <summary>
    /// The threshold is for the squared length, so the stick counts from a deflection of 0.1.
    /// </summary>
    bool IsSteered => Dpad.Direction.LengthSquared() >= 0.01f;

    public override void Update(double deltaTime)
    {
        // With a delay of 0.5 and ticks of 0.25 seconds, progress goes 0.5, then 1, and the roll
        // ends on the second tick. A delay of 0 or less would break the division, so it jumps to 1
        // and the roll lasts one tick.
        progress = Description.Delay > 0 ? progress + (float)deltaTime / Description.Delay : 1;
        CurrentRotation = IsSteered ? Dpad.Rotation : Character.Rotation.Y;
        // Without input the character rolls the way it faces. Steering is read anew on each tick,
        // so the direction can change in mid-roll.
        Shift = (IsSteered ? Dpad.Direction : Character.Forward) * (baseSpeed * speedCurve.Evaluate(progress));
        CallOnUpdate(deltaTime);
        if (progress >= 1)
            Complete();
    }

    protected override void OnInit()
    {
        // The floor of 1 keeps a slowed character rolling: a move speed of 3 with a modifier of
        // 0.2 gives 0.6, which is raised to 1.
        baseSpeed = Math.Max(
            Character.AvatarDescription.MoveSpeed * (float)Character.Stats["move_speed_modifier"].GetAmount(),
            1
        );
        Activate(StateIds.Rolling, StateIds.Busy);
        Deactivate(StateIds.Auto, StateIds.Stealth);
        // Gives readers a valid yaw before the first Update.
        CurrentRotation = Character.Rotation.Y;
    }

    protected override void Completed()
    {
        // A player who still holds the stick keeps the speed and runs on out of the roll;
        // otherwise the character stops.
        if (!IsSteered)
            Character.ClearDpadSpeed();
        Deactivate(StateIds.Rolling, StateIds.Busy);
    }
}

public sealed class CharacterSpeedUpLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>The amount that gives the duration in seconds.</summary>
    [DslField(type: "amounts")]
    public string TimeAmountId { get; } = node.GetString("time_amount_id");
}

/// <summary>Holds the "speed_up" state for a time, or until the player changes a perk.</summary>
public sealed class CharacterSpeedUpLocationAction(
    CharacterSpeedUpLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<CharacterSpeedUpLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Generated once for the owner when the action is created, then counted down by Update.
    /// </summary>
    double remaining = context.References.Amounts[description.TimeAmountId].Generate(owner);

    public override void Update(double deltaTime)
    {
        remaining -= deltaTime;
        if (remaining <= 0)
            Complete();
    }

    protected override void OnInit()
    {
        Activate(StateIds.SpeedUp);
        ObservePerkChanges(Complete);
    }

    /// <summary>
    /// The state is released on disposal and not in Completed, so it is held for as long as the
    /// action exists.
    /// </summary>
    protected override void Disposed() => Deactivate(StateIds.SpeedUp);
}

public sealed class CharacterHealingLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    [DslField("health_amount")]
    public double HealAmount { get; } = node.GetFloat("health_amount");

    /// <summary>The number of intervals. There is one heal more, because the first is immediate.</summary>
    [DslField("healing_count")]
    public double HealCount { get; } = node.GetFloat("healing_count");

    /// <summary>Seconds between heals.</summary>
    [DslField("healing_interval")]
    public double HealInterval { get; } = node.GetFloat("healing_interval");

    public double Cooldown { get; } = node.GetFloat("cooldown");
}

/// <summary>Heals over time until the character dies or the player changes a perk.</summary>
public sealed class CharacterHealingLocationAction(
    CharacterHealingLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<CharacterHealingLocationActionDescription>(description, context, owner, target)
{
    readonly IResource health = owner.Stats[StatIds.Health];
    double elapsed;
    /// <summary>
    /// Heals given so far; multiplied by the interval, it gives the time at which the next one is
    /// due.
    /// </summary>
    int heals;

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        // With an interval of 2 and a count of 3, heals fall at about 0, 2, 4 and 6 seconds, and
        // the one at 6 also completes the action. The first is immediate because 0 heals make the
        // due time 0. A tick gives at most one heal.
        if (elapsed < Description.HealInterval * heals)
            return;
        if (!Character.IsDead)
            health.Add(Description.HealAmount);
        heals++;
        if (elapsed >= Description.HealCount * Description.HealInterval)
            Complete();
    }

    protected override void OnInit()
    {
        ObservePerkChanges(Complete);
        // Death is noticed through the health change itself, without waiting for the next heal.
        Observe(health, OnHealthChanged);
    }

    void OnHealthChanged()
    {
        if (Character.IsDead)
            Complete();
    }
}

public sealed class CharacterZoomOutLocationActionDescription(string id, DataNode node)
    : LocationActionDescriptionBase(id, node)
{
    /// <summary>Seconds that the camera takes to pull back, and again to return.</summary>
    public double Delay { get; } = node.GetFloat("delay");
}

/// <summary>Pulls the camera back and returns it. A cancel or a perk change skips to the return.</summary>
public sealed class CharacterZoomOutLocationAction(
    CharacterZoomOutLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<CharacterZoomOutLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Time on a scale of two delays: the first covers the pull back, the second the return.
    /// BeginExit can move it forward.
    /// </summary>
    double elapsed;

    /// <summary>Raised when the return begins.</summary>
    public event Action? OnStop;

    public bool ExitSequence { get; private set; }

    /// <summary>Runs from 0 to 1 while pulling back and from 1 to 2 while returning.</summary>
    public float GetProgress() => Description.Delay > 0 ? (float)(elapsed / Description.Delay) : 2;

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        CallOnUpdate(deltaTime);
        // With a delay of 1, the return begins at 1 second and the action completes at 2. While
        // returning, the second branch is still entered on each tick, and BeginExit ignores the
        // repeated calls.
        if (ExitSequence && elapsed >= 2 * Description.Delay)
            Complete();
        else if (elapsed >= Description.Delay)
            BeginExit();
    }

    protected override void OnInit()
    {
        // This state ends the action at once, without the return that a cancel or a perk change
        // gets.
        CompleteOnChange(StateIds.DisableActions);
        ObservePerkChanges(BeginExit);
        Observe(Character.States[StateIds.CancelAction], BeginExit);
    }

    void BeginExit()
    {
        // The timer, a cancel and a perk change can all lead here, but only the first call counts.
        // A later one would set the time back and restart the return.
        if (ExitSequence)
            return;
        ExitSequence = true;
        // Skips what is left of the pull back: a cancel at 0.3 of a 1 second delay jumps to 1, and
        // the return still takes its full second. Set before the event, so handlers read the time
        // at which the return begins.
        elapsed = Description.Delay;
        OnStop?.Invoke();
    }
}

/// <summary>
/// Ties the action ids used in data to the classes above; an id that is changed here must be
/// changed in the data too.
/// </summary>
sealed class PerkActionTypes : TypeTable<ILocationAction, LocationActionDescriptionBase>
{
    public PerkActionTypes()
    {
        Add<PerkUseLocationAction>("use_perk_slot");
        Add<CharacterSneakLocationAction>("character_sneak");
        Add<CharacterRollLocationAction>("character_roll");
        Add<CharacterSpeedUpLocationAction>("character_speed_up");
        Add<CharacterHealingLocationAction>("character_healing");
        Add<CharacterZoomOutLocationAction>("character_zoom_out");
    }
}
