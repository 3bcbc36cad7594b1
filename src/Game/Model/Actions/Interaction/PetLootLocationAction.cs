/*
 * Lets a pet dig up loot by reusing the timed unlocking of a container and awarding rewards to the
 * player around it. Starting registers the target's waypoints as points of interest, awards the
 * start reward and hands over to the inherited work. A cancel awards the cancel reward; other
 * endings award the complete reward. Both outcomes pass through Completed, so a flag tells them
 * apart.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Actions.Interaction;

/// <summary>The rules are run on the player, with the arguments "loot", "player" and "location".</summary>
public sealed class PetLootLocationActionDescription(string id, DataNode node)
    : SimpleLocationActionDescription(id, node)
{
    [DslGivesArgument("loot", "player", "location")]
    public IRequirement UseRequirement { get; } = node.GetDescription<IRequirement>("use_requirement");

    /// <summary>Met while the pet is too tired.</summary>
    [DslField("pet_weariness_requirement"), DslGivesArgument("loot", "player", "location")]
    public IRequirement PetWearinessReguirement { get; } =
        node.GetDescription<IRequirement>("pet_weariness_requirement");

    [DslGivesArgument("loot", "player", "location")]
    public IReward StartReward { get; } = node.GetDescription<IReward>("start_reward");

    [DslGivesArgument("loot", "player", "location")]
    public IReward CancelReward { get; } = node.GetDescription<IReward>("cancel_reward");

    [DslGivesArgument("loot", "player", "location")]
    public IReward CompleteReward { get; } = node.GetDescription<IReward>("complete_reward");

    /// <summary>The points of interest under which the target's waypoints are registered. Further waypoints are ignored.</summary>
    public List<string> PointsName { get; } = node.GetStringList("points_name");
}

/// <summary>Waits while the pet digs up loot. The rewards direct the pet's behaviour.</summary>
public sealed class PetLootLocationAction(
    PetLootLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : UnlockLootObjectLocationAction(description, context, owner, target)
{
    /// <summary>
    /// Set only by OnCancelled and read by Completed to choose between the two final rewards.
    /// </summary>
    bool wasCancelled;

    /// <summary>
    /// Zip pairs names and waypoints by position and stops at the shorter list: two names and three
    /// waypoints register two points. They are registered before the start reward, so its rules can
    /// already find them. The base call comes last because it may complete the action at once if
    /// the unlock requirement fails.
    /// </summary>
    protected override void OnStart()
    {
        Deactivate(StateIds.Stealth);
        foreach (var (name, point) in description.PointsName.Zip(Target!.GetValue<Vector3[]>(PropertyKeys.Waypoints)))
            Context.LocationModel.AddPointOfInterest(name, point);
        description.StartReward.Award(Context.Player, CreateArguments());
        base.OnStart();
    }

    /// <summary>
    /// The inherited work toggles the lock, so without this check a container unlocked in the
    /// meantime would be locked again.
    /// </summary>
    protected override void OnWorkDone()
    {
        if (!UnlockModel.IsUnlocked)
            base.OnWorkDone();
    }

    protected override void OnCancelled()
    {
        // Must precede the base call, which completes the action and so leads to Completed, where
        // the flag is read.
        wasCancelled = true;
        description.CancelReward.Award(Context.Player, CreateArguments());
        base.OnCancelled();
    }

    protected override void Completed()
    {
        base.Completed();
        if (!wasCancelled)
            description.CompleteReward.Award(Context.Player, CreateArguments());
    }
}
