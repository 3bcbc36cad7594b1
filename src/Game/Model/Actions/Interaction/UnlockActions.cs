/*
 * Handles locks and doors. The unlock action checks a requirement on start, registers its
 * interruptions, then counts time in Update and toggles the lock when the duration is reached. The
 * opening variant skips that work whenever it regards the container as unlocked. The door actions
 * need no time: they set a trigger on the location and complete.
 */
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Actions.Interaction;

/// <summary>
/// Works on a container's lock for its unlock duration, then toggles it. A cancel, sneaking or a hit interrupts the
/// work. The view opens the loot dialog if the container is unlocked on completion.
/// </summary>
public class UnlockLootObjectLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    double elapsed;

    /// <summary>
    /// The lock is fetched again for UnlockDuration because a C# property initializer cannot read
    /// another instance property.
    /// </summary>
    public UnlockModel UnlockModel { get; } = target.GetUnlock();

    public override ILocationObject? WorkTarget => Target;

    /// <summary>
    /// What subclasses may widen. The lock's own state stays in UnlockModel, and OnWorkDone goes by
    /// that.
    /// </summary>
    public virtual bool IsUnlocked => UnlockModel.IsUnlocked;

    /// <summary>In seconds.</summary>
    public double UnlockDuration { get; } = target.GetUnlock().Description.UnlockDuration.Generate(context.Player);

    /// <summary>
    /// With a duration of 2 and ticks of 0.5, the fourth call does the work. CallOnUpdate also runs
    /// on that last tick, after completion.
    /// </summary>
    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        Character.ClearDpadSpeed();
        if (elapsed >= UnlockDuration)
        {
            OnWorkDone();
            Complete();
        }
        CallOnUpdate(deltaTime);
    }

    protected Arguments CreateArguments()
    {
        var arguments = Context.CreateArguments();
        arguments["loot"] = Target;
        return arguments;
    }

    protected virtual void OnWorkDone()
    {
        if (UnlockModel.IsUnlocked)
            UnlockModel.Lock();
        else
            UnlockModel.Unlock(Context.LocationModel, CreateArguments());
    }

    /// <summary>
    /// Separate from Complete so that a subclass can react to a cancel; an override has to call the
    /// base, or the action keeps running.
    /// </summary>
    protected virtual void OnCancelled() => Complete();

    /// <summary>
    /// A failed requirement ends the action before any state is changed or observed. Otherwise
    /// Stealth is switched off before its observer is registered, because the action's own change
    /// would end it if the order were reversed.
    /// </summary>
    protected override void OnStart()
    {
        if (!UnlockModel.Description.UnlockRequirement.Check(Context.LocationModel, CreateArguments()))
        {
            Complete();
            return;
        }
        FaceTarget();
        Deactivate(StateIds.Default, StateIds.Stealth);
        Activate(StateIds.SoftLock);
        CompleteOnChange(StateIds.Stealth);
        Observe(Character.States[StateIds.CancelAction], OnCancelled);
        Observe(Character.Stats[StatIds.Health], () => CompleteIf(Character.IsDead));
        ObserveHits(Complete);
    }

    protected override void Completed()
    {
        Activate(StateIds.Default);
        Deactivate(StateIds.SoftLock);
    }
}

/// <summary>Opens a container: immediately if it is unlocked or at home, otherwise after unlocking it.</summary>
public sealed class OpenUnlockedLootObjectLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : UnlockLootObjectLocationAction(description, context, owner, target)
{
    public bool IsHome => Context.IsAtHome;

    /// <summary>
    /// At home a container counts as open although its lock is left untouched.
    /// </summary>
    public override bool IsUnlocked => base.IsUnlocked || IsHome;

    /// <summary>
    /// Checked on each tick, so if the container gets unlocked during the work, the action ends
    /// there and does not reach the toggle, which would lock it again.
    /// </summary>
    public override void Update(double deltaTime)
    {
        if (IsUnlocked)
            Complete();
        else
            base.Update(deltaTime);
    }

    /// <summary>
    /// An open container needs neither the requirement check nor the interruption observers, since
    /// the action completes within this call.
    /// </summary>
    protected override void OnStart()
    {
        if (!IsUnlocked)
        {
            base.OnStart();
            return;
        }
        FaceTarget();
        Deactivate(StateIds.Stealth);
        Complete();
    }
}

/// <summary>Opens a door by setting the location trigger that it names.</summary>
public class UseTriggerDoorLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// The target must carry a trigger id; the door itself is not touched here.
    /// </summary>
    protected override void OnStart()
    {
        Context.LocationModel.SetTrigger(Target!.GetValue<string>(PropertyKeys.TriggerId), true);
        Complete();
    }
}

/// <summary>Opens a door, and ends sneaking.</summary>
public sealed class OpenLocationDoorLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : UseTriggerDoorLocationAction(description, context, owner, target)
{
    protected override void OnInit() => Deactivate(StateIds.Stealth);
}
