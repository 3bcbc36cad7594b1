using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Tools;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Actions.Interaction;

/// <summary>One swing at a resource: a wind-up, a hit that takes one unit, and a recovery. It cannot be cancelled.</summary>
public sealed class GatheringLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ResourceObjectModel target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    double elapsed;
    bool hasHit;

    /// <summary>Raised at the hit. The result is null unless the hit depleted the resource.</summary>
    public event Action<IRewardResult?, ITool>? OnGathered;

    public ResourceObjectModel Resource => (ResourceObjectModel)Target!;

    /// <summary>Null if the character has no suitable tool, in which case the action ends without a hit.</summary>
    public ITool? Tool { get; private set; }

    /// <summary>Seconds from the start to the hit.</summary>
    public float WindUpTime { get; private set; }

    /// <summary>Seconds from the hit to completion.</summary>
    public float RecoveryTime { get; private set; }

    public override void Update(double deltaTime)
    {
        elapsed += deltaTime;
        Character.ClearDpadSpeed();
        FaceTarget();
        if (!hasHit && elapsed >= WindUpTime)
        {
            // The tool may have been moved, or the resource depleted by another character, during the wind-up.
            if (!Resource.CanUse || Resource.Description.ToolFinder.GetTool(Character) is not { } tool)
            {
                Complete();
                return;
            }
            Hit(tool);
        }
        if (hasHit && elapsed >= WindUpTime + RecoveryTime)
            Complete();
        CallOnUpdate(deltaTime);
    }

    protected override void OnInit()
    {
        CompleteOnChange(StateIds.DisableActions);
        Activate(StateIds.Busy, StateIds.SoftLock);
        Deactivate(StateIds.Default, StateIds.Stealth);
        Tool = Resource.Description.ToolFinder.GetTool(Character);
        var speed =
            (Tool?.Description.SpeedModifier ?? 0) * (float)Character.Stats["gathering_speed_modifier"].GetAmount();
        if (Tool is null || speed <= 0)
            Complete();
        else
            (WindUpTime, RecoveryTime) = (Tool.Description.StartTime / speed, Tool.Description.EndingTime / speed);
    }

    protected override void Completed()
    {
        Deactivate(StateIds.Busy, StateIds.SoftLock);
        Activate(StateIds.Default);
    }

    void Hit(ITool tool)
    {
        hasHit = true;
        Tool = tool;
        var arguments = Context.CreateArguments();
        tool.Use(Character, arguments, 1);
        Resource.Amount--;
        if (IsPlayer)
        {
            Resource.Description.GatheringReward.Award(Context.Player, arguments);
            Context.LocationModel.MakePlayerNoise(Character.Position, PlayerNoise.Blow);
        }
        var result = Resource.CanUse ? null : Resource.Description.CharacterGatheringReward.Award(Character, arguments);
        if (IsPlayer)
            PublishGatherEvents(result);
        OnGathered?.Invoke(result, tool);
    }

    void PublishGatherEvents(IRewardResult? result)
    {
        if (result is LimitedInventoryStackRewardResult { AddAmount: > 0 } stack)
            GameEventBus.Instance?.Publish(new GatherEvent(stack.StackId, Context.LocationModel.Id, stack.AddAmount));
        else if (result is CompositeRewardResult composite)
            foreach (var child in composite.RewardResults)
                PublishGatherEvents(child);
    }
}
