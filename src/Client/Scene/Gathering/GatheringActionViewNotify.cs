using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Gathering;

/// <summary>Turns the result of a gathering reward into notices above the player. Selected by the result's type.</summary>
public interface IGatheringActionViewNotify
{
    void Show();
}

public static class GatheringNotices
{
    [ThreadStatic]
    static HashSet<string>? reportedTypes;

    /// <summary>Shows the notices of a result. A type without a notice shows nothing and is logged once.</summary>
    public static void Show(IRewardResult result, References references, IUiController hud)
    {
        if (result is EmptyRewardResult || result.Type is "resource" or "experience")
            return;
        var factory = FactoryManager.Factory;
        if (factory.HasVariant<IGatheringActionViewNotify>(result.Type))
            factory.Build<IGatheringActionViewNotify>(result.Type, result, references, hud).Show();
        else if ((reportedTypes ??= []).Add(result.Type))
            Log.Warning($"No gathering notice for the reward type '{result.Type}'");
    }
}

/// <summary>For rewards that give nothing visible.</summary>
public sealed class SimpleActionViewNotify : IGatheringActionViewNotify
{
    public SimpleActionViewNotify(IRewardResult _, References __, IUiController ___) { }

    public void Show() { }
}

public sealed class CompositeGatheringActionViewNotify(
    CompositeRewardResult result,
    References references,
    IUiController hud
) : IGatheringActionViewNotify
{
    public void Show()
    {
        foreach (var inner in result.RewardResults)
            GatheringNotices.Show(inner, references, hud);
    }
}

/// <summary>Shows how much of an item was added, and how much did not fit.</summary>
public sealed class LimitedInventoryStackActionViewNotify(
    LimitedInventoryStackRewardResult result,
    References references,
    IUiController hud
) : IGatheringActionViewNotify
{
    public void Show()
    {
        var texts = World.Current.Texts;
        var term = references.InventoryStackViews[result.StackId].Name;
        if (result.AddAmount - result.RestAmount is var taken and > 0)
            hud.FollowNotify($"+ {taken} {texts.TranslateName(term, taken)}", NotifyHudType.Neutral, isLimited: false);
        if (result.RestAmount > 0)
            hud.FollowNotify(
                texts.Translate(
                    "inventory_stack_action_view_notify_inventory_full",
                    texts.Translate(term),
                    result.RestAmount
                ),
                NotifyHudType.Bad,
                isLimited: false
            );
    }
}

sealed class GatheringActionViewNotifyTypes : TypeTable<IGatheringActionViewNotify>
{
    public GatheringActionViewNotifyTypes()
    {
        // "probability" and "requirement" pass on the result of the reward they grant, which carries its own type.
        Add<SimpleActionViewNotify>("quest_counter_inc", "set_bool_flag", "probability", "requirement");
        Add<CompositeGatheringActionViewNotify>("composite");
        Add<LimitedInventoryStackActionViewNotify>("limited_inventory_stack", "entity_limited_inventory_stack");
    }
}
