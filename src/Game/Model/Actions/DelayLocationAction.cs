using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Actions;

public class DelayLocationActionDescription(string id, DataNode node) : LocationActionDescriptionBase(id, node)
{
    /// <summary>Seconds.</summary>
    public float Delay { get; } = node.GetFloat("delay");

    public bool StopMove { get; } = node.GetBool("stop_move", true);

    [DslField("block_ui")]
    public bool BlockUI { get; } = node.GetBool("block_ui", true);

    /// <summary>If true, the character is not marked busy, so other input can interrupt the pause.</summary>
    public bool Interrupted { get; } = node.GetBool("interrupted");
}

/// <summary>A timed pause of a character, and the base class of actions that do something after one.</summary>
public class DelayLocationAction<TDescription>(
    TDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<TDescription>(description, context, owner, target)
    where TDescription : DelayLocationActionDescription
{
    double elapsed;

    /// <summary>True if the action ended before the delay ran out.</summary>
    public bool IsCancelled => IsComplete && elapsed < Description.Delay;

    public override void Update(double deltaTime)
    {
        if (Description.StopMove)
            Character.ClearDpadSpeed();
        elapsed += deltaTime;
        if (elapsed < Description.Delay)
            return;
        OnDelayComplete();
        Complete();
    }

    protected override void OnStart()
    {
        Deactivate(StateIds.Default);
        if (!Description.Interrupted)
            Activate(StateIds.Busy);
        if (Description.Delay <= 0)
            Complete();
    }

    /// <summary>Runs when a positive delay has run out, just before completion.</summary>
    protected virtual void OnDelayComplete() { }

    protected override void Completed()
    {
        Activate(StateIds.Default);
        if (!Description.Interrupted)
            Deactivate(StateIds.Busy);
    }
}
