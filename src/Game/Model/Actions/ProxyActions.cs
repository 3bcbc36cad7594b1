/*
 * Puts a channelling time, during which the character is soft-locked, in front of another action.
 * OnStart sets the states and the interrupts, Update counts the time and hands over to the proxied
 * action, and Cancel ends the channel without that hand-over. Both endings go through Complete,
 * and Completed lifts the lock.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Actions;

public abstract class ProxyLocationActionDescription(string id, DataNode node)
    : SimpleLocationActionDescription(id, node)
{
    /// <summary>The action to start, with the same owner and target.</summary>
    [DslField("proxy_location_action_id", "location_actions")]
    public string ProxyActionId { get; } = node.GetString("proxy_location_action_id");
}

public sealed class ProcessProxyLocationActionDescription(string id, DataNode node)
    : ProxyLocationActionDescription(id, node)
{
    /// <summary>Seconds until the proxied action starts.</summary>
    public float Duration { get; } = node.GetFloat("duration");
}

/// <summary>Starts another action after a channelling time. A hit, a cancel or sneaking interrupts it.</summary>
public sealed class ProcessProxyLocationAction(
    ProcessProxyLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<ProcessProxyLocationActionDescription>(description, context, owner, target)
{
    double elapsed;

    public bool IsCanceled { get; private set; }

    public override ILocationObject? WorkTarget => Target;

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        // With a duration of 2 and steps of 0.5, the fourth update starts the proxied action; a
        // duration of 0 starts it on the first.
        if (elapsed >= Description.Duration)
        {
            Context.AddAction(Description.ProxyActionId, Owner, Target);
            Complete();
        }
        CallOnUpdate(deltaTime);
    }

    protected override void OnStart()
    {
        FaceTarget();
        Activate(StateIds.SoftLock);
        // Stealth ends before it is observed below, so that this change does not itself call
        // Cancel.
        Deactivate(StateIds.Default, StateIds.Stealth);
        ObserveHits(Cancel);
        Observe(Character.States[StateIds.CancelAction], Cancel);
        Observe(Character.States[StateIds.Stealth], Cancel);
    }

    protected override void Completed()
    {
        Activate(StateIds.Default);
        Deactivate(StateIds.SoftLock);
    }

    void Cancel()
    {
        // Set before Complete, so that whatever reacts to the completion can tell an interruption
        // from a finished channel.
        IsCanceled = true;
        Complete();
    }
}
